type Transparent
queue transparent
#include "LitSphere/Lit.head"

pass
blend alpha
vertex
#include "LitSphere/Lit.vertex.glsl"
fragment
#include "LitSphere/Lit.fragment.glsl"
