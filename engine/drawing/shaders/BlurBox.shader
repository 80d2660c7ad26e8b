shader ImageEffect/Unlit/BlurBox
_MainTex black
_Reach 1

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
uniform float _Reach;
in vec2 place;
out vec4 result;
void main()
{
    vec2 d = _Reach / vec2(textureSize(_MainTex, 0));
    result = 0.25 * (texture(_MainTex, place - d) + texture(_MainTex, place + vec2(-d.x, d.y)) + texture(_MainTex, place + d) + texture(_MainTex, place + vec2(d.x, -d.y)));
    result.a = 1.0;
}
