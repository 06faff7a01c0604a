// Lakes: still water with a clear edge. Where a river flows in, they cover it and have no bank.
#include "Water/Surface.head"
queue geometry 51
vector _BumpTiling 4 4 6 6
vector _BumpDirection 0.5 0.3 -0.4 0.5
vector _LakeTilingPeriod 0 0 0 0

pass
blend alpha
depth-write off
vertex
#include "Water/Surface.glsl"
out vec2 uv;
out float depth;
out float river;
void main() {
    uv = Uv.xy;
    depth = VertexColor.r;
    river = VertexColor.a;
    gl_Position = OnGround(ToScreen(ToWorld(Position)));
}
fragment
in vec2 uv;
in float depth;
in float river;
void main() {
    vec4 drift = _BumpDirection * _BumpTiling * _LakeTilingPeriod * 0.4;
    vec3 still = texture(_MaskTex, uv * 4.0).rgb;
    vec3 chips = texture(_MaskTex, uv * _BumpTiling.xy + drift.xy).rgb;

    float shore = depth + (still.r - 0.5) * 0.12 - 0.3;
    float pixel = max(fwidth(shore), 0.0001);
    float water = clamp(shore / pixel + 0.5, 0.0, 1.0);
    float deep = clamp(depth + (chips.g - 0.5) * 0.16, 0.0, 1.0);
    vec4 color = mix(_ShallowColor, _DeepColor, floor(deep * 6.0 + 0.5) / 6.0);
    float mouth = smoothstep(0.02, 0.15, river);
    water = mix(water, smoothstep(0.3, 0.65, depth), mouth);
    color.a = mix(color.a, 1.0, mouth);
    color.rgb *= 1.0 + 0.12 * (1.0 - mouth) * clamp((0.03 - shore) / pixel + 0.5, 0.0, 1.0);
    Result = vec4(color.rgb * _WorldLightColor.rgb, color.a * water);
}
