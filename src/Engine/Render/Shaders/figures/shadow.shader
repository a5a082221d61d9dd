//! shader Custom/EEFakeShadow
//! queue 2460
//! vector _lightinfo 0.4 -1 0.3 0
//! number _shadowIntensity 0.7
//! vector _UIFactor 0 0 0 0
//! pass blend=alpha depthwrite=off offset=-2 once=on
//! noshadow
//! replacedbyshadows
// A flat shadow of the character, projected onto the ground along the light. _lightinfo: direction of the light, height of the ground.
#include "common.glsl"
#ifdef VERTEX
void main() {
    vec3 position, normal;
    placeVertex(Position, Normal, position, normal);
    vec3 way = normalize(vec3(_lightinfo.x, -max(abs(_lightinfo.y), 0.3), _lightinfo.z));
    position += way * (max(position.y - _lightinfo.w - 0.02, 0.0) / -way.y);
    position.y = _lightinfo.w + 0.02;
    gl_Position = ViewProjection * vec4(position, 1.0);
}
#else
void main() { result = vec4(0.03, 0.04, 0.08, _shadowIntensity * 0.6); }
#endif
