//! shader Custom/ScreenMask
//! queue 2990
//! colour _Color 0 0 0 1
//! number _Transparent 0
//! texture _MainTex white
//! pass blend=alpha cull=off depthwrite=off
//! noshadow
// A plane of one colour in front of the camera. It is invisible if _Transparent is 0.
#include "common.glsl"
#ifdef VERTEX
void main() {
    vec3 position, normal;
    placeVertex(Position, Normal, position, normal);
    gl_Position = ViewProjection * vec4(position, 1.0);
}
#else
void main() { result = vec4(_Color.rgb, _Color.a * clamp(_Transparent, 0.0, 1.0)); }
#endif
