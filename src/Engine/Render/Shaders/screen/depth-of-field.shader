//! shader Hidden/DepthOfField
//! texture _MainTex white
//! texture _BlurTex white
//! texture _NearTex black
//! vector _Offsets 0 0 0 0
//! vector _Factors 0 1 0 0
//! pass cull=off depthwrite=off depthtest=off
//! pass cull=off depthwrite=off depthtest=off
//! noshadow
// Passes: 0 blur along _Offsets, 1 mix. _NearTex is solid where something near stands. _Factors: blur of what is near, and of the rest.
#include "screen.glsl"
#ifdef FRAGMENT
void main() {
#if PASS == 0
    vec2 way = _Offsets.xy * _MainTex_TexelSize.xy;
    vec4 c = texture(_MainTex, uv) * 0.2270;
    c += (texture(_MainTex, uv + way * 1.3846) + texture(_MainTex, uv - way * 1.3846)) * 0.3162;
    result = c + (texture(_MainTex, uv + way * 3.2308) + texture(_MainTex, uv - way * 3.2308)) * 0.0703;
#else
    result = mix(texture(_MainTex, uv), texture(_BlurTex, uv), mix(_Factors.y, _Factors.x, clamp(texture(_NearTex, uv).a * 2.0, 0.0, 1.0)));
#endif
}
#endif
