//! use Custom/ShaderForPlayerXAlpha_S
