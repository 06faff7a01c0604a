// What a lamp or a fire lights up around it. By day nothing of it is seen.
type Transparent
queue cutout 12
texture _MainTex white
color _Color 1.00 0.44 0.12 0.95
global color _WorldLightColor 1 1 1 1

pass
blend add
cull none
depth-write off
vertex
out vec2 uv;
void main() {
    uv = Uv.xy;
    gl_Position = ToScreen(ToWorld(Position));
    gl_Position.z -= 0.00003 * gl_Position.w;
}
fragment
in vec2 uv;
void main() {
    float darkness = clamp(1.15 - dot(_WorldLightColor.rgb, vec3(0.333)), 0.0, 1.0);
    Result = vec4(_Color.rgb * _Color.a * texture(_MainTex, uv).a * darkness, 1.0);
}
