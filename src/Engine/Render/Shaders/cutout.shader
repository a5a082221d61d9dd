//! shader Engine/Cutout
//! also Transparent/Cutout/UnlitBlendingLightmap
//! also Transparent/Cutout/VegetationBend/UnlitBlendingLightmap
//! queue 2450
//! family surface.glsl
//! number _Cutoff 0.4
//! pass cull=off
#define CUTOUT 1
#include "surface.glsl"
