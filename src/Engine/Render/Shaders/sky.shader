//! shader Engine/Sky
//! queue 2490
//! colour _Top 0.24 0.47 0.78 1
//! colour _Middle 0.56 0.75 0.92 1
//! colour _Low 0.86 0.91 0.93 1
//! colour _Cloud 1 1 1 0.85
//! number _Cover 0.45
//! colour _Color 1 1 1 1
//! texture _MainTex white
//! texture _SkyTex1 clear
//! texture _SkyTex2 clear
//! number _LerpWeight 0
//! keywords LIGHTMAFADING_ON
//! pass cull=off depthwrite=off
//! noshadow
#include "common.glsl"
#ifdef VERTEX
out vec3 way;
void main() {
    // A single triangle that covers the whole screen at the maximum distance.
    vec2 corner = vec2(float((gl_VertexID & 1) * 4 - 1), float((gl_VertexID & 2) * 2 - 1));
    gl_Position = vec4(corner, 1.0, 1.0);
    vec3 far = vec3(corner.x / Projection.x, corner.y / Projection.y, -1.0);
    way = transpose(mat3(View)) * far;
}
#else
in vec3 way;

float hash(vec2 p) { return fract(sin(dot(p, vec2(12.9898, 78.233))) * 43758.5453); }
float noise(vec2 p) {
    vec2 i = floor(p), f = fract(p);
    f = f * f * (3.0 - 2.0 * f);
    return mix(mix(hash(i), hash(i + vec2(1.0, 0.0)), f.x), mix(hash(i + vec2(0.0, 1.0)), hash(i + vec2(1.0, 1.0)), f.x), f.y);
}

// Sky textures contain the colours from the horizon to the zenith and replace the calculated ones. Two textures are blended while the time of day
// changes.
vec4 painted(float up) {
    vec2 at = vec2(0.5, clamp(up, 0.02, 0.98));
    vec4 colour = texture(_SkyTex1, at);
#ifdef LIGHTMAFADING_ON
    colour = mix(colour, texture(_SkyTex2, at), _LerpWeight);
#endif
    return colour;
}

void main() {
    vec3 d = normalize(way);
    float up = max(d.y, 0.0);
    vec3 colour = mix(_Low.rgb, _Middle.rgb, smoothstep(0.0, 0.18, up));
    colour = mix(colour, _Top.rgb, smoothstep(0.12, 0.75, up));
    vec4 picture = painted(up), horizon = painted(0.0);
    colour = mix(colour, picture.rgb, picture.a);
    vec3 clouds = mix(_Cloud.rgb, horizon.rgb * 1.06, horizon.a);
    // Stars appear where the sky is dark.
    float dark = 1.0 - smoothstep(0.1, 0.42, dot(colour, vec3(0.3, 0.5, 0.2)));
    if (dark > 0.0) {
        vec2 field = d.xz / (d.y + 0.35) * 90.0, star = floor(field);
        colour += step(0.988, hash(star)) * dark * smoothstep(-0.45, 0.0, -length(fract(field) - 0.5)) * (0.5 + 0.5 * hash(star + 3.0)) * smoothstep(0.05, 0.3, d.y);
    }
    float sun = max(dot(d, SunDirection.xyz), 0.0);
    colour += SunColour.rgb * (pow(sun, 900.0) * 1.5 + pow(sun, 12.0) * 0.18);
    if (d.y > 0.02) {
        vec2 at = d.xz / (d.y + 0.12) * 1.6 + Time.y * 0.006;
        float cloud = noise(at) * 0.55 + noise(at * 2.3 + 7.1) * 0.3 + noise(at * 5.1) * 0.15;
        float amount = smoothstep(1.0 - _Cover, 1.25 - _Cover, cloud + 0.18) * smoothstep(0.02, 0.2, d.y);
        colour = mix(colour, clouds * (0.92 + 0.1 * sun), amount * _Cloud.a);
    }
    result = vec4(colour * _Color.rgb, 1.0);
}
#endif
