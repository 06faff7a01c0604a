// Makes the world look like a small model: only a band across the middle is sharp. Pass 0 brightens the colours; then
// the picture is blurred upwards, sideways and upwards again.
texture _MainTex white
float _BlurAmount 2

pass
#include "Hidden/Picture.pass"
void main() {
    vec4 color = texture(_MainTex, uv);
    Result = vec4(pow(color.rgb, vec3(0.95)), color.a);
}

pass
#include "Hidden/Picture.pass"
#include "Screen/TiltShift.glsl"
void main() { Result = Blurred(uv, vec2(0.0, Unsharpness())); }

pass
#include "Hidden/Picture.pass"
#include "Screen/TiltShift.glsl"
void main() { Result = Blurred(uv, vec2(Unsharpness() * ScreenSize.y / ScreenSize.x, 0.0)); }

pass
#include "Hidden/Picture.pass"
#include "Screen/TiltShift.glsl"
void main() { Result = Blurred(uv, vec2(0.0, 0.5 * Unsharpness())); }
