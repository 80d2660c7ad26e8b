# A unit's outline laid flat on the ground it stands on: all corners slide along the light. Where two shadows meet it gets
# no darker, and what is still under the ground throws none.
shader BattleShadow
queue 2450
_Color #1c1430
_Alpha 0.42
_LandHeight 0

pass Forward
blend SrcAlpha OneMinusSrcAlpha
depthwrite 0
stencil NotEqual Replace 32
vertex
uniform float _LandHeight;
out float height;
void main()
{
    vec3 world = toWorld(position);
    height = world.y - _LandHeight;
    world.xz -= LightDirection.xz / LightDirection.y * max(height, 0.0);
    world.y = _LandHeight + 0.02;
    gl_Position = project(world);
}
fragment
uniform vec4 _Color;
uniform float _Alpha;
in float height;
out vec4 result;
void main()
{
    // Feet may stand a little in the sand.
    if (height < -0.2) discard;
    result = vec4(_Color.rgb, _Alpha);
}
