//! shader Shaders/ImageEffect/BlackScreen
//! texture _MainTex white
//! number _blackCount 1
//! pass cull=off depthwrite=off depthtest=off
//! noshadow
// 1 shows the picture, 0 nothing of it.
#include "screen.glsl"
#ifdef FRAGMENT
void main() {
    vec4 c = texture(_MainTex, uv);
    result = vec4(c.rgb * clamp(_blackCount, 0.0, 1.0), c.a);
}
#endif
