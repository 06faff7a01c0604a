// Things that players dye: the picture holds three masks, one for each colour, and the colours come with the vertices.
// Its outline fades away from the thing. How much of it is drawn comes with them, too: all of it on small pictures, less
// on larger ones, so that the line stays the same.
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
out float outline;
void main() {
    uv = Tiled(Uv.xy, _MainTex_Tiling);
    color = VertexColor;
    red = Uv1.rgb;
    green = Uv2.rgb;
    blue = Uv3.rgb;
    outline = Uv1.w;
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
in float outline;
void main() {
    vec4 mask = texture(_MainTex, uv, Sharper);
    float shown = clamp((mask.a - 1.0 + outline) / max(fwidth(mask.a), 0.004), 0.0, 1.0);
    Result = vec4(mask.r * red + mask.g * green + mask.b * blue, shown) * color;
    Result.a *= Clipped();
}
