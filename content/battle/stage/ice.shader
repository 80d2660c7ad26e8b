# A frozen animal: its shape once more in pale facets, through which its own colours still show.
shader Ice
queue 2450
_Color #a9e4ff
_Alpha 0.72
pass Forward
blend SrcAlpha OneMinusSrcAlpha
depthwrite 0
vertex
uniform vec4 _Color;
uniform float _Alpha;
flat out vec4 tone;
void main()
{
    vec3 world = toWorld(position);
    vec3 n = worldNormal();
    gl_Position = project(world);
    float light = max(-dot(n, LightDirection.xyz), 0.0);
    float rim = 1.0 - max(dot(n, towardsCamera(world)), 0.0);
    tone = vec4(mix(_Color.rgb * (0.62 + 0.5 * light), vec3(1.0), rim * rim * 0.7 + step(0.82, light) * 0.5), _Alpha);
}
fragment
flat in vec4 tone;
out vec4 result;
void main() { result = tone; }
