# The clean facets of the stage: their last corner gives each its light. They carry no picture, and no shadow falls on what
# is FAR: where a processor draws, asking for either costs more than all the rest.
shader Clay
queue 2000
keywords FAR
_Color #ffffff

pass Forward
vertex
uniform vec4 _Color;
flat out vec3 lit;
flat out vec3 shade;
out vec4 place;         // in the sun's picture of the stage, and fog

void main()
{
    vec3 world = toWorld(position);
    vec3 n = worldNormal();
    gl_Position = project(world);

    vec3 surface = color.rgb * _Color.rgb;
    float rim = 1.0 - max(dot(n, towardsCamera(world)), 0.0);
    // Floors and roofs have no edge to show, however flat one looks along them.
    rim = rim * rim * rim * (1.0 - n.y * n.y);
    shade = surface * mix(AmbientGround.rgb, AmbientSky.rgb, n.y * 0.5 + 0.5) + RimColor.rgb * rim;
    lit = shade + surface * LightColor.rgb * max(-dot(n, LightDirection.xyz), 0.0);
    place.w = fogAt(world);
#if defined(SHADOWS) && !defined(FAR)
    place.xyz = (ShadowMatrix * vec4(world + n * ShadowLook.z, 1.0)).xyz;
#endif
}
fragment
uniform sampler2DShadow ShadowMap;
flat in vec3 lit;
flat in vec3 shade;
in vec4 place;
out vec4 result;

void main()
{
    vec3 light = lit;
#if defined(SHADOWS) && !defined(FAR)
    vec3 off = abs(place.xyz - 0.5);
    if (lit.r > shade.r && max(off.x, max(off.y, off.z)) < 0.5)
    {
        float open = texture(ShadowMap, place.xyz);
        light = mix(light, shade, (1.0 - open) * ShadowLook.x);
    }
#endif
    result = vec4(mix(light, FogColor.rgb, place.w), 1.0);
}

pass ShadowCaster
colormask 0
depthoffset 2
vertex
void main() { gl_Position = project(toWorld(position)); }
fragment
void main() { }
