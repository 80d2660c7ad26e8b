# The ground of the glacier: a floe in large calm facets, broken open in its middle, steep at its edge. The northern light
# wanders over it, in the colour that the edges of figures have; lanterns stand in warm spots. All of it is reckoned once a facet.
shader IceField
queue 2390
_Ice #848c89
_Snow #9a9c95
_Wall #4b8a98
_Lantern #ffc27a

pass Forward
vertex
uniform vec4 _Ice;
uniform vec4 _Snow;
uniform vec4 _Wall;
uniform vec4 _Lantern;
flat out vec3 tone;

const vec2 Hole = vec2(0.0, -1.5);
const float Radius = 4.4;

float chance(vec2 p) { return fract(sin(dot(p, vec2(12.9898, 78.233))) * 43758.5453); }
float waves(vec2 p) { return sin(p.x * 0.17 + 2.3) * sin(p.y * 0.21 + 1.4) + 0.5 * sin(p.x * 0.43 - p.y * 0.36); }
float beyond(vec2 p)
{
    vec2 q = abs(p) - 20.0;
    return length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - 11.6 + 1.5 * sin(p.x * 0.24 + 2.0) + 1.4 * sin(p.y * 0.27 + p.x * 0.1);
}
float lit(vec2 p, vec2 lantern) { vec2 away = p - lantern; return exp(-dot(away, away) * 0.07); }

void main()
{
    vec3 w = toWorld(position);
    w.xz += (vec2(chance(w.xz), chance(w.zx + 7.0)) - 0.5) * 1.5;
    float d = beyond(w.xz);
    // Corners near the hole's rim lie on it, those inside under water.
    vec2 from = w.xz - Hole;
    float r = length(from);
    if (abs(r - Radius) < 1.7) w.xz = Hole + from * (Radius / r);
    float sunk = max(step(0.0, d), step(r, Radius - 1.7));
    w.y -= 1.8 * sunk;
    gl_Position = project(w);

    vec3 ice = mix(_Ice.rgb, _Snow.rgb, smoothstep(0.1, 0.9, waves(w.xz)));
    ice *= 0.95 + 0.1 * chance(vec2(float(gl_VertexID), 3.0));
    ice = mix(ice, _Wall.rgb, max(sunk, smoothstep(-3.2, -0.6, d) * 0.45));
    vec3 middle = CameraPosition.xyz - CameraForward.xyz * CameraPosition.y / CameraForward.y;
    float away = smoothstep(7.0, 27.0, length((w.xz - middle.xz) * vec2(0.85, 1.0)));
    ice *= 1.05 - 0.27 * away;
    vec3 light = AmbientSky.rgb + LightColor.rgb * -LightDirection.y;
    // Two curtains of light that never hang the same way twice.
    float t = GameTime.x;
    float fold = w.x * 0.13 + 1.5 * sin(w.z * 0.09 + t * 0.11) + 0.7 * sin(w.z * 0.23 - t * 0.17);
    light += RimColor.rgb * pow(0.5 + 0.5 * sin(fold + t * 0.13), 4.0) * 0.42;
    light += RimColor.grb * pow(0.5 + 0.5 * sin(fold * 1.7 - t * 0.09 + 2.0), 6.0) * 0.45;
    float lamps = lit(w.xz, vec2(6.6, -3.2)) + lit(w.xz, vec2(-5.6, -5.6)) + lit(w.xz, vec2(17.0, -20.0)) + lit(w.xz, vec2(-16.0, 12.0));
    light = mix(light, _Lantern.rgb * 1.9, min(lamps, 1.0) * 0.75);
    tone = mix(ice * light, FogColor.rgb, fogAt(w));
}
fragment
flat in vec3 tone;
out vec4 result;
void main() { result = vec4(tone, 1.0); }
