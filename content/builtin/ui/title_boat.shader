# Rocks its picture about the waterline.
shader TitleBoat
queue 3000
_Color #ffffff
_MainTex white
_ZTest 4

pass Forward
blend SrcAlpha OneMinusSrcAlpha
depthwrite 0
depthtest _ZTest
cull Off
vertex
uniform vec4 _Color;
out vec4 tint;
out vec2 place;
void main()
{
    gl_Position = project(toWorld(position));
    tint = color * _Color;
    place = uv;
}
fragment
uniform sampler2D _MainTex;
in vec4 tint;
in vec2 place;
out vec4 result;
void main()
{
    float angle = 0.045 * sin(GameTime.x * 1.1) + 0.015 * sin(GameTime.x * 2.3);
    vec2 from = vec2(0.47, 0.12), p = place - from - vec2(0.0, 0.012 * sin(GameTime.x * 1.5));
    result = texture(_MainTex, from + mat2(cos(angle), sin(angle), -sin(angle), cos(angle)) * p) * tint;
}
