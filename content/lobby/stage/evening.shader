# The sky over the lobby: warm low on the left, where the sun stands, teal above.
shader Evening
queue 1000
_Top #2b7a93
_Middle #8fc7c0
_Horizon #f3dfb8
_Sun #ffd083

pass Forward
depthwrite 0
cull Off
vertex
uniform mat4 ScreenToWorld;
out vec3 direction;
void main()
{
    gl_Position = vec4(position.xy, 1.0, 1.0);
    vec4 far = ScreenToWorld * gl_Position;
    direction = far.xyz / far.w - CameraPosition.xyz;
}
fragment
uniform vec4 _Top;
uniform vec4 _Middle;
uniform vec4 _Horizon;
uniform vec4 _Sun;
in vec3 direction;
out vec4 result;
void main()
{
    vec3 d = normalize(direction);
    float up = max(d.y, 0.0);
    vec3 sky = mix(_Horizon.rgb, _Middle.rgb, smoothstep(0.0, 0.16, up));
    sky = mix(sky, _Top.rgb, smoothstep(0.12, 0.6, up));
    vec3 sun = normalize(vec3(-0.42, 0.10, 1.0));
    float near = max(dot(d, sun), 0.0);
    float glow = near * near;
    glow *= glow * glow * glow * glow;
    sky = mix(sky, _Sun.rgb, glow * 0.7 * (1.0 - smoothstep(0.02, 0.3, up)));
    sky = mix(sky, vec3(1.0, 0.96, 0.84), smoothstep(0.9982, 0.9986, near));
    result = vec4(sky, 1.0);
}
