# The hunter where something stands before him. First he marks what is seen of him, or his own arm would hide him, too.
shader HiddenHunter
queue 2450
_Color #fff4dc90
pass Seen
colormask 0
depthwrite 0
stencil Always Replace 16
vertex
void main() { gl_Position = project(toWorld(position)); }
fragment
out vec4 result;
void main() { result = vec4(0.0); }
pass Hidden
blend SrcAlpha OneMinusSrcAlpha
depthwrite 0
depthtest Greater
stencil NotEqual Replace 16
vertex
void main() { gl_Position = project(toWorld(position)); }
fragment
uniform vec4 _Color;
out vec4 result;
void main() { result = _Color; }
