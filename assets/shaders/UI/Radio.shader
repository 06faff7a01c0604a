// A face that comes over the radio: one colour, with lines that run down the picture.
type Transparent
queue transparent
texture _MainTex white
color _Color 0.54 0.82 1 1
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
    color = VertexColor;
    SetClipping(Position.xy);
    gl_Position = ToScreen(ToWorld(Position));
}
fragment
#include "UI/Clip.fragment.glsl"
in vec2 uv;
in vec4 color;
void main() {
    vec4 face = texture(_MainTex, uv, Sharper);
    float light = dot(face.rgb, vec3(0.3, 0.59, 0.11));
    float line = 0.82 + 0.18 * step(0.45, fract(uv.y * 260.0));
    Result = vec4(mix(face.rgb, light * 1.25 * _Color.rgb, 0.72) * line, face.a) * color;
    Result.a *= Clipped();
}
