shader Plain
queue 2000
_Color #ffffff
_MainTex white

pass Forward
vertex
uniform vec4 _Color;
uniform vec4 _MainTex_ST;
out vec4 tint;
out vec2 place;
void main()
{
    gl_Position = project(toWorld(position));
    tint = color * _Color;
    place = uv * _MainTex_ST.xy + _MainTex_ST.zw;
}
fragment
uniform sampler2D _MainTex;
in vec4 tint;
in vec2 place;
out vec4 result;
void main() { result = texture(_MainTex, place) * tint; }
