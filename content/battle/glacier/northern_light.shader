# Curtains of light in the sky, in the colours that they throw on the ice. They fold slowly, and thin out upwards.
shader NorthernLight
queue 2950

pass Forward
blend SrcAlpha One
depthwrite 0
cull Off
vertex
flat out vec4 tone;
void main()
{
    vec3 w = toWorld(position);
    float t = GameTime.x, round = atan(w.x, w.z), height = clamp((position.y - 12.0) / 34.0, 0.0, 1.0);
    float fold = round * 5.0 + 1.3 * sin(round * 3.0 + t * 0.11) + 0.6 * sin(round * 9.0 - t * 0.17);
    w.xz *= 1.0 + 0.05 * sin(fold * 2.0);
    w.y += 5.0 * sin(fold + 0.7) - 4.0 * height * sin(round * 7.0 + t * 0.1);
    gl_Position = project(w);
    float light = pow(0.5 + 0.5 * sin(fold * 1.6 + t * 0.13), 2.0), fade = height < 0.1 ? 0.25 : pow(1.0 - height, 1.3);
    tone = vec4(mix(RimColor.rgb, RimColor.grb, smoothstep(0.15, 0.75, height)), (0.1 + 0.9 * light) * fade);
}
fragment
flat in vec4 tone;
out vec4 result;
void main() { result = tone; }
