# The ground that shadows fall on leaves no mark of its own in the picture.
shader ShadowGround
queue 2440
pass Forward
colormask 0
depthwrite 0
vertex
void main() { gl_Position = project(toWorld(position)); }
fragment
void main() { }
