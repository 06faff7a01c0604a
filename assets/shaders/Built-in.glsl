// Stands in front of both programs of every shader; the values of the shader's head follow.

layout(std140) uniform Frame {
    mat4 View;
    mat4 Projection;
    mat4 ViewProjection;
    vec4 CameraPosition;  // in the world; w is 1 for a camera without perspective
    vec4 ScreenSize;      // of the target in pixels, and 1 / it
    vec4 Time;            // game seconds, their fraction, sine, seconds of this frame
};

vec2 Tiled(vec2 uv, vec4 tiling) { return uv * tiling.xy + tiling.zw; }
