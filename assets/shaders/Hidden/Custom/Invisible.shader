// Draws nothing at all.
queue transparent
color _Color 1 1 1 1

pass
color-write off
depth-write off
depth-test never
vertex
void main() { gl_Position = vec4(2.0, 2.0, 2.0, 1.0); }
fragment
void main() { Result = vec4(0.0); }
