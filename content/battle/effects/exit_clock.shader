# A ring of which _Arc1 degrees have gone; the last third is red.
shader ExitClock
queue 2515
_Arc1 0
_MainTex white
pass Forward
blend SrcAlpha OneMinusSrcAlpha
depthwrite 0
cull Off
vertex
out vec2 place;
out vec4 tint;
void main() { gl_Position = project(toWorld(position)); place = uv * 2.0 - 1.0; tint = color; }
fragment
uniform float _Arc1;
in vec2 place;
in vec4 tint;
out vec4 result;
void main()
{
    float r = length(place);
    float angle = degrees(atan(place.x, place.y)) + 180.0;
    float line = smoothstep(0.74, 0.76, r) * (1.0 - smoothstep(0.92, 0.94, r));
    float left = step(_Arc1, angle);
    vec3 colour = _Arc1 > 240.0 ? vec3(0.91, 0.16, 0.24) : tint.rgb;
    result = vec4(colour, tint.a * line * (0.22 + 0.78 * left));
}
