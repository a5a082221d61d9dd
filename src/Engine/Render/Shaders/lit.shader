//! shader Engine/Lit
//! also Diffuse
//! also Legacy Shaders/Diffuse
//! also Custom/Custom Bump Specular VF
//! family surface.glsl
//! pass
#include "surface.glsl"
