//! shader Engine/Water
//! queue 2950
//! colour _Shallow 0.25 0.62 0.62 0.72
//! colour _Deep 0.07 0.27 0.42 0.93
//! colour _Foam 0.95 1 1 1
//! number _Waves 0.08
//! texture _MainTex white
//! colour _Color 1 1 1 1
//! pass blend=alpha depthwrite=off cull=off
//! noshadow
#include "common.glsl"
#include "light.glsl"
#ifdef VERTEX
out vec3 place;
out vec4 shore;
void main() {
    vec3 normal;
    placeVertex(Position, Normal, place, normal);
    place.y += (sin(place.x * 0.7 + Time.y * 1.1) + sin(place.z * 0.9 - Time.y * 0.8)) * _Waves * 0.5;
    shore = VertexColour;   // alpha: 1 in the open, 0 at the shore
    fogVertex(place);
    shadowVertex(place, vec3(0.0, 1.0, 0.0));
    gl_Position = ViewProjection * vec4(place, 1.0);
}
#else
in vec3 place;
in vec4 shore;
void main() {
    vec2 p = place.xz;
    float t = Time.y;
    // The slope of three crossing waves.
    vec2 slope = vec2(cos(p.x * 1.7 + t * 1.3 + p.y * 0.6), cos(p.y * 2.1 - t * 1.1 + p.x * 0.4)) * 0.05
        + vec2(cos(p.x * 4.3 - t * 2.0 + p.y * 3.1), cos(p.y * 5.2 + t * 1.7 - p.x * 2.3)) * 0.03;
    vec3 normal = normalize(vec3(slope.x, 1.0, slope.y));
    vec3 view = normalize(Eye.xyz - place);
    float facing = max(dot(view, normal), 0.0);
    float mirror = 0.04 + 0.7 * pow(1.0 - facing, 4.0);
    float depth = shore.a;
    vec4 water = mix(_Shallow, _Deep, depth);
    float sun = sunReaching();
    vec3 colour = water.rgb * (SkyLight.rgb + SunColour.rgb * (0.35 + 0.35 * sun));
    vec3 sky = mix(FogColour.rgb, SkyLight.rgb * 1.5, reflect(-view, normal).y);
    colour = mix(colour, sky, mirror);
    vec3 halfway = normalize(view + SunDirection.xyz);
    colour += SunColour.rgb * (pow(max(dot(normal, halfway), 0.0), 220.0) * 1.3 * sun);
    float foam = smoothstep(0.16, 0.0, depth + 0.05 * sin(p.x * 3.0 + p.y * 2.0 + t * 1.4));
    colour = mix(colour, _Foam.rgb * (SkyLight.rgb + SunColour.rgb * sun), foam * 0.6);
    result = vec4(fogged(colour), mix(water.a + mirror * 0.3, 0.25, smoothstep(0.06, 0.0, depth)));
}
#endif
