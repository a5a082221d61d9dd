//! use Custom/ShaderForPlayerXAlpha_2
