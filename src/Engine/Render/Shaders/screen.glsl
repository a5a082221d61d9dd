// Draws a texture over the whole target.
#include "common.glsl"
uniform vec4 _MainTex_TexelSize;   // 1 / width, 1 / height, width, height
#ifdef VERTEX
out vec2 uv;
void main() {
    vec2 corner = vec2(float((gl_VertexID & 1) * 2), float(gl_VertexID & 2));
    uv = corner;
    gl_Position = vec4(corner * 2.0 - 1.0, 0.0, 1.0);
}
#else
in vec2 uv;
float brightness(vec3 c) { return dot(c, vec3(0.299, 0.587, 0.114)); }
#endif
