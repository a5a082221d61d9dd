//! use Custom/ShaderForNPC
