//! shader Custom/GPUBillboard
//! queue 3900
//! texture _MainTex white
//! colour _Color 1 1 1 1
//! number _Rise 0.9
//! pass blend=alpha cull=off depthwrite=off depthtest=off
//! noshadow
// Rising numbers. Position: the anchor. Normal: corner and alpha. Tangent: floats up, delay, start, kind. Uv2: life.
// Kind 0 stands in the world; 1 and 2 on the screen, where half the height is 1.
#include "common.glsl"
#ifdef VERTEX
out vec2 uv;
out float alpha;
void main() {
    float age = Time.y - Tangent.z, life = Uv2.x;
    uv = Uv;
    if (life <= 0.0 || age < 0.0 || age > life) {
        alpha = 0.0;
        gl_Position = vec4(2.0, 2.0, 2.0, 1.0);
        return;
    }
    float part = age / life;
    alpha = Normal.z * clamp((1.0 - part) * 4.0, 0.0, 1.0);
    float moving = clamp((age - Tangent.y) / max(life - Tangent.y, 0.01), 0.0, 1.0);
    float rise = Tangent.x * _Rise * moving * (2.0 - moving);
    float pop = Tangent.w < 0.5 ? 1.0 + 0.5 * clamp(1.0 - age * 9.0, 0.0, 1.0) : 1.0;
    if (Tangent.w < 0.5) {
        vec4 at = ViewProjection * vec4(Position, 1.0);
        // The same size on the screen from near and far: as in the world at fifteen metres through the usual lens.
        vec2 corner = (Normal.xy * pop + vec2(0.0, rise)) * 0.267;
        at.xy += corner * vec2(Projection.x / Projection.y, 1.0) * at.w;
        gl_Position = at;
    } else {
        gl_Position = vec4((Position.xy + Normal.xy + vec2(0.0, rise * 0.25)) * vec2(Projection.x / Projection.y, 1.0), 0.0, 1.0);
    }
}
#else
in vec2 uv;
in float alpha;
void main() {
    vec4 c = texture(_MainTex, uv) * _Color;
    result = vec4(c.rgb, c.a * alpha);
}
#endif
