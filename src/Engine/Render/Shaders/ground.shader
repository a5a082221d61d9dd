//! shader Engine/Ground
//! also T4MShaders/ShaderModel2/Diffuse/T4M 4 Custom 2 Bump
//! also T4MShaders/ShaderModel2/Diffuse/T4M 4 Custom 2 Bump VF
//! also T4MShaders/ShaderModel2/Diffuse/T4M 4 Textures ColorNormal VF
//! queue 2100
//! texture _MainTex white
//! texture _DetailTex grey
//! colour _Color 1 1 1 1
//! number _Sway 0
//! number _Glow 0
//! number _Detail 40
//! number _Fray 0.004
//! keywords CLIFFS
//! pass
// Drawn after the objects on it, which hide much of it.
#define GROUND 1
#include "surface.glsl"
