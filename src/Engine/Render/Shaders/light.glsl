// Sun, sky, shadow and fog. Light falls on corners, shadow on pixels: that is cheap and looks the same on smooth shapes.

#ifdef FOG
#ifdef VERTEX
out vec4 air;

// How much of the air's colour lies before a point, and which: brighter towards the sun.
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
out vec4 sceneShadowAt;   // w: how much shadow is left at this distance
#ifdef CARD
out vec3 actorShadowAt;
#endif
void shadowVertex(vec3 position, vec3 normal) {
    // A little off the surface, so that it does not shade itself.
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
// Four looks round the place: a single one shows the map's squares.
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

// Bends what is too bright back below white, so that sunlit blossoms keep their colour.
vec3 toned(vec3 colour) { return min(colour, colour * 0.5 + 0.4); }

// Light that was worked out beforehand takes the place of sun and sky.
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
// Stored at half strength, so that sunlit walls can be brighter than white paint.
vec3 bakedLight() { return texture(Lightmap, lightmapAt).rgb * 2.0; }
#endif
#elif defined(VERTEX)
void lightmapVertex() { }
#endif
