shader Effect
queue 3000
_Color #ffffff
_MainTex white
_SrcBlend 5
_DstBlend 10
_ZTest 4
_StencilComp 0
_StencilRef 0

# Particles, trails, lines and sprites: unlit, seen from both sides, lost in the fog.
pass Forward
blend _SrcBlend _DstBlend
depthwrite 0
depthtest _ZTest
cull Off
stencil _StencilComp Keep _StencilRef
vertex
uniform vec4 _Color;
uniform vec4 _MainTex_ST;
out vec4 tint;
out vec3 place;
void main()
{
    vec3 world = toWorld(position);
    gl_Position = project(world);
    tint = color * _Color;
    place = vec3(uv * _MainTex_ST.xy + _MainTex_ST.zw, fogAt(world));
}
fragment
uniform sampler2D _MainTex;
uniform float _DstBlend;
in vec4 tint;
in vec3 place;
out vec4 result;
void main()
{
    result = texture(_MainTex, place.xy) * tint;
    // What is added to the picture gets weaker in the fog.
    result.rgb = mix(result.rgb, _DstBlend == 1.0 ? vec3(0.0) : FogColor.rgb, place.z);
}
