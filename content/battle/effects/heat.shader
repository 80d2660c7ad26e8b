# Bends what is behind it: hot air, and the shock of an explosion. Its particles are drawn after everything else, over a copy
# of the picture; where their picture is dense, it bends most. Cameras without that copy leave them out.
shader Heat
queue 3000
_MainTex white
_Bend 0.02
pass GrabScreen
blend SrcAlpha OneMinusSrcAlpha
depthwrite 0
cull Off
vertex
out vec4 tint;
out vec2 place;
void main()
{
    gl_Position = project(toWorld(position));
    tint = color;
    place = uv;
}
fragment
uniform sampler2D _MainTex;
uniform sampler2D _GrabScreenTexture;
uniform float _Bend;
in vec4 tint;
in vec2 place;
out vec4 result;
void main()
{
    float dense = texture(_MainTex, place).a * tint.a;
    vec2 out_ = place - 0.5;
    float shiver = sin(place.y * 26.0 - GameTime.x * 7.0) + sin(place.x * 19.0 + GameTime.x * 5.0);
    vec2 way = (normalize(out_ + 0.0001) + vec2(shiver, -shiver) * 0.35) * _Bend * dense;
    result = vec4(texture(_GrabScreenTexture, gl_FragCoord.xy * ScreenSize.zw - way).rgb, smoothstep(0.0, 0.15, dense));
}
