//! shader Shaders/ImageEffect/RadialBlurEffect
//! texture _MainTex white
//! vector _BlurFactor 0.2 -0.3 0 0
//! pass cull=off depthwrite=off depthtest=off
//! noshadow
// _BlurFactor: strength, start (negative for a distance from the centre without blur), centre relative to that of the screen.
#include "screen.glsl"
#ifdef FRAGMENT
void main() {
    vec2 way = uv - 0.5 - _BlurFactor.zw;
    float amount = _BlurFactor.x * clamp(length(way) * 1.4 + _BlurFactor.y, 0.0, 1.0);
    vec4 c = texture(_MainTex, uv);
    for (int i = 1; i < 6; i++) c += texture(_MainTex, uv - way * (amount * float(i) / 5.0));
    result = c / 6.0;
}
#endif
