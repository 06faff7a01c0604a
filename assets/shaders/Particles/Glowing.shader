// Sparks and glows: they lighten what is behind them.
type Transparent
queue transparent
texture _MainTex white
color _Color 1 1 1 1
float _Cutoff 0                       // what is fainter is left out
float _Nearer 0                       // units that it is drawn nearer, so that the body it comes from doesn't hide it

pass
blend add
cull none
depth-write off
vertex
out vec2 uv;
out vec4 color;
void main() {
    uv = Tiled(Uv.xy, _MainTex_Tiling);
    color = VertexColor * _Color;
    gl_Position = ToScreenNearer(ToWorld(Position), _Nearer);
}
fragment
in vec2 uv;
in vec4 color;
void main() {
    Result = texture(_MainTex, uv) * color;
    if (Result.a <= _Cutoff)
        discard;
}
