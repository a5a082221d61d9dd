//! shader Engine/Lit
//! texture _MainTex white
//! colour _Color 1 1 1 1
//! number _Sway 0.2
//! number _Glow 0
//! keywords SWAY BOTH_SIDES
//! pass
#include "surface.glsl"
