//! shader Custom/ShaderForPlayer_GoldSculpture
//! queue 2000
//! family figure.glsl
//! cube _ReflectionCube
//! pass
#define GOLD 1
#include "figure.glsl"
