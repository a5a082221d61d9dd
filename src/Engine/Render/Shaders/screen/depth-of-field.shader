//! shader Hidden/DepthOfField
//! texture _MainTex white
//! texture _BlurTex white
//! texture _NearTex black
//! vector _Offsets 0 0 0 0
//! vector _Factors 0 1 0 0
//! pass cull=off depthwrite=off depthtest=off
//! pass cull=off depthwrite=off depthtest=off
//! noshadow
// Passes: 0 blurs along _Offsets, 1 blends. _NearTex is opaque where there is a nearby object. _Factors: blur of nearby objects, blur of everything
// else.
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
