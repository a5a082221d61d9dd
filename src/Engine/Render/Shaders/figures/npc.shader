//! shader Custom/ShaderForNPC
//! queue 2000
//! family figure.glsl
//! pass
#include "figure.glsl"
