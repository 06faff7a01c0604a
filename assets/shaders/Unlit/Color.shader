texture _MainTex white
color _Color 1 1 1 1

pass
vertex
out vec2 uv;
out vec4 color;
void main() {
    uv = Tiled(Uv.xy, _MainTex_Tiling);
    color = VertexColor * _Color;
    gl_Position = ToScreen(ToWorld(Position));
}
fragment
in vec2 uv;
in vec4 color;
void main() { Result = texture(_MainTex, uv) * color; }
