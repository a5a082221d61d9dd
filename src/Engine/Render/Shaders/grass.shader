//! shader Engine/Grass
//! family surface.glsl
//! pass cull=off
// Blades without thickness, which lean and are bent: one sees both sides of them.
#include "surface.glsl"
