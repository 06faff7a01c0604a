// Things as flat white shapes.
pass Opaque
cull none
vertex
void main() { gl_Position = ToScreen(ToWorld(Position)); }
fragment
void main() { Result = vec4(1.0); }
