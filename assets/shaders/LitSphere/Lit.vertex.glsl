#include "Lamps.glsl"
out vec2 uv;
out vec4 color;
out vec3 normal;
out vec3 place;
out vec3 lamps;
void main() {
    place = ToWorld(Position);
    normal = DirectionToWorld(Normal);
    color = VertexColor * _Color;
#ifdef ROTATION_ON
    lamps = vec3(0.0);  // who walks about turns towards the nearest by himself
#else
    lamps = LampLight(place, normal);
#endif
#ifdef THREE_COLORS
    uv = vec2(0.5);
    if (Uv.x > 0.5)
        color.rgb *= 2.0 * (Uv.x < 1.5 ? _ThreeColor_1 : Uv.x < 2.5 ? _ThreeColor_2 : _ThreeColor_3).rgb;
#else
    uv = Tiled(Uv.xy, _MainTex_Tiling);
#endif
    gl_Position = ToScreen(place);
}
