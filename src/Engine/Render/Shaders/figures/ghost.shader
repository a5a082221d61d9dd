//! shader Custom/GhostRoll
//! queue 3000
//! texture _MainTex white
//! colour _Color 0.5 0.75 1 0.6
//! number _GhostLife 0.5
//! number _StartTime 0
//! pass blend=add depthwrite=off
//! noshadow
// An after-image that fades over _GhostLife seconds.
#include "common.glsl"
#ifdef VERTEX
out vec2 uv;
out float alpha;
void main() {
    vec3 position, normal;
    placeVertex(Position, Normal, position, normal);
    uv = mainUv(Uv);
    float edge = 1.0 - abs(dot(normalize(normal), normalize(Eye.xyz - position)));
    alpha = clamp(1.0 - (Time.y - _StartTime) / max(_GhostLife, 0.01), 0.0, 1.0) * (0.35 + edge);
    gl_Position = ViewProjection * vec4(position, 1.0);
}
#else
in vec2 uv;
in float alpha;
void main() { result = vec4(texture(_MainTex, uv).rgb * 0.3 + _Color.rgb, _Color.a * alpha); }
#endif
