// The night closes in from the edges of the screen.
texture _MainTex white
float _VignettingAlpha 1

pass
blend alpha
#include "Hidden/Picture.pass"
void main() {
    float outwards = smoothstep(0.35, 0.85, length(uv - 0.5) * 1.2);
    Result = vec4(0.03, 0.04, 0.09, outwards * 0.7 * _VignettingAlpha);
}
