//! use Custom/ShaderForPlayer
