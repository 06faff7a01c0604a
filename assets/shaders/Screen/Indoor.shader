// Warm light in the middle, dusk towards the edges: the picture while the player is under a roof.
texture _MainTex white
float _IndoorEffect 0

pass
#include "Hidden/Picture.pass"
void main() {
    vec4 picture = texture(_MainTex, uv);
    float edge = smoothstep(0.25, 0.85, length(uv - 0.5) * 1.25);
    vec3 lit = picture.rgb * mix(vec3(1.05, 1.0, 0.92), vec3(0.62, 0.56, 0.58), edge);
    Result = vec4(mix(picture.rgb, lit, _IndoorEffect), picture.a);
}
