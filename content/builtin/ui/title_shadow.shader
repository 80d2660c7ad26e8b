# Lets its picture swim from right to left across a wider rectangle, again and again.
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
    float left = 2.4 - 3.4 * fract(GameTime.x / 48.0 + 0.5);        // the rectangle is 2.4 pictures wide
    vec2 p = vec2(place.x * 2.4 - left, place.y);
    p.y += 0.05 * p.x * sin(GameTime.x * 1.3 - p.x * 4.0);
    float inside = step(0.0, p.x) * step(p.x, 1.0) * step(0.0, p.y) * step(p.y, 1.0);
    result = texture(_MainTex, p) * tint * vec4(1.0, 1.0, 1.0, inside);
}
