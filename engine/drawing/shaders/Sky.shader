shader Sky
queue 1000
_Top #2a6f97
_Horizon #f6d9b0
_Ground #1d4e66

# A full screen behind everything, from the direction in which each pixel looks.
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
    direction = CameraPosition.w > 0.0 ? far.xyz / far.w - CameraPosition.xyz : CameraForward.xyz;
}
fragment
uniform vec4 _Top;
uniform vec4 _Horizon;
uniform vec4 _Ground;
in vec3 direction;
out vec4 result;
void main()
{
    float up = normalize(direction).y;
    vec3 sky = up > 0.0 ? mix(_Horizon.rgb, _Top.rgb, sqrt(min(up * 1.6, 1.0))) : mix(_Horizon.rgb, _Ground.rgb, min(-up * 8.0, 1.0));
    result = vec4(sky, 1.0);
}
