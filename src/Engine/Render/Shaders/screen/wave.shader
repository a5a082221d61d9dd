//! shader Shaders/ImageEffect/WaterWaveEffect
//! texture _MainTex white
//! vector _WaveFactor 65 -20 0.2 1
//! number _WaveExtendPos 0
//! pass cull=off depthwrite=off depthtest=off
//! noshadow
// A ring that spreads from the centre. _WaveFactor: wave frequency, speed, width of the ring, strength.
#include "screen.glsl"
#ifdef FRAGMENT
void main() {
    vec2 way = (uv - 0.5) * vec2(_MainTex_TexelSize.z * _MainTex_TexelSize.y, 1.0);
    float far = length(way);
    float ring = clamp(_WaveFactor.z - abs(_WaveExtendPos - far), 0.0, 1.0);
    float shift = sin(far * _WaveFactor.x + Time.y * _WaveFactor.y) * ring * _WaveFactor.w * 0.1;
    result = texture(_MainTex, uv + way / max(far, 0.001) * shift);
}
#endif
