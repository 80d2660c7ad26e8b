shader Smooth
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

float bright(vec3 c) { return dot(c, vec3(0.299, 0.587, 0.114)); }

void main()
{
    vec2 t = _MainTex_TexelSize.xy;
    vec4 here = texture(_MainTex, place);
    float m = bright(here.rgb);
    float nw = bright(texture(_MainTex, place + vec2(-t.x, t.y)).rgb), ne = bright(texture(_MainTex, place + t).rgb);
    float sw = bright(texture(_MainTex, place - t).rgb), se = bright(texture(_MainTex, place + vec2(t.x, -t.y)).rgb);
    float low = min(m, min(min(nw, ne), min(sw, se))), high = max(m, max(max(nw, ne), max(sw, se)));
    result = here;
    if (high - low < max(0.04, high * 0.125)) return;

    vec2 along = vec2((sw + se) - (nw + ne), (nw + sw) - (ne + se));
    along /= min(abs(along.x), abs(along.y)) + max((nw + ne + sw + se) * 0.03125, 0.0078125);
    along = clamp(along, -8.0, 8.0) * t;
    vec3 near = 0.5 * (texture(_MainTex, place - along / 6.0).rgb + texture(_MainTex, place + along / 6.0).rgb);
    vec3 wide = near * 0.5 + 0.25 * (texture(_MainTex, place - along * 0.5).rgb + texture(_MainTex, place + along * 0.5).rgb);
    float b = bright(wide);
    result.rgb = b < low || b > high ? near : wide;
}
