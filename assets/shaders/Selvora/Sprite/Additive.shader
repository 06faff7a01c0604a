// The layer of a plant or rock that glows.
type Transparent
queue transparent 1
texture _MainTex white

pass
blend add
cull none
depth-write off
vertex
out vec2 uv;
out vec4 color;
void main() {
    uv = Uv.xy;
    color = VertexColor;
    gl_Position = ToScreen(ToWorld(Position));
}
fragment
in vec2 uv;
in vec4 color;
void main() {
    vec4 glow = texture(_MainTex, uv) * color;
    Result = vec4(glow.rgb * glow.a, glow.a);
}
