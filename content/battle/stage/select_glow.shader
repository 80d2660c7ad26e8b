# The one that was hit or is aimed at, drawn over itself: a wash of light, then a line around its shape where itself is not.
# _GlowFill says how much light: it fades after a hit.
shader SelectGlow
queue 2450
_Color #fff4dc
pass Fill
blend SrcAlpha OneMinusSrcAlpha
depthwrite 0
stencil Always Replace 64
vertex
void main() { gl_Position = project(toWorld(position)); }
fragment
uniform vec4 _Color;
uniform vec4 _GlowFill;
out vec4 result;
void main() { result = vec4(_Color.rgb, _GlowFill.x); }
pass Edge
depthwrite 0
stencil NotEqual Keep 64
vertex
void main() { gl_Position = project(toWorld(position)); gl_Position.xy += vec2(1, 0) * 5.0 * ScreenSize.zw * gl_Position.w; }
fragment
uniform vec4 _Color;
out vec4 result;
void main() { result = vec4(_Color.rgb, 1.0); }
pass Edge
depthwrite 0
stencil NotEqual Keep 64
vertex
void main() { gl_Position = project(toWorld(position)); gl_Position.xy += vec2(-1, 0) * 5.0 * ScreenSize.zw * gl_Position.w; }
fragment
uniform vec4 _Color;
out vec4 result;
void main() { result = vec4(_Color.rgb, 1.0); }
pass Edge
depthwrite 0
stencil NotEqual Keep 64
vertex
void main() { gl_Position = project(toWorld(position)); gl_Position.xy += vec2(0, 1) * 5.0 * ScreenSize.zw * gl_Position.w; }
fragment
uniform vec4 _Color;
out vec4 result;
void main() { result = vec4(_Color.rgb, 1.0); }
pass Edge
depthwrite 0
stencil NotEqual Keep 64
vertex
void main() { gl_Position = project(toWorld(position)); gl_Position.xy += vec2(0, -1) * 5.0 * ScreenSize.zw * gl_Position.w; }
fragment
uniform vec4 _Color;
out vec4 result;
void main() { result = vec4(_Color.rgb, 1.0); }
pass Edge
depthwrite 0
stencil NotEqual Keep 64
vertex
void main() { gl_Position = project(toWorld(position)); gl_Position.xy += vec2(.7, .7) * 5.0 * ScreenSize.zw * gl_Position.w; }
fragment
uniform vec4 _Color;
out vec4 result;
void main() { result = vec4(_Color.rgb, 1.0); }
pass Edge
depthwrite 0
stencil NotEqual Keep 64
vertex
void main() { gl_Position = project(toWorld(position)); gl_Position.xy += vec2(-.7, .7) * 5.0 * ScreenSize.zw * gl_Position.w; }
fragment
uniform vec4 _Color;
out vec4 result;
void main() { result = vec4(_Color.rgb, 1.0); }
pass Edge
depthwrite 0
stencil NotEqual Keep 64
vertex
void main() { gl_Position = project(toWorld(position)); gl_Position.xy += vec2(.7, -.7) * 5.0 * ScreenSize.zw * gl_Position.w; }
fragment
uniform vec4 _Color;
out vec4 result;
void main() { result = vec4(_Color.rgb, 1.0); }
pass Edge
depthwrite 0
stencil NotEqual Keep 64
vertex
void main() { gl_Position = project(toWorld(position)); gl_Position.xy += vec2(-.7, -.7) * 5.0 * ScreenSize.zw * gl_Position.w; }
fragment
uniform vec4 _Color;
out vec4 result;
void main() { result = vec4(_Color.rgb, 1.0); }
