//! shader Custom/ShaderForPlayerXAlpha_S
//! queue 3000
//! texture _MainTex white
//! colour _Color 1 1 1 1
//! colour _RimColor 0.6 0.8 1 1
//! number RimPower 3
//! number _FinalColorScale 1
//! number _Amount 0
//! texture _DissolveSrc white
//! texture _IceTex white
//! number _IceEfFadingProgress 1
//! texture _MaskTex2 black
//! colour _DyeColor1 1 1 1 0
//! colour _DyeColor2 1 1 1 0
//! keywords RIMLIGHT_ON IceEffect_ON DissolveEffect_ON DYE_ON
//! pass blend=alpha
#define CLEAR 1
#include "figure.glsl"
