// A worn patch on the ground, which keeps its own colour below; where patches overlap, it is no darker.
type Transparent
queue cutout 5
color _Color 1 1 1 1
global color _WorldLightColor 1 1 1 1

pass
blend alpha
cull none
depth-write off
stencil not-equal 3 replace
vertex
void main() {
    gl_Position = ToScreen(ToWorld(Position));
    gl_Position.z -= 0.00001 * gl_Position.w;
}
fragment
void main() { Result = vec4(_Color.rgb * _WorldLightColor.rgb, _Color.a); }
