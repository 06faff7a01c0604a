// The tone of a print: pass 0 lets the darkest parts fade a little, pass 1 mixes the colours anew.
texture _MainTex white
matrix _ToneMatrix

pass
#include "Hidden/Picture.pass"
void main() {
    vec4 color = texture(_MainTex, uv);
    Result = vec4(mix(vec3(0.05, 0.04, 0.03), vec3(1.0), color.rgb), color.a);
}

pass
#include "Hidden/Picture.pass"
void main() { Result = _ToneMatrix * texture(_MainTex, uv); }
