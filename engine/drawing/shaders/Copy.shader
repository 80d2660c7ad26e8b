shader Copy
_MainTex black

pass Forward
depthwrite 0
depthtest Always
cull Off
vertex
out vec2 place;
void main()
{
    gl_Position = vec4(position.xy, 0.0, 1.0);
    place = position.xy * 0.5 + 0.5;
}
fragment
uniform sampler2D _MainTex;
in vec2 place;
out vec4 result;
void main() { result = texture(_MainTex, place); }
