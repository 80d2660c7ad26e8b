# The painted sea sways and glitters; the rocks in the corners stand still.
shader TitleWater
queue 3000
_Color #ffffff
_MainTex white
_ZTest 4

pass Forward
blend SrcAlpha OneMinusSrcAlpha
depthwrite 0
depthtest _ZTest
cull Off
vertex
uniform vec4 _Color;
out vec4 tint;
out vec2 place;
void main()
{
    gl_Position = project(toWorld(position));
    tint = color * _Color;
    place = uv;
}
fragment
uniform sampler2D _MainTex;
in vec4 tint;
in vec2 place;
out vec4 result;
void main()
{
    float t = GameTime.x;
    float depth = clamp((0.435 - place.y) / 0.435, 0.0, 1.0);
    float rocks = smoothstep(0.27, 0.33, length(place * vec2(1.3, 1.0))) * smoothstep(0.36, 0.42, length(vec2(1.0 - place.x, place.y) * vec2(1.3, 1.0)));
    float water = smoothstep(0.0, 0.06, depth) * rocks;
    vec2 sway = vec2(sin(place.y * 70.0 / (0.3 + depth) + t * 1.1), cos(place.x * 23.0 + t * 0.8)) * vec2(0.0016, 0.0012) * (0.3 + depth) * water;
    vec4 c = texture(_MainTex, place + sway);
    // Every facet has one colour, and by it a rhythm of its own. Those that carry the sun's light flicker more.
    float sun = smoothstep(0.0, 0.3, c.r - c.b + 0.12);
    c.rgb *= 1.0 + water * (0.07 + 0.16 * sun) * sin(t * 1.7 + dot(c.rgb, vec3(41.0, 67.0, 53.0)));
    result = c * tint;
}
