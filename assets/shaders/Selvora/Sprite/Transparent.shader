// Plants and rocks, painted beforehand with the light of noon.
type Transparent
queue transparent
texture _MainTex white
color _Color 1 1 1 1
#include "Selvora/Sprite/Place.head"

pass
blend alpha
cull none
depth-write off
stencil _SpriteStencilComp 2 keep
vertex
#include "Selvora/Sprite/Place.vertex.glsl"
fragment
#include "Selvora/Sprite/Place.fragment.glsl"
