//! shader Hidden/Copy
//! texture _MainTex white
//! pass cull=off depthwrite=off depthtest=off
//! noshadow
#include "screen.glsl"
#ifdef FRAGMENT
void main() { result = texture(_MainTex, uv); }
#endif
