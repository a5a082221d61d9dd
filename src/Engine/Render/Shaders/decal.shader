//! shader Engine/Decal
//! queue 2455
//! family surface.glsl
//! pass blend=alpha depthwrite=off cull=off offset=-4
//! noshadow
// A decal on the ground, which is lit like the ground.
#define CLEAR 1
#include "surface.glsl"
