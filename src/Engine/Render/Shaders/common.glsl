// Declarations and functions for all shaders: the camera, the light and vertex transforms.

layout(std140) uniform Frame {
    mat4 ViewProjection;
    mat4 View;
    mat4 SceneShadow;   // from world space to the shadow map of stationary objects
    mat4 ActorShadow;   // from world space to the shadow map of characters and moving objects
    vec4 Eye;           // w: 1 for an orthographic camera
    vec4 Time;          // seconds since the scene was loaded; x restarts every 1000 seconds for endless effects, y does not
    vec4 SunDirection;  // towards the sun
    vec4 SunColour;
    vec4 SkyLight;
    vec4 GroundLight;
    vec4 FogColour;     // w: how much the sun brightens the fog
    vec4 Fog;           // mode, density, start, 1 / length
    vec4 Projection;    // the first two diagonal elements of the projection matrix
    vec4 Screen;        // width, height, 1 / width, 1 / height
    vec4 Shadow;        // strength, start of the fade in metres, 1 / length of the fade
    vec4 Wind;          // direction on the ground, strength, distance travelled (restarts after 20 pi)
    vec4 SkyLow;        // the colours of the sky near the horizon and above, for reflections
    vec4 SkyHigh;
};

uniform vec4 _MainTex_ST;

#ifdef VERTEX

layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
layout(location = 2) in vec4 Tangent;
layout(location = 3) in vec2 Uv;
layout(location = 4) in vec2 Uv2;
layout(location = 5) in vec4 VertexColour;
layout(location = 6) in vec4 BoneIndices;
layout(location = 7) in vec4 BoneWeights;

layout(std140) uniform Instances { vec4 Places[1024]; };

#ifdef SKINNED
layout(std140) uniform Bones { vec4 BoneRows[3 * MAX_BONES]; };

vec4 boneRow(int row) {
    ivec4 b = ivec4(BoneIndices) * 3 + row;
    return BoneRows[b.x] * BoneWeights.x + BoneRows[b.y] * BoneWeights.y + BoneRows[b.z] * BoneWeights.z + BoneRows[b.w] * BoneWeights.w;
}
vec4 placeRow(int row) { return boneRow(row); }
#else
vec4 placeRow(int row) { return Places[gl_InstanceID * 4 + row]; }
#endif

// Calculates the world position and normal of this vertex.
void placeVertex(vec3 p, vec3 n, out vec3 position, out vec3 normal) {
    vec4 x = placeRow(0), y = placeRow(1), z = placeRow(2), q = vec4(p, 1.0);
    position = vec3(dot(x, q), dot(y, q), dot(z, q));
    normal = vec3(dot(x.xyz, n), dot(y.xyz, n), dot(z.xyz, n));
}

vec2 mainUv(vec2 uv) { return uv * _MainTex_ST.xy + _MainTex_ST.zw; }

#endif

#ifdef CLIP
uniform vec4 ClipArea[4];
uniform vec4 ClipEdge;
#ifdef VERTEX
out vec4 clipPlace;
void placeClip(vec2 p) {
    vec3 q = vec3(p, 1.0);
    clipPlace = vec4(dot(ClipArea[0].xyz, q), dot(ClipArea[1].xyz, q), dot(ClipArea[2].xyz, q), dot(ClipArea[3].xyz, q));
}
#else
in vec4 clipPlace;
float clipAlpha() {
    vec4 f = clamp((vec4(1.0) - abs(clipPlace)) * ClipEdge, 0.0, 1.0);
    return f.x * f.y * f.z * f.w;
}
#endif
#elif defined(VERTEX)
void placeClip(vec2 p) { }
#else
float clipAlpha() { return 1.0; }
#endif

#ifdef FRAGMENT
out vec4 result;
#endif
