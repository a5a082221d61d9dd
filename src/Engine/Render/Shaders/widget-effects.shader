//! shader Engine/WidgetEffects
//! queue 3000
//! texture _MainTex white
//! colour _Color 1 1 1 1
//! number _BlendWeight 1
//! number _Amount 0
//! vector _DissolveInfo 0.1 1 1 1
//! colour _DissolveColor 1 0.7 0.3 1
//! texture _DissolveSrc white
//! vector _DissolveSrc_ST 1 1 0 0
//! pass blend=alpha cull=off depthwrite=off
//! noshadow
// Widgets that change from dull to full colour with _BlendWeight, or dissolve with _Amount. _DissolveInfo: width and brightness of the glowing edge,
// influence of the dissolve texture, exponent of the edge.
#include "common.glsl"
#ifdef VERTEX
out vec2 uv;
out vec4 tint;
void main() {
    vec3 position, normal;
    placeVertex(Position, Normal, position, normal);
    uv = mainUv(Uv);
    tint = VertexColour * _Color;
    placeClip(Position.xy);
    gl_Position = ViewProjection * vec4(position, 1.0);
}
#else
in vec2 uv;
in vec4 tint;
void main() {
    vec4 c = texture(_MainTex, uv) * tint;
    c.rgb = mix(vec3(dot(c.rgb, vec3(0.3, 0.59, 0.11)) * 0.6), c.rgb, 0.5 + 0.5 * clamp(_BlendWeight, 0.0, 1.0));
    if (_Amount > 0.0) {
        float left = texture(_DissolveSrc, uv * _DissolveSrc_ST.xy + _DissolveSrc_ST.zw).r * _DissolveInfo.z - _Amount * 1.05;
        if (left < 0.0) discard;
        float edge = 1.0 - clamp(left / max(_DissolveInfo.x, 0.001), 0.0, 1.0);
        c.rgb += _DissolveColor.rgb * (pow(edge, max(_DissolveInfo.w, 0.1)) * _DissolveInfo.y);
    }
    c.a *= clipAlpha();
    result = c;
}
#endif
