//! shader Engine/Error
#include "common.glsl"
#ifdef VERTEX
out vec3 at;
void main() {
    vec3 normal;
    placeVertex(Position, Normal, at, normal);
    gl_Position = ViewProjection * vec4(at, 1.0);
}
#else
in vec3 at;
void main() {
    // A three-dimensional checkerboard, which also works without texture coordinates.
    vec3 cell = floor(at * 4.0);
    float odd = mod(cell.x + cell.y + cell.z, 2.0);
    result = vec4(mix(vec3(0.12), vec3(1.0, 0.0, 0.9), odd), 1.0);
}
#endif
