//! shader Engine/Water
//! queue 2850
//! colour _Shallow 0.25 0.62 0.62 0.72
//! colour _Deep 0.07 0.27 0.42 0.93
//! colour _Foam 0.95 1 1 1
//! number _Waves 0.08
//! texture _MainTex white
//! texture _Ripples ripples
//! colour _Color 1 1 1 1
//! pass blend=alpha depthwrite=off cull=off
//! noshadow
// Still water, whose ripples reflect the sky. The texture coordinate contains the depth: 1 in open water, 0 at the shore and negative on land.
#include "common.glsl"
#include "light.glsl"
#ifdef VERTEX
out vec3 place;
out float depth;
out vec4 ripplesAt;
void main() {
    vec3 normal;
    placeVertex(Position, Normal, place, normal);
    // All frequencies complete whole cycles in 1000 seconds, after which the time restarts.
    place.y += (sin(place.x * 0.7 + Time.x * 1.099557) + sin(place.z * 0.9 - Time.x * 0.797965)) * _Waves * 0.3;
    depth = Uv.x;
    // Two moving layers make the repetition less visible.
    ripplesAt = vec4(place.xz * 0.11 + Time.x * vec2(0.016, 0.009), place.zx * 0.043 - Time.x * vec2(0.007, 0.011));
    fogVertex(place);
    shadowVertex(place, vec3(0.0, 1.0, 0.0));
    gl_Position = ViewProjection * vec4(place, 1.0);
}
#else
in vec3 place;
in float depth;
in vec4 ripplesAt;
void main() {
    vec3 way = Eye.xyz - place;
    float far = length(way);
    vec3 view = way / far;
    vec2 slope = texture(_Ripples, ripplesAt.xy).rg + texture(_Ripples, ripplesAt.zw).rg - 1.0;
    // Reduce the ripples at a distance, where they would flicker.
    slope *= 0.42 / (1.0 + far * 0.035);
    vec3 normal = normalize(vec3(slope.x, 1.0, slope.y));
    float mirror = 0.05 + 0.8 * pow(1.0 - clamp(dot(view, normal), 0.0, 1.0), 4.0);
    // On shallow sand the waterline is irregular.
    float left = depth - 0.035 * texture(_Ripples, place.xz * 0.19).g * (1.0 - smoothstep(0.0, 0.15, depth));
    vec4 water = mix(_Shallow, _Deep, clamp(left, 0.0, 1.0));
    float sun = sunReaching();
    vec3 colour = water.rgb * (SkyLight.rgb + SunColour.rgb * (0.4 + 0.2 * sun));
    vec3 mirrored = reflect(-view, normal);
    colour = mix(colour, mix(SkyLow.rgb, SkyHigh.rgb, clamp(mirrored.y * 2.2, 0.0, 1.0)), mirror);
    float glint = max(dot(mirrored, SunDirection.xyz), 0.0);
    glint *= glint;
    // Shadows do not affect reflections.
    colour += SunColour.rgb * (pow(glint, 160.0) * 0.6 + pow(glint, 12.0) * 0.1);
    float foam = 1.0 - smoothstep(0.0, 0.15, left + slope.x * 0.35);
    colour = mix(colour, _Foam.rgb * (SkyLight.rgb + SunColour.rgb * sun), foam * 0.55);
    result = vec4(fogged(colour), (water.a + mirror * 0.3) * smoothstep(0.0, 0.035, left));
}
#endif
