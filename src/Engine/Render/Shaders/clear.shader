//! shader Engine/Clear
//! queue 3000
//! family surface.glsl
//! pass blend=alpha depthwrite=off
//! noshadow
#define CLEAR 1
#include "surface.glsl"
