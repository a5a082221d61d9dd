//! shader Custom/SimpleShadow
//! queue 2460
//! number _shadowIntensity 0.65
//! pass blend=alpha depthwrite=off offset=-4
//! noshadow
// A soft round shadow on the ground.
#include "common.glsl"
#include "light.glsl"
#ifdef VERTEX
out vec2 uv;
void main() {
    vec3 position, normal;
    placeVertex(Position, Normal, position, normal);
    uv = Uv * 2.0 - 1.0;
    fogVertex(position);
    gl_Position = ViewProjection * vec4(position, 1.0);
}
#else
in vec2 uv;
void main() {
    float away = clamp(1.0 - dot(uv, uv), 0.0, 1.0);
    result = vec4(fogged(vec3(0.03, 0.04, 0.08)), away * (2.0 - away) * _shadowIntensity);
}
#endif
