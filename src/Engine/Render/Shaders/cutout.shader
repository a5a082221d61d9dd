//! shader Engine/Cutout
//! also Transparent/Cutout/UnlitBlendingLightmap
//! also Transparent/Cutout/VegetationBend/UnlitBlendingLightmap
//! queue 2450
//! texture _MainTex white
//! colour _Color 1 1 1 1
//! number _Sway 0.2
//! number _Glow 0
//! number _Detail 0.25
//! texture _DetailTex grain
//! number _Cutoff 0.4
//! keywords SWAY BOTH_SIDES DETAIL
//! pass cull=off
#define CUTOUT 1
#include "surface.glsl"
