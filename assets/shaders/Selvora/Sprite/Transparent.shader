// Plants and rocks, painted beforehand with the light of noon.
type Transparent
queue transparent
texture _MainTex white
color _Color 1 1 1 1
global color _WorldLightColor 1 1 1 1

pass
blend alpha
cull none
depth-write off
stencil _SpriteStencilComp 2 keep
vertex
out vec2 uv;
out vec4 color;
void main() {
    uv = Uv.xy;
    color = VertexColor * _Color;
    color.rgb *= _WorldLightColor.rgb;
    gl_Position = ToScreen(ToWorld(Position));
}
fragment
in vec2 uv;
in vec4 color;
void main() { Result = texture(_MainTex, uv) * color; }
