//! shader Shaders/ImageEffect/ScreenBlurEffect
//! texture _MainTex white
//! texture _BlurTex black
//! vector _Offsets 0 0 0 0
//! number _BlurFactor 1
//! pass cull=off depthwrite=off depthtest=off
//! pass cull=off depthwrite=off depthtest=off
//! pass cull=off depthwrite=off depthtest=off
//! noshadow
// Passes: 0 copies, 1 blurs along _Offsets, 2 blends by _BlurFactor.
#include "screen.glsl"
#ifdef FRAGMENT
void main() {
#if PASS == 0
    result = texture(_MainTex, uv);
#elif PASS == 1
    vec2 way = _Offsets.xy * _MainTex_TexelSize.xy;
    vec4 c = texture(_MainTex, uv) * 0.2270;
    c += (texture(_MainTex, uv + way * 1.3846) + texture(_MainTex, uv - way * 1.3846)) * 0.3162;
    result = c + (texture(_MainTex, uv + way * 3.2308) + texture(_MainTex, uv - way * 3.2308)) * 0.0703;
#else
    result = mix(texture(_MainTex, uv), texture(_BlurTex, uv), clamp(_BlurFactor, 0.0, 1.0));
#endif
}
#endif
