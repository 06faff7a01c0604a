#include "LitSphere/Lit.head"

pass
vertex
#include "LitSphere/Lit.vertex.glsl"
fragment
#include "LitSphere/Lit.fragment.glsl"
