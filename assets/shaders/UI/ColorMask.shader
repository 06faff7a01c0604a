// Things that players dye: the picture holds three masks, one for each colour, and the colours come with the vertices.
type Transparent
queue transparent
texture _MainTex white
#include "UI/Clip.head"

pass
blend alpha
cull none
depth-write off
vertex
#include "UI/Clip.vertex.glsl"
out vec2 uv;
out vec4 color;
out vec3 red;
out vec3 green;
out vec3 blue;
void main() {
    uv = Tiled(Uv.xy, _MainTex_Tiling);
    color = VertexColor;
    red = Uv1.rgb;
    green = Uv2.rgb;
    blue = Uv3.rgb;
    SetClipping(Position.xy);
    gl_Position = ToScreen(ToWorld(Position));
}
fragment
#include "UI/Clip.fragment.glsl"
in vec2 uv;
in vec4 color;
in vec3 red;
in vec3 green;
in vec3 blue;
void main() {
    vec4 mask = texture(_MainTex, uv, Sharper);
    Result = vec4(mask.r * red + mask.g * green + mask.b * blue, mask.a) * color;
    Result.a *= Clipped();
}
