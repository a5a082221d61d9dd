//! shader Engine/Particle
//! queue 3000
//! texture _MainTex white
//! colour _TintColor 1 1 1 1
//! colour _Color 1 1 1 1
//! number _StartSeed 0
//! vector _MaskX 0 0 0 0
//! vector _MaskY 0 0 0 0
//! keywords SOLID
//! pass blend=add cull=off depthwrite=off
//! noshadow
#include "particle.glsl"
