# What stands beside a pool stands in it, too, upside down and a little unsteady: the picture comes from PlanarReflection2.
shader PoolMirror
queue 2500
_ReflectionTex black

pass Forward
blend SrcAlpha OneMinusSrcAlpha
depthwrite 0
vertex
out vec3 world;
void main() { world = toWorld(position); gl_Position = project(world); }
fragment
uniform sampler2D _ReflectionTex;
in vec3 world;
out vec4 result;
void main()
{
    vec2 seen = gl_FragCoord.xy * ScreenSize.zw;
    vec2 wave = vec2(sin(world.z * 5.0 + GameTime.x * 1.4), sin(world.x * 4.0 + GameTime.x)) * 0.0025;
    vec3 stands = texture(_ReflectionTex, vec2(1.0 - seen.x, seen.y) + wave).rgb;
    // The bright sky would make the water milky.
    result = vec4(stands, 0.45 - 0.35 * stands.g);
}
