// A slanted band of light that passes over a picture.
type Transparent
queue transparent
texture _MainTex white
vector _Rect 0 0 1 1                // of the picture, in units of the interface around the middle of the screen
float _UnitsPerWorld 1
global float _GlitterPlayRatio 0
#include "UI/Clip.head"

pass
blend add
cull none
depth-write off
vertex
#include "UI/Clip.vertex.glsl"
out vec2 uv;
out vec4 color;
out vec2 place;
void main() {
    uv = Tiled(Uv.xy, _MainTex_Tiling);
    color = VertexColor;
    SetClipping(Position.xy);
    vec3 world = ToWorld(Position);
    place = (world.xy * _UnitsPerWorld - _Rect.xy) / max(_Rect.zw, vec2(1.0));
    gl_Position = ToScreen(world);
}
fragment
#include "UI/Clip.fragment.glsl"
in vec2 uv;
in vec4 color;
in vec2 place;
void main() {
    float band = 1.0 - abs(place.x + 0.35 * place.y - (_GlitterPlayRatio * 1.9 - 0.28)) / 0.22;
    Result = vec4(1.0, 0.97, 0.88, texture(_MainTex, uv).a * color.a * clamp(band, 0.0, 1.0) * 0.8 * Clipped());
}
