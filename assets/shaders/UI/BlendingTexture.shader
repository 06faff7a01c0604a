// One picture that fades into another, on a widget.
type Transparent
queue transparent
texture _MainTex clear
texture _BlendTex clear
float _Ratio 0
color _BgColor 0 0 0 0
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
    uv = Uv.xy;
    color = VertexColor * _Color;
    SetClipping(Position.xy);
    gl_Position = ToScreen(ToWorld(Position));
}
fragment
#include "UI/Clip.fragment.glsl"
#include "UI/Blend.glsl"
in vec2 uv;
in vec4 color;
void main() {
    Result = Blend(uv) * color;
    Result.a *= Clipped();
}
