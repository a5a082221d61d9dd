// Textured quads that face the camera. Glowing particles add their light and disappear in fog, while smoke takes the colour of the fog.
#include "common.glsl"
#include "light.glsl"
#ifdef VERTEX
out vec2 uv;
out vec4 tint;
void main() {
    vec3 position, normal;
    placeVertex(Position, vec3(0.0), position, normal);
    vec3 right = vec3(View[0][0], View[1][0], View[2][0]), up = vec3(View[0][1], View[1][1], View[2][1]);
    position += right * Normal.x + up * Normal.y;
    uv = mainUv(Uv);
    tint = VertexColour * _TintColor * _Color;
    fogVertex(position);
    placeClip(position.xy);
    gl_Position = ViewProjection * vec4(position, 1.0);
}
#else
in vec2 uv;
in vec4 tint;
void main() {
    vec4 colour = texture(_MainTex, uv) * tint;
    colour.a *= clipAlpha();
#ifdef SMOKE
    colour.rgb = fogged(colour.rgb);
#else
    colour.rgb = fadedByFog(colour.rgb);
#endif
    result = colour;
}
#endif
