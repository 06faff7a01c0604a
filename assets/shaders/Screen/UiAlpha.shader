// Replaces the interface's own shader: how much of what lies behind it is covered.
type Transparent
texture _MainTex white
#include "UI/Clip.head"

pass
blend premultiplied
cull none
depth-write off
depth-test always
vertex
#include "UI/Clip.vertex.glsl"
out vec2 uv;
out float alpha;
void main() {
    uv = Tiled(Uv.xy, _MainTex_Tiling);
    alpha = VertexColor.a;
    SetClipping(Position.xy);
    gl_Position = ToScreen(ToWorld(Position));
}
fragment
#include "UI/Clip.fragment.glsl"
in vec2 uv;
in float alpha;
void main() { Result = vec4(texture(_MainTex, uv).a * alpha * Clipped()); }
