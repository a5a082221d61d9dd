//! shader Shaders/ImageEffect/BlackScreen
//! texture _MainTex white
//! number _blackCount 1
//! pass cull=off depthwrite=off depthtest=off
//! noshadow
// Darkens the image. _blackCount: 1 for the original image, 0 for black.
#include "screen.glsl"
#ifdef FRAGMENT
void main() {
    vec4 c = texture(_MainTex, uv);
    result = vec4(c.rgb * clamp(_blackCount, 0.0, 1.0), c.a);
}
#endif
