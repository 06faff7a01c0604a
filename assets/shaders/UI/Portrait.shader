// The face of a player. The picture is grey where a mask says what is coloured: red is skin, blue is hair, a little green
// are the lips, and more of it than _GMaskRatio the eyes.
type Transparent
queue transparent
texture _MainTex clear
texture _MaskTex black
texture _BgTex white
texture _FilterTex white
color _SkinColor 0.92 0.74 0.58 1
color _HairColor 0.35 0.24 0.16 1
color _EyeColor 0.42 0.33 0.21 1
color _LipColor 0.72 0.42 0.36 1
color _BgColor 1 1 1 1
float _GMaskRatio 0.5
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
    vec3 mask = texture(_MaskTex, uv).rgb;
    vec3 feature = mask.g > _GMaskRatio ? _EyeColor.rgb : _LipColor.rgb;
    float featureShare = mask.g > _GMaskRatio ? mask.g : min(mask.g * 3.0, 1.0);
    vec3 tint = mix(vec3(1.0), _SkinColor.rgb, mask.r);
    tint = mix(tint, _HairColor.rgb, mask.b);
    tint = mix(tint, feature, featureShare);
    vec3 ground = texture(_BgTex, uv).rgb * _BgColor.rgb;
    Result = vec4(mix(ground, face.rgb * tint, face.a), 1.0) * color;
    Result.a *= texture(_FilterTex, Tiled(uv, _FilterTex_Tiling)).a * Clipped();
}
