// Scenery: texture times corner colour under sun, sky and fog. With SWAY the corner's alpha says how far the wind moves it.
// With DETAIL a fine grain lies over the ground, _Detail times in a metre. With BEND it is grass that gives way to feet: the second texture
// place holds the last two moments of a touch, _ColliInfo where the player stands.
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
out vec4 cliffAt;   // w: the height, in soft waves
out float cliff;    // how steep
#endif
#endif

#ifdef BEND
// Down at once, up again while he walks on: he leaves a path. Near the player blades lean away from him, elsewhere out of their tuft.
vec3 bent(vec3 position, vec3 normal, float amount, inout vec4 tint) {
    float since = Time.y - Uv2.x, fresh = Uv2.x - Uv2.y > 1.5 ? smoothstep(0.0, 0.18, since) : 1.0;
    float down = fresh * (1.0 - smoothstep(_Interval * 2.0, _Interval * 2.0 + 2.4, since)) * amount;
    // Lying blades show their pale backs.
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
    // The shadow map keeps leaves at rest: it isn't drawn anew for every breeze.
    shadowVertex(position, normal);
    float facing = dot(normal, SunDirection.xyz);
#ifdef SWAY
    // Leaves let light through.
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
// Rain darkens what it falls on, which then mirrors the sky and the lamps, most of all in puddles. The ground dries last.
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
    // Fine strokes for the view from nearby: grass where the picture's alpha is 1, gravel where it is a half. Grey changes nothing.
    // The same strokes fray the picture's borders, which would be a blur from so near.
    vec2 strokes = uv * _Detail;
    float fray = _Fray, steep = 0.0;
#ifdef CLIFFS
    // What is painted from above would run down a cliff in long streaks: there the strokes come from the side.
    // The flat ground above its edge stays as it is, though the normals lean there too.
    steep = cliff;
    vec3 face = abs(cross(dFdx(cliffAt.xyz), dFdy(cliffAt.xyz)));
    if (face.y < max(face.x, face.z)) strokes = (face.x > face.z ? cliffAt.zy : cliffAt.xy) * 0.275;
    fray *= 1.0 - steep;
#endif
    vec2 fine = texture(_DetailTex, strokes).rg * 1.4;
#ifdef CARD
    // A second layer keeps the first from repeating.
    fine += texture(_DetailTex, strokes * 0.37).rg * 0.6;
#else
    fine += 0.3;
#endif
    vec4 colour = texture(_MainTex, uv + (fine.rg - 1.0) * fray, steep * 5.0) * tint;
#ifdef CLIFFS
    // Their colours are taken broadly, and layered by height where nothing grows.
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
    // Grass lets the water through.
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
