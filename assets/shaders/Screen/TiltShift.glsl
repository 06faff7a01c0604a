#include "Hidden/Blur.glsl"

// How far the blur's points lie apart, as a part of the picture's height.
float Unsharpness() { return _BlurAmount / 720.0 * smoothstep(0.18, 0.5, abs(uv.y - 0.5)); }
