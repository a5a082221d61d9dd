//! shader Engine/Grass
//! family surface.glsl
//! pass cull=off
// Blades of grass have no thickness, so both sides are visible.
#include "surface.glsl"
