// The shade of a cloud lies over everything, trees and ground alike.
type Transparent
queue transparent 800
texture _MainTex white
color _ShadowColor 0.10 0.13 0.22 0.16
float _AlphaRatio 0                   // 1 for a cloud that has passed
global color _WorldLightColor 1 1 1 1

pass
blend alpha
cull none
depth-write off
depth-test always
vertex
out vec2 uv;
void main() {
    uv = Uv.xy;
    gl_Position = ToScreen(ToWorld(Position));
}
fragment
in vec2 uv;
void main() {
    float light = dot(_WorldLightColor.rgb, vec3(0.333));
    Result = vec4(_ShadowColor.rgb, _ShadowColor.a * texture(_MainTex, uv).a * (1.0 - _AlphaRatio) * light);
}
