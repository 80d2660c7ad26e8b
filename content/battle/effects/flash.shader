# The light of an explosion. It is metres wide and stands in the ground: what lies within its reach before the camera doesn't
# cut it, and what lies deeper in the ground fades, so no straight line shows where they meet.
shader Flash
queue 3010
_Color #ffffff
_MainTex white
_Reach 9
_DstBlend 10
pass Forward
blend SrcAlpha _DstBlend
depthwrite 0
cull Off
vertex
uniform vec4 _Color;
uniform float _Reach;
out vec4 tint;
out vec3 place;
out vec2 sunk;
void main()
{
    vec3 world = toWorld(position);
    gl_Position = project(world);
    // Its depth is that of a place nearer to the camera, but never behind it.
    float near = min(_Reach, distance(world, CameraPosition.xyz) * 0.7);
    vec4 before = project(world + towardsCamera(world) * near);
    gl_Position.z = before.z / before.w * gl_Position.w;
    // How deep it is, and how deep it may be, both as its own view of the ground would have them.
    sunk = vec2(-world.y * distance(world, CameraPosition.xyz) / near, CameraPosition.y - world.y);
    tint = color * _Color;
    place = vec3(uv, fogAt(world));
}
fragment
uniform sampler2D _MainTex;
uniform float _DstBlend;
in vec4 tint;
in vec3 place;
in vec2 sunk;
out vec4 result;
void main()
{
    result = texture(_MainTex, place.xy) * tint;
    result.a *= clamp(1.3 - 1.4 * sunk.x / max(sunk.y, 0.01), 0.0, 1.0);
    // What is added to the picture gets weaker in the fog.
    result.rgb = mix(result.rgb, _DstBlend == 1.0 ? vec3(0.0) : FogColor.rgb, place.z);
}
