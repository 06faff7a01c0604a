// One picture over another, pixel by pixel.
texture _MainTex white

pass
cull none
depth-test always
depth-write off
vertex
out vec2 uv;
void main() {
    uv = Uv.xy;
    gl_Position = ToScreen(ToWorld(Position));
}
fragment
in vec2 uv;
void main() { Result = texture(_MainTex, uv); }
