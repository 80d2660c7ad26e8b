shader Unlit/UGUIOutline
queue 3000
keywords UI_GRAY
_Color #ffffff
_MainTex white
_ZTest 4
_Stencil 0

pass Forward
blend SrcAlpha OneMinusSrcAlpha
depthwrite 0
depthtest _ZTest
cull Off
vertex
#include outline.glsl
void main() { write(vec4(uv3, tangent.zw)); }
fragment
#include outline.glsl
#include gray.glsl
void main()
{
    result = written();
#ifdef UI_GRAY
    result = gray(result);
#endif
}
