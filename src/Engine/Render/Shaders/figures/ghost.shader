//! shader Custom/GhostRoll
//! queue 3000
//! texture _MainTex white
//! colour _Color 0.5 0.75 1 0.6
//! colour _TintColor 1 1 1 1
//! texture _MaskTex2 black
//! colour _DyeColor1 0.5 0.5 0.5 1
//! colour _DyeColor2 0.5 0.5 0.5 1
//! number _GhostLife 0.5
//! number _StartTime 0
//! pass blend=add depthwrite=off
//! noshadow
// An afterimage that fades over _GhostLife seconds.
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
void main() {
    // Medium grey is the colour for "not dyed".
    vec4 mask = texture(_MaskTex2, uv);
    vec3 dye = (_DyeColor1.rgb - 0.5) * mask.r + (_DyeColor2.rgb - 0.5) * mask.g;
    result = vec4(texture(_MainTex, uv).rgb * 0.3 + _Color.rgb + dye * 0.5, _Color.a * alpha) * _TintColor;
}
#endif
