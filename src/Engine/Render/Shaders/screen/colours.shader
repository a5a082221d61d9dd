//! shader Hidden/ColorConfig
//! texture _MainTex white
//! number _Brightness 1
//! number _Saturation 1
//! number _Contrast 1
//! pass cull=off depthwrite=off depthtest=off
//! noshadow
#include "screen.glsl"
#ifdef FRAGMENT
void main() {
    vec4 c = texture(_MainTex, uv);
    vec3 bright = c.rgb * _Brightness;
    result = vec4(mix(vec3(0.5), mix(vec3(brightness(bright)), bright, _Saturation), _Contrast), c.a);
}
#endif
