//! shader Custom/ShaderForNPC_MagicDoor
//! queue 2000
//! family figure.glsl
//! vector _MagicDoorNormal 0 0 1 0
//! vector _MagicDoorPosition 0 0 0 0
//! pass
#define MAGIC_DOOR 1
#include "figure.glsl"
