shader Lit
queue 2000
keywords _ALPHATEST_ON _ALPHAPREMULTIPLY_ON
_Color #ffffff
_MainTex white
_EmissionColor #00000000
_Alpha 1
_Cutoff 0.5
_Surface 0
_Blend 0
_AlphaClip 0
_SrcBlend 1
_DstBlend 0
_ZWrite 1

# Clean facets: the last vertex of each triangle gives it its normal and colour, so light is reckoned once a vertex.
pass Forward
blend _SrcBlend _DstBlend
depthwrite _ZWrite
vertex
uniform vec4 _Color;
uniform vec4 _MainTex_ST;
uniform vec4 _EmissionColor;
flat out vec4 lit;
flat out vec3 shade;
out vec3 place;         // uv, fog
out vec3 shadowPlace;

void main()
{
    vec3 world = toWorld(position);
    vec3 n = worldNormal();
    gl_Position = project(world);

    vec4 surface = color * _Color;
    vec3 ambient = mix(AmbientGround.rgb, AmbientSky.rgb, n.y * 0.5 + 0.5);
    float rim = 1.0 - max(dot(n, towardsCamera(world)), 0.0);
    // Floors and roofs have no edge to show, however flat one looks along them.
    rim = rim * rim * rim * (1.0 - n.y * n.y);
    vec3 glow = _EmissionColor.rgb + RimColor.rgb * rim;
    shade = surface.rgb * ambient + glow;
    lit = vec4(shade + surface.rgb * LightColor.rgb * max(-dot(n, LightDirection.xyz), 0.0), surface.a);

    place = vec3(uv * _MainTex_ST.xy + _MainTex_ST.zw, fogAt(world));
#ifdef SHADOWS
    shadowPlace = (ShadowMatrix * vec4(world + n * ShadowLook.z, 1.0)).xyz;
#endif
}
fragment
uniform sampler2D _MainTex;
uniform float _Alpha;
uniform float _Cutoff;
uniform sampler2DShadow ShadowMap;
flat in vec4 lit;
flat in vec3 shade;
in vec3 place;
in vec3 shadowPlace;
out vec4 result;

void main()
{
    vec4 texel = texture(_MainTex, place.xy);
    float alpha = lit.a * texel.a * _Alpha;
#ifdef _ALPHATEST_ON
    if (alpha < _Cutoff) discard;
#endif
    vec3 light = lit.rgb;
#ifdef SHADOWS
    // Nobody asks who stands in the sun's way where it does not reach anyway, or beyond all that stands there.
    vec3 off = abs(shadowPlace - 0.5);
    if (lit.r > shade.r && max(off.x, max(off.y, off.z)) < 0.5)
    {
        float t = ShadowLook.y;
        float open = texture(ShadowMap, shadowPlace + vec3(-t, -t * 0.5, 0.0)) + texture(ShadowMap, shadowPlace + vec3(t * 0.5, -t, 0.0))
                   + texture(ShadowMap, shadowPlace + vec3(t, t * 0.5, 0.0)) + texture(ShadowMap, shadowPlace + vec3(-t * 0.5, t, 0.0));
        light = mix(light, shade, (1.0 - open * 0.25) * ShadowLook.x);
    }
#endif
    light = mix(light * texel.rgb, FogColor.rgb, place.z);
#ifdef _ALPHAPREMULTIPLY_ON
    light *= alpha;
#endif
    result = vec4(light, alpha);
}

pass ShadowCaster
colormask 0
depthoffset 2
vertex
void main() { gl_Position = project(toWorld(position)); }
fragment
void main() { }
