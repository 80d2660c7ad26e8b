# Lets its picture swim from right to left through the middle of its canvas, again and again.
shader TitleShadow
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
    // From 1.7 widths on the right of the middle to 1.7 on the left. Both its sides are half a width away from there.
    float way = 1.7 - 3.4 * fract(GameTime.x / 48.0 + 0.5);
    gl_Position = project(toWorld(position + vec3(2.0 * abs(position.x) * way, 0.0, 0.0)));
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
    vec2 p = place;
    p.y += 0.05 * p.x * sin(GameTime.x * 1.3 - p.x * 4.0);
    result = texture(_MainTex, p) * tint;
}
