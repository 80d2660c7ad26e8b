invariant gl_Position;

layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 uv;

vec3 toWorld(vec3 p) { return (ObjectToWorld * vec4(p, 1.0)).xyz; }
vec4 project(vec3 world) { return ViewProjection * vec4(world, 1.0); }
vec3 worldNormal() { return normalize(mat3(ObjectToWorld) * normal); }

// Of the interface's vertices only.
layout(location = 4) in vec2 uv1;
layout(location = 5) in vec2 uv2;
layout(location = 6) in vec2 uv3;
layout(location = 7) in vec4 tangent;

// How much brighter than its colour, which bytes hold, a vertex is tinted stands in its normal (see CanvasWalk).
vec4 tinted() { return vec4(color.rgb * (1.0 + normal.y), color.a); }
