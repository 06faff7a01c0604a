// One picture that fades into another, over a background.
type Transparent
queue transparent
texture _MainTex clear
texture _BlendTex clear
float _Ratio 0
color _BgColor 0 0 0 0
color _Color 1 1 1 1

pass
blend alpha
cull none
depth-write off
vertex
out vec2 uv;
void main() {
    uv = Uv.xy;
    gl_Position = ToScreen(ToWorld(Position));
    gl_Position.z -= 0.00002 * gl_Position.w;
}
fragment
in vec2 uv;
void main() {
    vec4 from = texture(_MainTex, uv), to = texture(_BlendTex, uv);
    // Weighted by alpha: what is clear has no colour of its own.
    float alpha = mix(from.a, to.a, _Ratio);
    vec3 colour = mix(from.rgb * from.a, to.rgb * to.a, _Ratio) / max(alpha, 0.001);
    float whole = alpha + _BgColor.a * (1.0 - alpha);
    Result = vec4(mix(_BgColor.rgb, colour, alpha / max(whole, 0.001)), whole) * _Color;
}
