// Rain that has gathered on the ground. Its edge is chipped, and each puddle mirrors its own part of the sky: the second
// coordinates say which.
type Transparent
queue cutout 6
texture _MainTex white
color _Color 1 1 1 1
color _SkyColor 1 1 1 1
global color _WorldLightColor 1 1 1 1

pass
blend alpha
cull none
depth-write off
vertex
out vec2 uv;
out vec2 sky;
out float alpha;
void main() {
    uv = Uv.xy;
    sky = Uv1.xy;
    alpha = VertexColor.a;
    vec3 place = ToWorld(Position);
    place.y = 0.2;  // the sprite floats a little above the ground
    gl_Position = ToScreen(place);
    gl_Position.z -= 0.00002 * gl_Position.w;
}
fragment
in vec2 uv;
in vec2 sky;
in float alpha;
void main() {
    vec3 chips = texture(_MainTex, uv * 0.5 + sky * 0.5).rgb;
    float inside = 0.42 - length((uv - 0.5) * vec2(1.0, 1.7)) + (chips.r - 0.5) * 0.14;
    float pixel = max(fwidth(inside), 0.0001);
    vec3 clouds = texture(_MainTex, sky * 0.6 + Time.x * 0.004).rgb;
    vec3 water = mix(_Color.rgb, _SkyColor.rgb, floor(clouds.g * 3.0) / 3.0 * 0.6);
    // Wet earth around it.
    float rim = clamp((0.025 - inside) / pixel + 0.5, 0.0, 1.0);
    vec4 color = mix(vec4(water, 0.85), vec4(0.20, 0.17, 0.12, 0.28), rim);
    Result = vec4(color.rgb * _WorldLightColor.rgb, color.a * alpha * clamp(inside / pixel + 0.5, 0.0, 1.0));
}
