// The sea: a chipped shore with a rim of foam that comes and goes, then facets that grow darker with the depth.
#include "Water/Surface.head"
vector _BumpTiling 4 4 6 6
vector _BumpDirection 0.5 0.3 -0.4 0.5
vector _OceanTilingPeriod 0 0 0 0
float _FoamTime 0
float _FoamIntensity 1
float _FoamDepth 0.18

pass
blend alpha
depth-write off
vertex
#include "Water/Surface.glsl"
out vec2 uv;
out float depth;
void main() {
    uv = Uv.xy;
    depth = VertexColor.r;
    gl_Position = OnGround(ToScreen(ToWorld(Position)));
}
fragment
in vec2 uv;
in float depth;
void main() {
    vec4 drift = _BumpDirection * _BumpTiling * _OceanTilingPeriod;
    vec3 still = texture(_MaskTex, uv * 4.0).rgb;
    vec3 chips = texture(_MaskTex, uv * _BumpTiling.xy + drift.xy).rgb;
    vec3 waves = texture(_MaskTex, uv * _BumpTiling.zw + drift.zw).rgb;

    float shore = depth + (still.r - 0.5) * 0.07 + _FoamTime;
    float pixel = max(fwidth(shore), 0.0001);
    float water = clamp((shore - 0.1) / pixel + 0.5, 0.0, 1.0);
    float deep = clamp(depth * 1.15 + (chips.g - 0.5) * 0.14 + (waves.b - 0.5) * 0.1, 0.0, 1.0);
    vec4 color = mix(_ShallowColor, _DeepColor, floor(deep * 7.0 + 0.5) / 7.0);
    color.rgb *= 0.97 + 0.06 * floor(waves.b * 3.0 + 0.5) / 3.0;
    float foam = 1.0 - clamp((shore - _FoamDepth + (chips.b - 0.5) * 0.05) / pixel + 0.5, 0.0, 1.0);
    color = mix(color, vec4(0.95, 0.98, 0.94, 0.9), foam * _FoamIntensity);
    Result = vec4(color.rgb * _WorldLightColor.rgb, color.a * water);
}
