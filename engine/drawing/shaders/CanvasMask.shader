shader CanvasMask
queue 3000
_MainTex white

pass Forward
blend Zero One
depthwrite 0
depthtest Always
cull Off
colormask 0
vertex
out vec2 place;
void main()
{
    gl_Position = project(toWorld(position));
    place = uv;
}
fragment
uniform sampler2D _MainTex;
in vec2 place;
out vec4 result;
void main()
{
    if (texture(_MainTex, place).a < .5) discard;
    result = vec4(0);
}
