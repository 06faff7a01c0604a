out vec2 uv;
out vec4 color;
out vec2 screen;
out float height;
flat out float covers;
void main() {
    uv = Uv.xy;
    color = VertexColor * _Color;
    color.rgb *= _WorldLightColor.rgb;
    vec3 place = ToWorld(Position);
    // What the first of the second coordinates marks is never quite still, each at its own pace.
    float phase = Time.x * 1.2 + (Uv3.z + Uv3.w) * 0.004;
    float breeze = (sin(phase) + 0.5 * sin(phase * 2.3 + Uv3.z)) * 0.011 * max(place.y, 0.0) * Uv1.x;
    place += vec3(0.7071, 0.0, -0.7071) * breeze;
    gl_Position = ToScreen(place);

    // Pictures reach a little below the ground. They are drawn as if they lay on it there.
    vec3 toCamera = -vec3(View[0][2], View[1][2], View[2][2]);
    vec4 above = ToScreen(place + toCamera * ((max(-place.y, 0.0) + 1.5) / toCamera.y));
    gl_Position.z = above.z / above.w * gl_Position.w;

    // What stands before the player lets him be seen.
    vec4 foot = ToScreen(vec3(Uv3.z, 0.0, Uv3.w));
    covers = foot.y / foot.w * 0.5 + 0.5 < _CameraTarget.y - 0.06 ? 1.0 : 0.0;
    screen = gl_Position.xy / gl_Position.w * 0.5 + 0.5;
    height = place.y;
}
