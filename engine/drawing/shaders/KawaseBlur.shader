shader Hidden/KawaseBlur
_MainTex black

# The mean of four neighbours, so many pixels away on both axes.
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
uniform vec4 _MainTex_TexelSize;
uniform float _Offset;
in vec2 place;
out vec4 result;
void main()
{
    vec2 o = _MainTex_TexelSize.xy * _Offset;
    result = vec4(0.25 * (texture(_MainTex, place - o).rgb + texture(_MainTex, place + vec2(-o.x, o.y)).rgb
        + texture(_MainTex, place + o).rgb + texture(_MainTex, place + vec2(o.x, -o.y)).rgb), 1.0);
}
