#include "LitSphere/Lit.head"

pass
cull none
vertex
#include "LitSphere/Lit.vertex.glsl"
fragment
#include "LitSphere/Lit.fragment.glsl"
