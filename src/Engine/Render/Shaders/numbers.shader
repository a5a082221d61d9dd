//! shader Custom/GPUBillboard
//! queue 3900
//! texture _MainTex white
//! colour _Color 1 1 1 1
//! number _Size 0.169
//! number _Rise 1.35
//! number _ComboEnd 1.5
//! vector _Beside 0.17 -0.05 0 0
//! vector _Above -0.02 0.17 0 0
//! pass blend=alpha cull=off depthwrite=off depthtest=off
//! noshadow
// Rising numbers. The vertex attributes are: Position: anchor; Normal: corner and alpha; Tangent: whether it rises, delay, start time, kind; Uv2.x:
// lifetime. Numbers of kind 0 are in the world. Those of kinds 1 and 2 are on the screen, positioned relative to its centre in units of half its height.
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
    alpha = Normal.z * clamp((1.0 - age / life) * 4.0, 0.0, 1.0);
    float moving = clamp((age - Tangent.y) / max(life - Tangent.y, 0.01), 0.0, 1.0);
    float rise = Tangent.x * _Rise * moving * (1.3 - 0.3 * moving);
    vec2 square = vec2(Projection.x / Projection.y, 1.0);
    if (Tangent.w > 0.5) {
        // In narrow windows, move them away from the right edge to keep the space for the combo display.
        float inwards = min(1.0 / square.x - _ComboEnd, 0.0);
        gl_Position = vec4((Position.xy + Normal.xy + vec2(inwards, rise * 0.1)) * square, 0.0, 1.0);
        return;
    }
    // Rising numbers are beside the head, and others above the name. A random offset separates quick successive hits.
    vec2 place = mix(_Above.xy, _Beside.xy, Tangent.x);
    place += (fract(sin(Tangent.z * vec2(91.7, 47.3) + Position.x) * 437.5) - 0.5) * vec2(0.08, 0.05);
    // The size on the screen does not depend on the distance.
    vec4 at = ViewProjection * vec4(Position, 1.0);
    at.xy += (place + (Normal.xy + vec2(0.0, rise)) * _Size) * square * at.w;
    gl_Position = at;
}
#else
in vec2 uv;
in float alpha;
void main() {
    // The digits are drawn at half their texture's size or less, so four samples are needed for smooth edges.
    vec2 x = dFdx(uv) * 0.25, y = dFdy(uv) * 0.25;
    vec4 c = (texture(_MainTex, uv + x + y) + texture(_MainTex, uv + x - y) + texture(_MainTex, uv - x + y) + texture(_MainTex, uv - x - y)) * 0.25 * _Color;
    result = vec4(c.rgb, c.a * alpha);
}
#endif
