//! shader Custom/HDREffect
//! texture _MainTex white
//! texture _AverageTex grey
//! texture _BlurTex black
//! vector _offsets 0 0 0 0
//! colour _bloomColor 0.64 0.64 0.64 1
//! number _bloomFactor 0.9
//! number _darkFactor 0.2
//! pass cull=off depthwrite=off depthtest=off
//! pass cull=off depthwrite=off depthtest=off
//! pass cull=off depthwrite=off depthtest=off
//! noshadow
// Passes: 0 extracts areas brighter than the average, 1 blurs along _offsets, 2 combines the images.
#include "screen.glsl"
#ifdef FRAGMENT
void main() {
#if PASS == 0
    vec3 c = texture(_MainTex, uv).rgb;
    // Include the strongest channel so that coloured lamps glow as much as white clouds, even in front of a bright sky.
    float light = 0.5 * (brightness(c) + max(c.r, max(c.g, c.b)));
    float limit = clamp(brightness(texture(_AverageTex, vec2(0.5)).rgb) + 0.34, 0.45, 0.87);
    result = vec4(c * smoothstep(limit, min(limit + 0.17, 0.97), light), 1.0);
#elif PASS == 1
    // Use a wide blur so that the halo is visible around a lamp. The gaps between the samples are hidden by texture filtering.
    vec2 way = _offsets.xy * _MainTex_TexelSize.xy;
    vec3 c = texture(_MainTex, uv).rgb * 0.176;
    c += (texture(_MainTex, uv + way * 2.6).rgb + texture(_MainTex, uv - way * 2.6).rgb) * 0.163;
    c += (texture(_MainTex, uv + way * 6.2).rgb + texture(_MainTex, uv - way * 6.2).rgb) * 0.122;
    c += (texture(_MainTex, uv + way * 10.4).rgb + texture(_MainTex, uv - way * 10.4).rgb) * 0.080;
    c += (texture(_MainTex, uv + way * 15.0).rgb + texture(_MainTex, uv - way * 15.0).rgb) * 0.047;
    result = vec4(c, 1.0);
#else
    vec4 c = texture(_MainTex, uv);
    // Darken the shadows so that the glow stands out.
    c.rgb = mix(c.rgb, c.rgb * c.rgb, _darkFactor);
    result = vec4(c.rgb + texture(_BlurTex, uv).rgb * _bloomColor.rgb * _bloomFactor, c.a);
#endif
}
#endif
