# What swims under the ice: a dark outline that bends as it goes.
shader Beneath
queue 2420
_Color #12385a

pass Forward
blend SrcAlpha OneMinusSrcAlpha
depthwrite 0
vertex
void main()
{
    vec3 p = position;
    float back = clamp(0.4 - p.z * 0.12, 0.0, 1.2);
    p.x += back * back * 0.7 * sin(GameTime.x * 1.1 + p.z * 0.35);
    gl_Position = project(toWorld(p));
}
fragment
uniform vec4 _Color;
out vec4 result;
void main() { result = vec4(_Color.rgb, 0.4); }
