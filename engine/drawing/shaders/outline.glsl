// Writing with an outline. The mesh has grown by the outline's width, and with it the place in the texture: how far a corner
// lies beyond its glyph's part of the texture (from uv1 to uv2) is how far the outline reaches.
#ifdef VERTEX

uniform vec4 _Color;
out vec4 ink;
out vec4 place;
flat out vec4 glyph;
flat out vec4 edge;

void write(vec4 edgeColor)
{
    gl_Position = project(toWorld(position));
    ink = tinted() * _Color;
    place = vec4(uv, abs(uv - clamp(uv, uv1, uv2)));
    glyph = uv1 == uv2 ? vec4(0.0, 0.0, 1.0, 1.0) : vec4(uv1, uv2);
    edge = edgeColor;
}

#else

uniform sampler2D _MainTex;
in vec4 ink;
in vec4 place;
flat in vec4 glyph;
flat in vec4 edge;
out vec4 result;

const vec2 around[12] = vec2[12](
    vec2(1.0, 0.0), vec2(0.866, 0.5), vec2(0.5, 0.866), vec2(0.0, 1.0), vec2(-0.5, 0.866), vec2(-0.866, 0.5),
    vec2(-1.0, 0.0), vec2(-0.866, -0.5), vec2(-0.5, -0.866), vec2(0.0, -1.0), vec2(0.5, -0.866), vec2(0.866, -0.5));

// Next to a glyph lie others.
float inside(vec2 p) { return p == clamp(p, glyph.xy, glyph.zw) ? 1.0 : 0.0; }

vec4 written()
{
    vec4 letter = texture(_MainTex, place.xy) * inside(place.xy);
    float rim = 0.0;
    if (place.z + place.w > 0.0)
        for (int i = 0; i < 12; i++)
        {
            vec2 p = place.xy + around[i] * place.zw;
            rim = max(rim, textureLod(_MainTex, p, 0.0).a * inside(p));
        }
    rim *= edge.a * (1.0 - letter.a);
    float cover = letter.a + rim;
    return vec4((letter.rgb * ink.rgb * letter.a + edge.rgb * rim) / max(cover, 0.0001), cover * ink.a);
}

#endif
