// Plants and rocks together with the shadow that they throw.
type Transparent
queue transparent
texture _MainTex white
color _Color 1 1 1 1
color _ShadowColor 0.10 0.13 0.22 0.30
global matrix _projectionMatrix
#include "Selvora/Sprite/Place.head"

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

pass
blend alpha
cull none
depth-write off
stencil _SpriteStencilComp 2 keep
vertex
#include "Selvora/Sprite/Place.vertex.glsl"
fragment
#include "Selvora/Sprite/Place.fragment.glsl"
