// Players, monsters and other characters: soft light with a rim, dyes, and the ice and dissolve effects.
//! tag ShadowType
//! texture _MainTex white
//! colour _Color 1 1 1 1
//! colour _RimColor 0.6 0.8 1 1
//! number RimPower 3
//! number _FinalColorScale 1
//! number _Amount 0
//! texture _DissolveSrc white
//! texture _IceTex white
//! number _IceEfFadingProgress 1
//! texture _MaskTex2 black
//! colour _DyeColor1 0.5 0.5 0.5 1
//! colour _DyeColor2 0.5 0.5 0.5 1
//! keywords RIMLIGHT_ON IceEffect_ON DissolveEffect_ON DYE_ON
#include "common.glsl"
#include "light.glsl"

#ifdef VERTEX

out vec2 uv;
out vec4 tint;
#ifdef MAGIC_DOOR
out float beforeDoor;
#endif
#ifndef DEPTH_ONLY
out vec3 normalAt;
out vec4 viewAt;
#endif

void main() {
    vec3 position, normal;
    placeVertex(Position, Normal, position, normal);
    uv = mainUv(Uv);
    tint = vec4(VertexColour.rgb, 1.0);
#ifdef MAGIC_DOOR
    beforeDoor = dot(position - _MagicDoorPosition.xyz, _MagicDoorNormal.xyz);
#endif
#ifndef DEPTH_ONLY
    normalAt = normalize(normal);
    vec3 way = Eye.xyz - position;
    // Orthographic cameras are used for portraits, which always get the warm light.
    viewAt = vec4(normalize(way), max(Eye.w, smoothstep(-9.0, -5.5, -length(way))));
    fogVertex(position);
    shadowVertex(position, normalAt);
#endif
    gl_Position = ViewProjection * vec4(position, 1.0);
}

#else

in vec2 uv;
in vec4 tint;
#ifdef MAGIC_DOOR
in float beforeDoor;
#endif
#ifndef DEPTH_ONLY
in vec3 normalAt;
in vec4 viewAt;     // w: the strength of a warm light from the camera, which only affects nearby characters
#endif

void main() {
#ifdef MAGIC_DOOR
    // Only show the part of the character that has already passed through the door.
    if (beforeDoor < 0.0) discard;
#endif
#ifdef DissolveEffect_ON
    float left = texture(_DissolveSrc, uv * 2.0).r - _Amount;
    if (left < 0.0) discard;
#endif
#ifdef DEPTH_ONLY
    result = vec4(1.0);
#else
    vec4 colour = texture(_MainTex, uv) * tint;
#ifdef DYE_ON
    // Medium grey is the colour for "not dyed".
    vec4 mask = texture(_MaskTex2, uv);
    float grey = dot(colour.rgb, vec3(0.3, 0.59, 0.11)) * 2.0;
    colour.rgb = mix(colour.rgb, grey * _DyeColor1.rgb, mask.r * clamp(distance(_DyeColor1.rgb, vec3(0.5)) * 8.0, 0.0, 1.0));
    colour.rgb = mix(colour.rgb, grey * _DyeColor2.rgb, mask.g * clamp(distance(_DyeColor2.rgb, vec3(0.5)) * 8.0, 0.0, 1.0));
#endif
    colour *= _Color;
    vec3 normal = normalize(normalAt);
    float facing = dot(normal, SunDirection.xyz);
    float sun = sunReaching();
    // A soft transition between light and shade looks best on faces.
    float lit = smoothstep(-0.25, 0.55, facing) * sun;
    vec3 light = skyLight(normal) * 1.08 + SunColour.rgb * (lit * 0.85);
    float edge = 1.0 - clamp(dot(normal, viewAt.xyz), 0.0, 1.0);
    // The warm light from the camera keeps faces from looking grey in dialogues.
    light += vec3(0.46, 0.35, 0.23) * ((1.0 - edge) * (1.0 - lit) * viewAt.w);
    vec3 glow = (SkyLight.rgb * 0.35 + SunColour.rgb * (0.35 * sun)) * (edge * edge * edge * (normal.y * 0.5 + 0.5));
    colour.rgb = colour.rgb * light + glow * (colour.rgb + 0.15);
#ifdef RIMLIGHT_ON
    colour.rgb += _RimColor.rgb * (_RimColor.a * pow(edge, max(RimPower, 0.1)));
#endif
#ifdef GOLD
    vec3 mirrored = texture(_ReflectionCube, reflect(-viewAt.xyz, normal)).rgb;
    colour.rgb = vec3(1.0, 0.78, 0.32) * (dot(colour.rgb, vec3(0.4)) * 0.5 + mirrored * 0.9 + edge * 0.3);
#endif
#ifdef MAGIC_DOOR
    colour.rgb += vec3(0.5, 0.8, 1.4) * clamp(1.0 - beforeDoor * 6.0, 0.0, 1.0);
#endif
#ifdef IceEffect_ON
    vec3 ice = texture(_IceTex, uv * 2.0).rgb * (light * 0.7 + 0.3) + vec3(0.35, 0.5, 0.6) * edge;
    colour.rgb = mix(colour.rgb, ice, clamp(_IceEfFadingProgress, 0.0, 1.0));
#endif
#ifdef DissolveEffect_ON
    colour.rgb += vec3(1.6, 0.7, 0.2) * (1.0 - smoothstep(0.0, 0.08, left));
#endif
    colour.rgb = fogged(toned(colour.rgb) * _FinalColorScale);
#ifndef CLEAR
    colour.a = 1.0;
#endif
    result = colour;
#endif
}

#endif
