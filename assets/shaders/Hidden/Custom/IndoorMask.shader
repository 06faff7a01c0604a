// Marks where the room is in which the player stands: plants are not drawn over it.
queue cutout 20

pass
color-write off
depth-write off
depth-test always
stencil always 2 replace
vertex
void main() { gl_Position = ToScreen(ToWorld(Position)); }
fragment
void main() { Result = vec4(0.0); }
