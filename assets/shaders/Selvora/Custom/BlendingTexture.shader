// One picture that fades into another, over a background.
type Transparent
queue transparent
texture _MainTex clear
texture _BlendTex clear
float _Ratio 0
color _BgColor 0 0 0 0
color _Color 1 1 1 1

pass
blend alpha
cull none
depth-write off
vertex
out vec2 uv;
void main() {
    uv = Uv.xy;
    gl_Position = ToScreen(ToWorld(Position));
    gl_Position.z -= 0.00002 * gl_Position.w;
}
fragment
#include "UI/Blend.glsl"
in vec2 uv;
void main() {
    Result = Blend(uv) * _Color;
}
