// Roads lie on the ground, under everything else. The second texture coordinates say where their outline is.
type Transparent
queue geometry 40
texture _MainTex white
texture _MaskTex white
global color _WorldLightColor 1 1 1 1

pass
blend alpha
cull none
depth-write off
vertex
out vec2 uv;
out vec2 maskUv;
void main() {
    uv = Uv.xy;
    maskUv = Uv1.xy;
    gl_Position = ToScreen(ToWorld(Position));
    gl_Position.z -= 0.00001 * gl_Position.w;
}
fragment
in vec2 uv;
in vec2 maskUv;
void main() {
    Result = texture(_MainTex, uv);
    Result = vec4(Result.rgb * _WorldLightColor.rgb, texture(_MaskTex, maskUv).a);
}
