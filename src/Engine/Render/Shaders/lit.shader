//! shader Engine/Lit
//! also Diffuse
//! also Legacy Shaders/Diffuse
//! also Custom/UnlitBlendingLightmap
//! also Custom/Custom Bump Specular VF
//! texture _MainTex white
//! colour _Color 1 1 1 1
//! number _Sway 0.2
//! number _Glow 0
//! number _Detail 0.25
//! texture _DetailTex grain
//! keywords SWAY BOTH_SIDES DETAIL
//! pass
#include "surface.glsl"
