// Flat pictures in the world: only the colour of the hour counts.
type Transparent
queue transparent
texture _MainTex white
color _Color 1 1 1 1
global color _WorldLightColor 1 1 1 1

pass
blend alpha
cull none
depth-write off
vertex
out vec2 uv;
out vec4 color;
void main() {
    uv = Tiled(Uv.xy, _MainTex_Tiling);
    color = VertexColor * _Color * vec4(_WorldLightColor.rgb, 1.0);
    gl_Position = ToScreen(ToWorld(Position));
}
fragment
in vec2 uv;
in vec4 color;
void main() { Result = texture(_MainTex, uv) * color; }
