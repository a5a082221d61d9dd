//! shader Engine/Smoke
//! queue 3000
//! texture _MainTex white
//! colour _TintColor 1 1 1 1
//! colour _Color 1 1 1 1
//! number _StartSeed 0
//! vector _MaskX 0 0 0 0
//! vector _MaskY 0 0 0 0
//! pass blend=alpha cull=off depthwrite=off
//! noshadow
#define SMOKE 1
#include "particle.glsl"
