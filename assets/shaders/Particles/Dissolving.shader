// Steam: its edge stays sharp, and eats into it as it fades.
type Transparent
queue transparent
texture _MainTex white
color _Color 1 1 1 1
float _Cutoff 0.5                     // the opacity that it begins with; what has less than this share of it is left out

pass
blend alpha
cull none
depth-write off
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
void main() {
    Result = texture(_MainTex, uv) * color;
    if (Result.a <= _Cutoff * _Cutoff)
        discard;
    Result.a = _Cutoff;
}
