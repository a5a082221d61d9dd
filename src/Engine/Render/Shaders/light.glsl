// Sun, sky, shadows and fog. Light is calculated per vertex and shadows per pixel, which is cheap and looks the same on smooth shapes.

#ifdef FOG
#ifdef VERTEX
out vec4 air;

// Calculates the amount of fog in front of a point and its colour, which is brighter towards the sun.
void fogVertex(vec3 position) {
    vec3 way = position - Eye.xyz;
    float distance = length(way);
    float amount;
    if (Fog.x < 1.5) amount = clamp((distance - Fog.z) * Fog.w, 0.0, 1.0);
    else if (Fog.x < 2.5) amount = 1.0 - exp(-distance * Fog.y);
    else amount = 1.0 - exp(-distance * distance * Fog.y * Fog.y);
    float towardsSun = max(dot(way / max(distance, 0.001), SunDirection.xyz), 0.0);
    towardsSun *= towardsSun;
    air = vec4(FogColour.rgb + SunColour.rgb * (towardsSun * towardsSun * FogColour.w), amount);
}
#else
in vec4 air;
float fogShare() { return air.a; }
vec3 fogged(vec3 colour) { return mix(colour, air.rgb, air.a); }
vec3 fadedByFog(vec3 colour) { return colour * (1.0 - air.a); }
#endif
#elif defined(VERTEX)
void fogVertex(vec3 position) { }
#else
float fogShare() { return 0.0; }
vec3 fogged(vec3 colour) { return colour; }
vec3 fadedByFog(vec3 colour) { return colour; }
#endif

#ifdef SHADOWS
#ifdef VERTEX
out vec4 sceneShadowAt;   // w: the strength of the shadow at this distance
#ifdef CARD
out vec3 actorShadowAt;
#endif
void shadowVertex(vec3 position, vec3 normal) {
    // Offset the position from the surface so that it does not cast a shadow on itself.
    vec3 p = position + normal * 0.04;
    sceneShadowAt.xyz = (SceneShadow * vec4(p, 1.0)).xyz;
#ifdef CARD
    actorShadowAt = (ActorShadow * vec4(p, 1.0)).xyz;
#endif
    sceneShadowAt.w = Shadow.x * clamp(1.0 - (length(position - Eye.xyz) - Shadow.y) * Shadow.z, 0.0, 1.0);
}
#else
uniform highp sampler2DShadow SceneShadowMap;
in vec4 sceneShadowAt;
#ifdef CARD
uniform highp sampler2DShadow ActorShadowMap;
in vec3 actorShadowAt;
// Averages four samples, because the texels of the shadow map are visible with a single one.
float lit(highp sampler2DShadow map, vec3 at, float far) {
    return 0.25 * (texture(map, at + vec3(far, far * 0.4, 0.0)) + texture(map, at + vec3(-far * 0.4, far, 0.0))
        + texture(map, at + vec3(-far, -far * 0.4, 0.0)) + texture(map, at + vec3(far * 0.4, -far, 0.0)));
}
float open() { return min(lit(SceneShadowMap, sceneShadowAt.xyz, 1.0 / 1400.0), lit(ActorShadowMap, actorShadowAt, 1.0 / 800.0)); }
#else
float open() { return texture(SceneShadowMap, sceneShadowAt.xyz); }
#endif
float sunReaching() { return 1.0 - (1.0 - open()) * sceneShadowAt.w; }
#endif
#elif defined(VERTEX)
void shadowVertex(vec3 position, vec3 normal) { }
#else
float sunReaching() { return 1.0; }
#endif

vec3 skyLight(vec3 normal) { return mix(GroundLight.rgb, SkyLight.rgb, normal.y * 0.5 + 0.5); }

// Compresses very bright colours so that sunlit surfaces keep their hue.
vec3 toned(vec3 colour) { return min(colour, colour * 0.5 + 0.4); }

// A lightmap replaces the light of sun and sky.
#ifdef LIGHTMAP
#ifdef VERTEX
out vec2 lightmapAt;
void lightmapVertex() {
    vec4 part = placeRow(3);
    lightmapAt = Uv2 * part.xy + part.zw;
}
#else
uniform sampler2D Lightmap;
in vec2 lightmapAt;
// Lightmaps are stored at half their brightness so that sunlit walls can be brighter than 1.
vec3 bakedLight() { return texture(Lightmap, lightmapAt).rgb * 2.0; }
#endif
#elif defined(VERTEX)
void lightmapVertex() { }
#endif
