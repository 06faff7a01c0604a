// One picture over another, pixel by pixel.
texture _MainTex white

pass
#include "Hidden/Picture.pass"
void main() { Result = texture(_MainTex, uv); }
