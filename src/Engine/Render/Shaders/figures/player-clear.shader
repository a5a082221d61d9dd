//! shader Custom/ShaderForPlayerXAlpha_2
//! queue 3000
//! family figure.glsl
//! pass blend=alpha
#define CLEAR 1
#include "figure.glsl"
