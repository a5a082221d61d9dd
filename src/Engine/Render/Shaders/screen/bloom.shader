//! shader Shaders/ImageEffect/MobileBloom
//! texture _MainTex white
//! texture _Bloom black
//! vector _Parameter 1 0 0.25 0.75
//! pass cull=off depthwrite=off depthtest=off
//! pass cull=off depthwrite=off depthtest=off
//! pass cull=off depthwrite=off depthtest=off
//! pass cull=off depthwrite=off depthtest=off
//! pass cull=off depthwrite=off depthtest=off
//! pass cull=off depthwrite=off depthtest=off
//! noshadow
// _Parameter: blur radius, unused, threshold, strength. Passes: 0 combines the images, 1 scales down and keeps only bright areas, 2 and 4 blur
// vertically, 3 and 5 horizontally.
#include "screen.glsl"
#ifdef FRAGMENT
void main() {
    vec2 texel = _MainTex_TexelSize.xy;
#if PASS == 0
    result = texture(_MainTex, uv) + vec4(texture(_Bloom, uv).rgb, 0.0);
#elif PASS == 1
    vec3 c = texture(_MainTex, uv + texel * vec2(-1.0, -1.0)).rgb + texture(_MainTex, uv + texel * vec2(1.0, -1.0)).rgb
        + texture(_MainTex, uv + texel * vec2(-1.0, 1.0)).rgb + texture(_MainTex, uv + texel * vec2(1.0, 1.0)).rgb;
    result = vec4(max(c * 0.25 - _Parameter.z, 0.0) * _Parameter.w, 1.0);
#else
    vec2 way = (PASS == 2 || PASS == 4 ? vec2(0.0, texel.y) : vec2(texel.x, 0.0)) * _Parameter.x;
    vec3 c = texture(_MainTex, uv).rgb * 0.2270;
    c += (texture(_MainTex, uv + way * 1.3846).rgb + texture(_MainTex, uv - way * 1.3846).rgb) * 0.3162;
    c += (texture(_MainTex, uv + way * 3.2308).rgb + texture(_MainTex, uv - way * 3.2308).rgb) * 0.0703;
    result = vec4(c, 1.0);
#endif
}
#endif
