shader TextEffect/Text2DOutlineMask
queue 3000
keywords UI_GRAY
_OutlineColor #ffffff
_ShadowOutlineColor #ffffff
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
uniform vec4 _OutlineColor;
uniform vec4 _ShadowOutlineColor;
void main() { write(uv3.x == -1.0 ? _ShadowOutlineColor : _OutlineColor); }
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
