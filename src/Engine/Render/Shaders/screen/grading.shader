//! shader Hidden/ColourGrading
//! texture _MainTex white
//! texture _LutTex white
//! number _Blend 1
//! pass cull=off depthwrite=off depthtest=off
//! noshadow
// _LutTex contains 16 squares of 16 × 16 pixels, one for each level of blue. Red increases to the right and green upwards.
#include "screen.glsl"
#ifdef FRAGMENT
vec3 entry(vec3 c, float blue) { return texture(_LutTex, vec2((blue * 16.0 + c.r * 15.0 + 0.5) / 256.0, (c.g * 15.0 + 0.5) / 16.0)).rgb; }
void main() {
    vec4 c = texture(_MainTex, uv);
    vec3 from = clamp(c.rgb, 0.0, 1.0);
    float blue = from.b * 15.0, low = floor(blue);
    vec3 graded = mix(entry(from, low), entry(from, min(low + 1.0, 15.0)), blue - low);
    result = vec4(mix(c.rgb, graded, clamp(_Blend, 0.0, 1.0)), c.a);
}
#endif
