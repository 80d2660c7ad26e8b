# The sea around the ice and in its hole: dark facets that glimmer one by one, green where the northern light falls in.
shader NightSea
queue 2395
_Deep #0d2c4c
_Light #1f5f7f
_Shelf #3f9db0

pass Forward
vertex
uniform vec4 _Deep;
uniform vec4 _Light;
uniform vec4 _Shelf;
flat out vec3 tone;

float beyond(vec2 p)
{
    vec2 q = abs(p) - 20.0;
    return length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - 11.6 + 1.5 * sin(p.x * 0.24 + 2.0) + 1.4 * sin(p.y * 0.27 + p.x * 0.1);
}

void main()
{
    vec3 w = toWorld(position);
    float t = GameTime.x, d = abs(beyond(w.xz));
    w.y += 0.13 * smoothstep(1.0, 8.0, d) * (sin(w.x * 0.5 + t * 0.7) + sin(w.z * 0.7 - t * 0.6 + w.x * 0.3));
    gl_Position = project(w);
    float glimmer = 0.5 + 0.5 * sin(w.x * 1.3 + t * 0.8) * sin(w.z * 1.1 - t * 0.6 + w.x * 0.4);
    vec3 water = mix(_Deep.rgb, _Light.rgb, glimmer * glimmer);
    water = mix(water, _Shelf.rgb, 0.6 * smoothstep(5.0, 0.5, d));
    float fold = w.x * 0.13 + 1.5 * sin(w.z * 0.09 + t * 0.11) + 0.7 * sin(w.z * 0.23 - t * 0.17);
    water += RimColor.rgb * glimmer * pow(0.5 + 0.5 * sin(fold + t * 0.13), 4.0) * 0.5;
    tone = mix(water, FogColor.rgb, fogAt(w));
}
fragment
flat in vec3 tone;
out vec4 result;
void main() { result = vec4(tone, 1.0); }
