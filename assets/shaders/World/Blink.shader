// A light that runs over a figure, in pulses.
type Transparent
queue transparent
texture _MainTex white
color _Color 1 1 1 1
vector _ScrollUV 0 1 0 0
float _ScrollOffset 0
float _Intensity 1

pass
blend add
depth-write off
vertex
out vec2 uv;
void main() {
    vec3 place = ToWorld(Position);
    uv = vec2(place.x + place.z, place.y) / 160.0 - _ScrollUV.xy * _ScrollOffset;
    gl_Position = ToScreen(place);
    gl_Position.z -= 0.0001 * gl_Position.w;
}
fragment
in vec2 uv;
void main() { Result = vec4(_Color.rgb * texture(_MainTex, uv).rgb, _Color.a * _Intensity); }
