// A line around a body: the body once more, a little thicker, behind itself. What something else hides shows as a shade
// with a dark rim, which stands out from bright and from dark ground.
queue geometry 40
color _OutlineColor 1 1 1 1
float _Outline 1                       // how thick, in units of the scene
float _Body 4                          // a number that no other body has now: the stencil tells by it whose pixel it is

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

// Where the body itself is in front: its far legs don't shine through.
pass
color-write off
depth-write off
stencil always _Body replace
vertex
void main() { gl_Position = ToScreenNearer(ToWorld(Position), 2.0); }
fragment
void main() { Result = vec4(0.0); }

pass
blend alpha
depth-test greater
depth-write off
stencil not-equal _Body replace
vertex
void main() { gl_Position = ToScreenNearer(ToWorld(Position), 60.0); }  // not behind grass and its own tools
fragment
void main() { Result = vec4(_OutlineColor.rgb, _OutlineColor.a * 0.75); }

pass
blend alpha
cull front
depth-test greater
depth-write off
stencil not-equal _Body keep
vertex
void main() { gl_Position = ToScreenNearer(ToWorld(Position) + DirectionToWorld(Normal) * 4.0, 60.0); }
fragment
void main() { Result = vec4(0.12, 0.11, 0.09, _OutlineColor.a * 0.7); }
