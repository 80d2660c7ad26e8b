#version 330 core
// Values of the frame and the camera. `project` is the only way to the screen, so that a second pass meets the first one's depth.
uniform mat4 ViewProjection;
uniform mat4 ObjectToWorld;
uniform vec4 CameraPosition;    // w is 0 for an orthographic one, which looks along CameraForward everywhere
uniform vec4 CameraForward;
uniform vec4 ScreenSize;        // of the target in pixels, and 1 / size
uniform vec4 GameTime;          // seconds
uniform vec4 LightDirection;    // where the light goes
uniform vec4 LightColor;
uniform vec4 AmbientSky;
uniform vec4 AmbientGround;
uniform vec4 RimColor;
uniform vec4 FogColor;
uniform vec4 FogRange;          // start, 1 / length
uniform mat4 ShadowMatrix;
uniform vec4 ShadowLook;        // darkness, texel

vec3 towardsCamera(vec3 world)
{
    return normalize(CameraPosition.w > 0.0 ? CameraPosition.xyz - world : -CameraForward.xyz);
}

// Only what the player looks through has fog: maps of the ground and the interface, whose cameras are orthographic, stay clear.
float fogAt(vec3 world)
{
    float distance = dot(world - CameraPosition.xyz, CameraForward.xyz);
    return clamp((distance - FogRange.x) * FogRange.y, 0.0, 1.0) * FogColor.a * CameraPosition.w;
}
