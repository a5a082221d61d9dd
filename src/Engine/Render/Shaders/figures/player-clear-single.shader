//! shader Custom/ShaderForPlayerXAlpha_S
//! queue 3000
//! family figure.glsl
//! pass blend=alpha
#define CLEAR 1
#include "figure.glsl"
