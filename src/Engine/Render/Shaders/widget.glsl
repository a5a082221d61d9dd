// User interface elements: texture and vertex colour, clipped to their regions.
//! texture _MainTex white
//! colour _Color 1 1 1 1
//! noshadow
#include "common.glsl"
#ifdef VERTEX
out vec2 uv;
out vec4 tint;
void main() {
    vec3 position, normal;
    placeVertex(Position, Normal, position, normal);
    uv = mainUv(Uv);
    tint = VertexColour * _Color;
    placeClip(Position.xy);
    gl_Position = ViewProjection * vec4(position, 1.0);
}
#else
in vec2 uv;
in vec4 tint;
void main() {
    result = texture(_MainTex, uv) * tint;
    result.a *= clipAlpha();
}
#endif
