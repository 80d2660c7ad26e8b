# The ground that shadows fall on leaves no mark of its own in the picture: all its corners lie outside.
shader ShadowGround
queue 2440
pass Forward
colormask 0
depthwrite 0
vertex
void main() { gl_Position = vec4(2.0, 2.0, 2.0, 1.0); }
fragment
void main() { }
