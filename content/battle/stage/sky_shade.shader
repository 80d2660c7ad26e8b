# What ProjectorShadow throws onto the ground: the shade that everybody has below him when light comes from the whole sky.
shader SkyShade
queue 2440
_Color #1c1430
_Intensity 0.3
_ShadowTex black

pass Forward
blend SrcAlpha OneMinusSrcAlpha
depthwrite 0
cull Off
vertex
uniform mat4 _WorldToPicture;
out vec2 place;
void main()
{
    // Of the ground only what the picture covers: its corners, along its light down to the sand.
    place = step(0.0, position.xz);
    mat4 back = inverse(_WorldToPicture);
    vec3 from = (back * vec4(place, 0.0, 1.0)).xyz, to = (back * vec4(place, 1.0, 1.0)).xyz;
    gl_Position = project(mix(from, to, (from.y - 0.04) / (from.y - to.y)));
}
fragment
uniform vec4 _Color;
uniform float _Intensity;
uniform sampler2D _ShadowTex;
in vec2 place;
out vec4 result;
void main()
{
    float dark = texture(_ShadowTex, place).r;
    if (dark == 0.0) discard;               // most of the ground
    // It ends softly where its picture does.
    vec2 rim = min(place, 1.0 - place);
    dark *= clamp(min(rim.x, rim.y) * 8.0, 0.0, 1.0);
    result = vec4(_Color.rgb, dark * _Intensity);
}
