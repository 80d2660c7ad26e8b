# A model's shadow laid flat on the ground: all corners slide along the light down to its height.
shader ProjectedShadow
queue 2450
_Alpha 0.4
_LandHeight 0
_MainLightDir 2.57 6.46 -2.78 0

pass Forward
blend SrcAlpha OneMinusSrcAlpha
depthwrite 0
stencil NotEqual Replace 32
vertex
uniform float _LandHeight;
uniform vec4 _MainLightDir;
void main()
{
    vec3 world = toWorld(position);
    world.xz -= _MainLightDir.xz / _MainLightDir.y * (world.y - _LandHeight);
    world.y = _LandHeight + 0.01;
    gl_Position = project(world);
}
fragment
uniform float _Alpha;
out vec4 result;
void main() { result = vec4(0.05, 0.1, 0.14, _Alpha); }
