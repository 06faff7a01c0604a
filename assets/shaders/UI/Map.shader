// The map of an island: a pixel for each tile, under the cover of what the player has not explored.

type Transparent
queue transparent
texture _MainTex white
texture _FogTex white           // its alpha covers
vector _RevealRange 0 0 0 0     // what lies around the player, from corner to corner, is never covered
color _Color 1 1 1 1
color _FogColor 0.135 0.125 0.095 1
#include "UI/Clip.head"

pass
blend alpha
cull none
depth-write off
vertex
#include "UI/Clip.vertex.glsl"
out vec2 uv;
out vec4 color;
void main() {
    uv = Uv.xy;
    color = VertexColor * _Color;
    SetClipping(Position.xy);
    gl_Position = ToScreen(ToWorld(Position));
}
fragment
#include "UI/Clip.fragment.glsl"
in vec2 uv;
in vec4 color;
void main() {
    vec2 fromPlayer = (uv - _RevealRange.xy) / max(_RevealRange.zw - _RevealRange.xy, vec2(0.000001)) * 2.0 - 1.0;
    float seen = 1.0 - smoothstep(0.6, 1.0, length(fromPlayer));
    vec2 toEdge = 0.5 - abs(uv - 0.5);
    float inside = min(toEdge.x, toEdge.y);
    // All sides end alike, explored or not.
    float covered = mix(1.0, texture(_FogTex, uv).a, smoothstep(0.0, 0.03, inside));
    float cover = mix(1.0, covered * (1.0 - seen), step(0.0, inside));
    Result = vec4(mix(texture(_MainTex, uv).rgb, _FogColor.rgb, cover), 1.0) * color;
    Result.a *= Clipped();
}
