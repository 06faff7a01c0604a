// Rivers: lighter chips drift along with the current, in two phases that fade into each other.
#include "Water/Surface.head"
vector _FlowMapOffset 0 0 0 0

pass
blend alpha
depth-write off
vertex
#include "Water/Surface.glsl"
out vec2 uv;
out vec2 flow;
out float depth;
void main() {
    uv = Uv.xy;
    flow = VertexColor.rg * 2.0 - 1.0;
    depth = VertexColor.b;
    gl_Position = OnGround(ToScreen(ToWorld(Position)));
}
fragment
in vec2 uv;
in vec2 flow;
in float depth;
void main() {
    vec3 still = texture(_MaskTex, uv * 4.0).rgb;
    float first = texture(_MaskTex, uv * 6.0 - flow * _FlowMapOffset.x * 0.5).g;
    float second = texture(_MaskTex, uv * 6.0 - flow * _FlowMapOffset.y * 0.5 + 0.5).g;
    float chips = mix(first, second, _FlowMapOffset.z);

    float shore = depth + (still.r - 0.5) * 0.16 - 0.16;
    float pixel = max(fwidth(shore), 0.0001);
    float water = clamp(shore / pixel + 0.5, 0.0, 1.0);
    vec4 color = mix(_ShallowColor, _DeepColor, clamp(depth, 0.0, 1.0));
    color.rgb *= 1.0 + 0.16 * (floor(chips * 4.0) / 4.0 - 0.4) + 0.12 * clamp((0.04 - shore) / pixel + 0.5, 0.0, 1.0);
    Result = vec4(color.rgb * _WorldLightColor.rgb, color.a * water);
}
