shader Canvas
queue 3000
_Color #ffffff
_MainTex white
_ZTest 4
_Stencil 0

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
    tint = tinted() * _Color;
    place = uv;
}
fragment
uniform sampler2D _MainTex;
in vec4 tint;
in vec2 place;
out vec4 result;
void main() { result = texture(_MainTex, place) * tint; }
