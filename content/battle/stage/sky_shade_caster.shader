# Whoever keeps the sky's light from the ground, as a plain outline.
shader SkyShadeCaster
pass Forward
depthwrite 0
cull Off
vertex
void main() { gl_Position = project(toWorld(position)); }
fragment
out vec4 result;
void main() { result = vec4(1.0); }
