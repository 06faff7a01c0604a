#include "Lamps.glsl"
out vec2 uv;
out vec4 color;
flat out float seen;
void main() {
    uv = Uv.xy;
    color = VertexColor * _Color;
    vec3 place = ToWorld(Position);
    color.rgb *= _WorldLightColor.rgb + LampLight(place, vec3(0.0, 0.0, 0.0)) * 0.9;
    // What the first of the second coordinates marks is never quite still, each at its own pace.
    float phase = Time.x * 1.2 + (Uv3.z + Uv3.w) * 0.004;
    float breeze = (sin(phase) + 0.5 * sin(phase * 2.3 + Uv3.z)) * 0.011 * max(place.y, 0.0) * Uv1.x;
    place += vec3(0.7071, 0.0, -0.7071) * breeze;
    gl_Position = ToScreen(place);

    // Pictures reach a little below the ground. They are drawn as if they lay on it there.
    vec3 toCamera = -vec3(View[0][2], View[1][2], View[2][2]);
    vec4 above = ToScreen(place + toCamera * ((max(-place.y, 0.0) + 1.5) / toCamera.y));
    gl_Position.z = above.z / above.w * gl_Position.w;

    // What stands before the player fades as a whole, so that he is seen.
    vec3 foot = vec3(Uv3.z, 0.0, Uv3.w);
    vec3 aside = vec3(0.7071, 0.0, -0.7071) * Uv3.x * 0.8;
    vec4 low = ToScreen(foot - aside);
    vec4 high = ToScreen(foot + aside + vec3(0.0, Uv3.y, 0.0));
    vec2 from = low.xy / low.w * 0.5 + 0.5;
    vec2 to = high.xy / high.w * 0.5 + 0.5;
    vec2 gap = max(max(from - _CameraTarget.xy, _CameraTarget.xy - to), 0.0) * vec2(ScreenSize.x * ScreenSize.w, 1.0);
    bool isLow = Uv3.y < 120.0;
    float away = length(gap) - _FullyTransparentArea * 0.25;
    seen = clamp(away * (isLow ? _ShrubsCoveringFactor : _TreesCoveringFactor), isLow ? _ShrubsMinTransparency : 0.3, 1.0);
    if (from.y > _CameraTarget.y - 0.06)
        seen = 1.0;
}
