//! use Custom/ShaderForNPC_MagicDoor
