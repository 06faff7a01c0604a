// Rings that spread on water and on the ground, and a little nearer than both.
type Transparent
queue transparent
color _Color 1 1 1 1
float _Width 0.09                     // of the line, beside the whole

pass
blend alpha
cull none
depth-write off
vertex
out vec2 uv;
out vec4 color;
void main() {
    uv = Uv.xy;
    color = VertexColor * _Color;
    gl_Position = ToScreen(ToWorld(Position));
    gl_Position.z -= 0.0002 * gl_Position.w;
}
fragment
in vec2 uv;
in vec4 color;
void main() {
    float radius = length(uv - 0.5) * 2.0;
    float line = smoothstep(1.0 - 2.0 * _Width, 1.0 - _Width, radius) * (1.0 - smoothstep(1.0 - _Width, 1.0, radius));
    Result = vec4(color.rgb, color.a * line);
}
