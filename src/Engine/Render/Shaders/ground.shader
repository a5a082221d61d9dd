//! shader Engine/Ground
//! texture _MainTex white
//! texture _DetailTex grey
//! colour _Color 1 1 1 1
//! number _Sway 0
//! number _Glow 0
//! number _Detail 40
//! pass
#define DETAIL 1
#include "surface.glsl"
