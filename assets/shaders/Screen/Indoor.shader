// Warm light in the middle, dusk towards the edges: the picture while the player is under a roof.
texture _MainTex white
float _IndoorEffect 0

pass
blend multiply
#include "Hidden/Picture.pass"
void main() {
    float edge = smoothstep(0.25, 0.85, length(uv - 0.5) * 1.25);
    vec3 light = mix(vec3(1.0, 0.96, 0.89), vec3(0.62, 0.56, 0.58), edge);
    Result = vec4(mix(vec3(1.0), light, _IndoorEffect), 1.0);
}
