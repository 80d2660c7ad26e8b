// What can't be used yet: the same picture without its colours.
vec4 gray(vec4 c) { return vec4(vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), c.a); }
