//! shader AlphaOne
//! texture _MainTex white
//! pass cull=off depthwrite=off depthtest=off
//! noshadow
#include "screen.glsl"
#ifdef FRAGMENT
void main() { result = vec4(texture(_MainTex, uv).rgb, 1.0); }
#endif
