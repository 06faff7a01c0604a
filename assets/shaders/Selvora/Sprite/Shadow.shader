// The shadow that a sprite throws on the ground.
type Shadow
queue cutout 10
texture _MainTex white
color _ShadowColor 0.10 0.13 0.22 0.30
global matrix _projectionMatrix

pass
blend alpha
cull none
depth-write off
stencil not-equal 1 replace
vertex
#include "Selvora/Sprite/Shadow.glsl"
out vec2 uv;
out float alpha;
void main() {
    uv = Uv.xy;
    alpha = VertexColor.a;
    gl_Position = ToScreen(ShadowPlace(ToWorld(Position)));
}
fragment
in vec2 uv;
in float alpha;
void main() {
    if (texture(_MainTex, uv).a < 0.5)
        discard;
    Result = vec4(_ShadowColor.rgb, _ShadowColor.a * alpha);
}
