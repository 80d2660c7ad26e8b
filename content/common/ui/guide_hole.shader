# The dark sheet of a tutorial with a hole: round with the radius _Slider, or _SliderX and _SliderY to each side.
shader GuideHole
queue 3000
_Center 0 0 0 0
_Slider 0
_SliderX 0
_SliderY 0
_ZTest 4
_Stencil 0
pass Forward
blend SrcAlpha OneMinusSrcAlpha
depthwrite 0
depthtest _ZTest
cull Off
vertex
out vec4 tint;
out vec2 place;
void main()
{
    gl_Position = project(toWorld(position));
    tint = color;
    place = position.xy;
}
fragment
uniform vec4 _Center;
uniform float _Slider;
uniform float _SliderX;
uniform float _SliderY;
in vec4 tint;
in vec2 place;
out vec4 result;
void main()
{
    vec2 p = place - _Center.xy, q = abs(p) - vec2(_SliderX, _SliderY);
    float beyond = _Slider > 0.0 ? length(p) - _Slider : length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - 10.0;
    float line = 1.0 - smoothstep(3.0, 5.0, abs(beyond - 3.0));
    if (_Slider + _SliderX + _SliderY <= 0.0) { beyond = 100.0; }       // nothing to show: no hole
    result = vec4(mix(tint.rgb, vec3(1.0, 0.957, 0.863), line), max(tint.a, line) * smoothstep(-1.0, 1.0, beyond));
}
