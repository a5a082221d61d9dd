//! shader Engine/Decal
//! queue 2455
//! family surface.glsl
//! pass blend=alpha depthwrite=off cull=off offset=-4
//! noshadow
// Lies on the ground and is lit like it.
#define CLEAR 1
#include "surface.glsl"
