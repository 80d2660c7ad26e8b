shader Smooth
keywords SAME_SIZE
_MainTex black

# Blends along edges of brightness; costs a fifth of real samples where a processor draws.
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
in vec2 place;
out vec4 result;

// Green is most of what eyes take for brightness.
#ifdef SAME_SIZE
float near(int x, int y) { return texelFetch(_MainTex, clamp(ivec2(gl_FragCoord.xy) + ivec2(x, y), ivec2(0), ivec2(_MainTex_TexelSize.zw) - 1), 0).g; }
#else
float near(int x, int y) { return texture(_MainTex, place + vec2(x, y) * _MainTex_TexelSize.xy).g; }
#endif

void main()
{
#ifdef SAME_SIZE
    result = texelFetch(_MainTex, ivec2(gl_FragCoord.xy), 0);
#else
    result = texture(_MainTex, place);
#endif
    float m = result.g, nw = near(-1, 1), ne = near(1, 1), sw = near(-1, -1), se = near(1, -1);
    float low = min(m, min(min(nw, ne), min(sw, se))), high = max(m, max(max(nw, ne), max(sw, se)));
    if (high - low < max(0.05, high * 0.125)) return;

    vec2 along = vec2((sw + se) - (nw + ne), (nw + sw) - (ne + se));
    along /= min(abs(along.x), abs(along.y)) + max((nw + ne + sw + se) * 0.03125, 0.0078125);
    along = clamp(along, -8.0, 8.0) * _MainTex_TexelSize.xy;
    result.rgb = 0.5 * (texture(_MainTex, place - along / 6.0).rgb + texture(_MainTex, place + along / 6.0).rgb);
}
