# Water in facets: moves by itself, darker below, the sky's colour where one looks along it, and foam around the deck.
# It is drawn last: what stands before it hides half of it, and each of its pixels costs much.
shader Sea
queue 2100
keywords FOAM
_Deep #0e4a5a
_Light #3d9a9c
_Glint #ffe9b8
_Foam #e8f6ee
_Height 0.11

pass Forward
vertex
uniform float _Height;
out vec3 world;
out float fog;

void main()
{
    vec3 w = toWorld(position);
    float calm = clamp(1.2 - length(w.xz - CameraPosition.xz) / 80.0, 0.15, 1.0);
    float t = GameTime.x;
    w.y += _Height * calm * (sin(w.x * 0.5 + t * 0.9) + sin(w.z * 0.7 - t * 0.8 + w.x * 0.3) + 0.6 * sin(w.x * 1.1 - w.z * 1.4 + t * 1.5));
    world = w;
    fog = fogAt(w);
    gl_Position = project(w);
}
fragment
uniform vec4 _Deep;
uniform vec4 _Light;
uniform vec4 _Glint;
uniform vec4 _Foam;
in vec3 world;
in float fog;
out vec4 result;

void main()
{
    vec3 n = normalize(cross(dFdx(world), dFdy(world)));
    if (n.y < 0.0) n = -n;
    vec3 eye = towardsCamera(world);
    float lean = dot(n, -LightDirection.xyz);
    vec3 water = mix(_Deep.rgb, _Light.rgb, clamp(lean * 1.6 - 0.35, 0.0, 1.0));
    float facing = dot(n, eye), along = 1.0 - max(facing, 0.0);
    along *= along;
    water = mix(water, FogColor.rgb, along * along * 0.55);
    float glint = max(dot(LightDirection.xyz, eye) + 2.0 * lean * facing, 0.0);        // how the light that is thrown back meets the eye
    glint *= glint * glint;         // to the 24th in all
    glint *= glint;
    glint *= glint;
    water += _Glint.rgb * (glint * glint * 0.5);

#ifdef FOAM
    float ring = length(world.xz) - 2.75 - 0.18 * sin(atan(world.z, world.x) * 7.0 + GameTime.x) - 0.12 * sin(GameTime.x * 1.3);
    water = mix(water, _Foam.rgb, 0.8 * step(abs(ring), 0.1) + 0.35 * step(abs(ring - 0.45), 0.05));
#endif
    result = vec4(mix(water, FogColor.rgb, fog), 1.0);
}
