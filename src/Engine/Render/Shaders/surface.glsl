// Scenery: texture and vertex colour, lit by sun and sky, with fog. Keywords: SWAY moves vertices in the wind by their alpha. DETAIL adds a fine
// grain that repeats _Detail times per metre. BEND bends grass under the player's feet. Its Uv2 contains the times of the last two touches, and
// _ColliInfo the position of the player.
//! texture _MainTex white
//! colour _Color 1 1 1 1
//! number _Sway 0.2
//! number _Glow 0
//! number _Detail 0.25
//! texture _DetailTex grain
//! number _Interval 0.3
//! vector _ColliInfo 0 -1000 0 0
//! keywords SWAY BOTH_SIDES DETAIL BEND
#include "common.glsl"
#include "light.glsl"

#ifdef VERTEX

out vec2 uv;
out vec4 tint;
#ifndef DEPTH_ONLY
out vec3 sunLight;
out vec3 softLight;
#ifdef DETAIL
out vec2 detailUv;
#endif
#ifdef LAMPS
out vec2 lampsAt;
#endif
#ifdef WET
out vec4 wetAt;
#endif
#ifdef CLIFFS
out vec4 cliffAt;   // w: the height with soft waves
out float cliff;    // the steepness
#endif
#endif

#ifdef BEND
// Bends grass down at once and raises it again after a while so that players leave a path. Blades near the player bend away from them, and others
// away from the centre of their tuft.
vec3 bent(vec3 position, vec3 normal, float amount, inout vec4 tint) {
    float since = Time.y - Uv2.x, fresh = Uv2.x - Uv2.y > 1.5 ? smoothstep(0.0, 0.18, since) : 1.0;
    float down = fresh * (1.0 - smoothstep(_Interval * 2.0, _Interval * 2.0 + 2.4, since)) * amount;
    // Bent blades show their lighter underside.
    tint.rgb *= 1.0 + 0.5 * down;
    vec2 away = position.xz - _ColliInfo.xz;
    float far = length(away);
    vec2 lean = mix(away / max(far, 0.05), normalize(normal.xz + vec2(0.001)), smoothstep(1.0, 1.8, far));
    return position + vec3(lean.x * 0.5, -0.3, lean.y * 0.5) * down;
}
#endif

vec3 windAt(vec3 position, float amount) {
    float phase = dot(position.xz, Wind.xy) * 0.35 - Wind.w;
    float gust = sin(phase) + 0.5 * sin(phase * 2.7 + position.x);
    return vec3(Wind.x, -0.15, Wind.y) * (gust + 0.6) * (amount * Wind.z);
}

void main() {
    vec3 position, normal;
    placeVertex(Position, Normal, position, normal);
    uv = mainUv(Uv);
    tint = VertexColour * _Color;
#ifdef SWAY
    tint.a = _Color.a;
#endif
#ifndef DEPTH_ONLY
    normal = normalize(normal);
    // Calculate the shadow before the wind moves the vertex, because the shadow map contains the leaves in their resting position.
    shadowVertex(position, normal);
    float facing = dot(normal, SunDirection.xyz);
#ifdef SWAY
    // Leaves are translucent, so they are also lit from behind.
    facing = facing * 0.45 + 0.42;
#endif
    sunLight = SunColour.rgb * max(facing, 0.0);
    softLight = skyLight(normal) + vec3(_Glow);
#ifdef SWAY
    position += windAt(position, VertexColour.a * _Sway);
#endif
#ifdef BEND
    position = bent(position, normal, VertexColour.a * 2.0, tint);
#endif
#ifdef WET
    wetAt = vec4(position, normal.y);
#endif
#ifdef CLIFFS
    cliffAt = vec4(position, position.y + sin(position.x * 0.31) + sin(position.z * 0.27));
    cliff = smoothstep(-0.82, -0.62, -normal.y);
#endif
    fogVertex(position);
    lightmapVertex();
#ifdef DETAIL
    detailUv = position.xz * _Detail;
#endif
#ifdef LAMPS
    lampsAt = position.xz / _Size;
#endif
#endif
    gl_Position = ViewProjection * vec4(position, 1.0);
}

#else

in vec2 uv;
in vec4 tint;
#ifndef DEPTH_ONLY
in vec3 sunLight;
in vec3 softLight;
#ifdef DETAIL
in vec2 detailUv;
#endif
#ifdef LAMPS
in vec2 lampsAt;
#endif
#ifdef WET
in vec4 wetAt;
#endif
#ifdef CLIFFS
in vec4 cliffAt;
in float cliff;
#endif
#endif

#if defined(LAMPS) && !defined(DEPTH_ONLY)
vec3 lampLight() {
    vec3 light = texture(_LightMap1, lampsAt).rgb;
#ifdef LIGHTMAFADING_ON
    light = mix(light, texture(_LightMap2, lampsAt).rgb, _LerpWeight);
#endif
    return light;
}
#else
vec3 lampLight() { return vec3(0.0); }
#endif

#if defined(WET) && !defined(DEPTH_ONLY)
// Rain makes surfaces darker, and they reflect the sky and the lamps, especially in puddles. Horizontal surfaces are the wettest.
vec3 wetted(vec3 colour, vec3 lamps, float bare) {
    float wet = smoothstep(0.0, 0.45, _WetControl) * clamp(wetAt.w * 1.5 - 0.2, 0.2, 1.0);
    vec3 way = normalize(Eye.xyz - wetAt.xyz);
    float puddle = smoothstep(0.5, 0.57, texture(_Ripples, wetAt.xz * 0.041).r) * smoothstep(0.9, 0.99, wetAt.w) * bare;
    vec2 drops = (texture(_Ripples, wetAt.xz * 0.5 + Time.x * vec2(0.05, 0.03)).rg - 0.5) * puddle * 0.5;
    float grazing = 1.0 - clamp(way.y + drops.x * 0.35, 0.0, 1.0);
    float shine = mix((0.03 + 0.3 * grazing * grazing) * (0.3 + 0.7 * bare), 0.18 + 0.62 * grazing, puddle) * wet;
    vec3 sky = mix(SkyLow.rgb, SkyHigh.rgb, clamp(way.y * 0.8 + drops.y, 0.0, 1.0));
    return mix(colour * (1.0 - (0.36 + 0.14 * puddle) * wet), sky + lamps * 1.5, shine);
}
#endif

void main() {
#if defined(GROUND) && !defined(DEPTH_ONLY)
    // Add fine strokes at close range: grass where the texture's alpha is 1, and gravel where it is 0.5. Medium grey changes nothing. The strokes
    // also distort the texture coordinates, which hides blurred borders in the texture.
    vec2 strokes = uv * _Detail;
    float fray = _Fray, steep = 0.0;
#ifdef CLIFFS
    // On cliffs, project the strokes from the side, because they would be stretched if projected from above. Flat ground at the edge of a cliff is
    // excluded, although its normals are tilted there too.
    steep = cliff;
    vec3 face = abs(cross(dFdx(cliffAt.xyz), dFdy(cliffAt.xyz)));
    if (face.y < max(face.x, face.z)) strokes = (face.x > face.z ? cliffAt.zy : cliffAt.xy) * 0.275;
    fray *= 1.0 - steep;
#endif
    vec2 fine = texture(_DetailTex, strokes).rg * 1.4;
#ifdef CARD
    // A second layer makes the repetition less visible.
    fine += texture(_DetailTex, strokes * 0.37).rg * 0.6;
#else
    fine += 0.3;
#endif
    vec4 colour = texture(_MainTex, uv + (fine.rg - 1.0) * fray, steep * 5.0) * tint;
#ifdef CLIFFS
    // Blur the colours of cliffs, and add horizontal layers where nothing grows.
    if (steep > 0.0) {
        float layers = sin(cliffAt.w * 0.83) * 0.55 + sin(cliffAt.w * 2.3 + fine.g * 2.5) * 0.45;
        colour.rgb *= 1.0 + 0.13 * layers * steep * clamp(2.0 - colour.a * 2.0, 0.0, 1.0);
    }
#endif
    colour.rgb *= mix(fine.g, fine.r, colour.a * 2.0 - 1.0);
#elif defined(CUTOUT) || !defined(DEPTH_ONLY)
    vec4 colour = texture(_MainTex, uv) * tint;
#endif
#ifdef CUTOUT
    if (colour.a < _Cutoff) discard;
#endif
#ifdef DEPTH_ONLY
    result = vec4(1.0);
#else
#ifdef DETAIL
    colour.rgb *= texture(_DetailTex, detailUv).rgb + 0.5;
#endif
#ifdef LIGHTMAP
    colour.rgb *= bakedLight() * (0.6 + 0.4 * sunReaching());
#else
    vec3 lamps = lampLight();
    colour.rgb *= softLight + lamps + sunLight * sunReaching();
#ifdef WET
#ifdef GROUND
    // Water seeps away in grass, so there are no puddles.
    float bare = clamp(2.0 - colour.a * 2.0, 0.0, 1.0);
#else
    const float bare = 1.0;
#endif
    colour.rgb = wetted(colour.rgb, lamps, bare);
#endif
#endif
    colour.rgb = fogged(toned(colour.rgb));
#ifndef CLEAR
    colour.a = 1.0;
#endif
    result = colour;
#endif
}

#endif
