//! shader Custom/Poem
//! queue 3000
//! texture _MainTex white
//! colour _TintColor 0.16 0.1 0.14 1
//! number _MaskX 0
//! number _MaskY 0
//! pass blend=alpha cull=off depthwrite=off
//! noshadow
// Text that appears column by column from the right, each from top to bottom. _MaskX is the left edge of the current column, and _MaskY the position
// in it.
#include "common.glsl"
#ifdef VERTEX
out vec2 uv;
void main() {
    vec3 position, normal;
    placeVertex(Position, Normal, position, normal);
    uv = mainUv(Uv);
    gl_Position = ViewProjection * vec4(position, 1.0);
}
#else
in vec2 uv;
void main() {
    float written = uv.x >= _MaskX + 0.25 ? 1.0 : uv.x >= _MaskX ? smoothstep(_MaskY - 0.04, _MaskY, uv.y) : 0.0;
    result = texture(_MainTex, uv) * _TintColor * vec4(1.0, 1.0, 1.0, written);
}
#endif
