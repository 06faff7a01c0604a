// Pictures and letters of the interface, tinted by their vertices. Panels that stand in the world are hidden by what
// stands before them; cameras of the interface forget the depth of the world first.
type Transparent
queue transparent
texture _MainTex white
color _Color 1 1 1 1
#include "UI/Clip.head"

pass
blend alpha
cull none
depth-write off
vertex
#include "UI/Clip.vertex.glsl"
out vec2 uv;
out vec4 color;
void main() {
    uv = Tiled(Uv.xy, _MainTex_Tiling);
    color = VertexColor * _Color;
    SetClipping(Position.xy);
    gl_Position = ToScreen(ToWorld(Position));
}
fragment
#include "UI/Clip.fragment.glsl"
in vec2 uv;
in vec4 color;
void main() {
    Result = texture(_MainTex, uv, Sharper) * color;
    Result.a *= Clipped();
}
