//! shader Engine/Overlay
//! family widget.glsl
//! queue 4000
//! pass blend=alpha cull=off depthwrite=off depthtest=off
#include "widget.glsl"
