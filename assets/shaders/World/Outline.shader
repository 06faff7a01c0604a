// A line around a body: the body once more, a little thicker, behind itself. What is hidden shows as a shade.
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
