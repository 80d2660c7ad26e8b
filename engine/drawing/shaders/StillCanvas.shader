# Lays a picture of the interface over the scene, pixel upon pixel. Its colours carry their opacity already.
shader StillCanvas
_MainTex black

pass Forward
blend One OneMinusSrcAlpha
depthwrite 0
depthtest Always
cull Off
vertex
out vec2 place;
void main()
{
    gl_Position = vec4(position.xy, 0.0, 1.0);
    place = uv;
}
fragment
uniform sampler2D _MainTex;
in vec2 place;
out vec4 result;
void main() { result = texture(_MainTex, place); }
