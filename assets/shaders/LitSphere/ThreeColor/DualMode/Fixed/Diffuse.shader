#include "LitSphere/Lit.head"
#include "LitSphere/ThreeColor.head"

pass
vertex
#define THREE_COLORS
#include "LitSphere/Lit.vertex.glsl"
fragment
#include "LitSphere/Lit.fragment.glsl"
