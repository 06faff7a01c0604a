// A line around a body: the body once more, a little thicker, behind itself. What something else hides shows as a shade.
queue geometry 40
color _OutlineColor 1 1 1 1
float _Outline 1                       // how thick, in units of the scene

pass
blend alpha
cull front
depth-write off
vertex
void main() {
    vec3 place = ToWorld(Position) + DirectionToWorld(Normal) * (1.0 + _Outline);
    gl_Position = ToScreen(place);
}
fragment
void main() { Result = _OutlineColor; }

pass
blend alpha
cull back
depth-test greater
depth-write off
stencil not-equal 4 replace
vertex
void main() {
    // Moved towards the camera, so that a body does not hide itself.
    vec3 toCamera = -vec3(View[0][2], View[1][2], View[2][2]);
    vec4 nearer = ToScreen(ToWorld(Position) + toCamera * 110.0);
    gl_Position = ToScreen(ToWorld(Position));
    gl_Position.z = nearer.z / nearer.w * gl_Position.w;
}
fragment
void main() { Result = vec4(_OutlineColor.rgb, _OutlineColor.a * 0.4); }
