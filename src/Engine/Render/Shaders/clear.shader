//! shader Engine/Clear
//! queue 3000
//! texture _MainTex white
//! colour _Color 1 1 1 1
//! number _Sway 0.2
//! number _Glow 0
//! number _Detail 0.25
//! texture _DetailTex grain
//! keywords SWAY BOTH_SIDES DETAIL
//! pass blend=alpha depthwrite=off
//! noshadow
#define CLEAR 1
#include "surface.glsl"
