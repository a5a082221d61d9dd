//! shader Engine/Widget
//! family widget.glsl
//! queue 3000
//! pass blend=alpha cull=off depthwrite=off
#include "widget.glsl"
