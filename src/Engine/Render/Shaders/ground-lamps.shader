//! shader Custom/UnlitBlendingLightmap
//! also T4MShaders/ShaderModel2/Diffuse/T4M 4 Textures/UnlitBlendingLightmap
//! queue 2100
//! texture _MainTex white
//! texture _DetailTex grey
//! texture _LightMap1 black
//! texture _LightMap2 black
//! colour _Color 1 1 1 1
//! number _LerpWeight 0
//! number _Sway 0
//! number _Glow 0
//! number _Detail 40
//! number _Fray 0.004
//! number _Size 160
//! number _WetControl 0
//! texture _Ripples ripples
//! keywords LIGHTMAFADING_ON STROKES WET CLIFFS
//! pass
// Ground and buildings under lamps. A lightmap of the scene seen from above (_Size metres wide) contains the light of the lamps. Two of these maps
// are blended while the time of day changes. The keyword STROKES selects the ground.
#ifdef STROKES
#define GROUND 1
#endif
#define LAMPS 1
#include "surface.glsl"
