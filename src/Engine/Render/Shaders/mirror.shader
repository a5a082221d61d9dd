//! shader Engine/Mirror
//! also Water/ReflectionWaterX
//! queue 2851
//! texture _MainTex clear
//! texture _Ripples ripples
//! colour _Color 1 1 1 1
//! number _WaveScale 0.11
//! vector WaveSpeed 2.9 1.6 -3.2 -4.4
//! vector _WaveOffset 0 0 0 0
//! vector _WaveScale4 0.11 0.11 0.044 0.05
//! number _Waves 0.08
//! pass blend=alpha depthwrite=off
//! noshadow
// Reflections on still water. They are a second image of the scene seen from below, distorted by ripples and stretched towards the camera.
#include "common.glsl"
#include "light.glsl"
#ifdef VERTEX
out vec3 place;
out float depth;
out vec4 ripplesAt;
void main() {
    vec3 normal;
    placeVertex(Position, Normal, place, normal);
    depth = Uv.x;
    ripplesAt = vec4(place.xz * _WaveScale4.xy + _WaveOffset.xy, place.zx * _WaveScale4.zw + _WaveOffset.zw);
    fogVertex(place);
    gl_Position = ViewProjection * vec4(place, 1.0);
}
#else
in vec3 place;
in float depth;
in vec4 ripplesAt;
void main() {
    vec3 way = Eye.xyz - place;
    float far = length(way);
    vec2 slope = (texture(_Ripples, ripplesAt.xy).rg + texture(_Ripples, ripplesAt.zw).rg - 1.0) * 0.42 / (1.0 + far * 0.035);
    vec2 at = gl_FragCoord.xy * Screen.zw + slope * vec2(0.035, 0.085), step = vec2(slope.y * 0.01, 0.013);
    // Several vertical samples blur the edges and stretch bright lights.
    vec3 near = texture(_MainTex, at + step).rgb + texture(_MainTex, at - step).rgb, wide = texture(_MainTex, at + step * 2.2).rgb + texture(_MainTex, at - step * 2.2).rgb;
    vec3 seen = texture(_MainTex, at).rgb * 0.3 + near * 0.22 + wide * 0.13;
    seen += max(near + wide - 2.9, 0.0) * 0.6;
    float grazing = 1.0 - clamp(dot(way / far, normalize(vec3(slope.x, 1.0, slope.y))), 0.0, 1.0);
    float mirror = 0.16 + 0.72 * grazing * grazing;
    result = vec4(seen * _Color.rgb, mirror * smoothstep(0.02, 0.2, depth) * (1.0 - fogShare()));
}
#endif
