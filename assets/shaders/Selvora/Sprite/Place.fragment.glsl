in vec2 uv;
in vec4 color;
in vec2 screen;
in float height;
flat in float covers;
void main() {
    float away = length((screen - _CameraTarget.xy) * vec2(ScreenSize.x * ScreenSize.w, 1.0)) - _FullyTransparentArea;
    // Only what is as high as a tree may vanish.
    bool isLow = height < 90.0;
    float seen = clamp(away * (isLow ? _ShrubsCoveringFactor : _TreesCoveringFactor), isLow ? _ShrubsMinTransparency : 0.18, 1.0);
    Result = texture(_MainTex, uv) * color;
    Result.a *= mix(1.0, seen, covers);
}
