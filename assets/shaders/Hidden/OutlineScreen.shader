// Light around the white shapes of a picture, between two rings that grow from a point; a third one changes its colour.
type Transparent
texture _MainTex white
texture _BlurTex black
color _OutlineCol1 1 1 1 1
color _OutlineCol2 1 1 1 1
float _OutlineStrength 1
vector _CircleCenter 0.5 0.5 0 0
float _FadeInRadius 0
float _ColorRadius 0
float _FadeOutRadius 0

pass
blend add
#include "Hidden/Picture.pass"
void main() {
    vec2 size = vec2(textureSize(_MainTex, 0));
    float radius = length((uv - _CircleCenter.xy) * vec2(size.x / size.y, 1.0));
    float edge = clamp(texture(_BlurTex, uv).r - texture(_MainTex, uv).r, 0.0, 1.0) * _OutlineStrength;
    float shown = smoothstep(0.0, 0.1, _FadeInRadius - radius) * smoothstep(0.0, 0.3, radius - _FadeOutRadius);
    vec3 color = mix(_OutlineCol1.rgb, _OutlineCol2.rgb, smoothstep(0.0, 0.2, _ColorRadius - radius));
    Result = vec4(color * edge * shown, 0.0);
}
