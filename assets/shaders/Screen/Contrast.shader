// Deepens a picture: pass 0 parts light from dark, pass 1 strengthens the colours.
texture _MainTex white

pass
#include "Hidden/Picture.pass"
void main() {
    vec4 color = texture(_MainTex, uv);
    Result = vec4(mix(color.rgb, smoothstep(0.0, 1.0, color.rgb), 0.4), color.a);
}

pass
#include "Hidden/Picture.pass"
void main() {
    vec4 color = texture(_MainTex, uv);
    float light = dot(color.rgb, vec3(0.21, 0.72, 0.07));
    Result = vec4(mix(vec3(light), color.rgb, 1.15), color.a);
}
