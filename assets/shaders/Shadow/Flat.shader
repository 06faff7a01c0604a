// The thing pressed flat onto the ground along the light; each place is darkened once, however much lies over it.
type Shadow
queue cutout 10
color _ShadowColor 0.10 0.13 0.22 0.30
global matrix _projectionMatrix
global vector _planeNormal 0 1 0 0

pass
blend alpha
cull none
depth-write off
stencil not-equal 1 replace
vertex
void main() {
    vec3 place = ToWorld(Position);
    vec4 flat_ = _projectionMatrix * vec4(place, 1.0);
    // What lies below the ground has no shadow on it.
    vec3 fallen = dot(place, _planeNormal.xyz) > 0.0 ? flat_.xyz / flat_.w : place;
    gl_Position = ToScreen(fallen + _planeNormal.xyz * 0.5);
    gl_Position.z -= 0.00002 * gl_Position.w;
}
fragment
void main() { Result = _ShadowColor; }
