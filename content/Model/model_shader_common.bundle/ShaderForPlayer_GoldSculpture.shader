//! use Custom/ShaderForPlayer_GoldSculpture
