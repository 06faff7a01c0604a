// Blurs a picture. Pass 0 makes it smaller, down to a quarter of its width and height; pass 1 blurs upwards and pass 2
// sideways, with points "_Parameter.x" pixels apart.
texture _MainTex white
vector _Parameter 1 -1 0 0

pass
#include "Hidden/Picture.pass"
void main() {
    vec2 pixel = 1.0 / vec2(textureSize(_MainTex, 0));
    Result = 0.25 * (texture(_MainTex, uv + pixel) + texture(_MainTex, uv - pixel) +
                     texture(_MainTex, uv + vec2(pixel.x, -pixel.y)) + texture(_MainTex, uv + vec2(-pixel.x, pixel.y)));
}

pass
#include "Hidden/Picture.pass"
#include "Hidden/Blur.glsl"
void main() { Result = Blurred(uv, vec2(0.0, _Parameter.x / float(textureSize(_MainTex, 0).y))); }

pass
#include "Hidden/Picture.pass"
#include "Hidden/Blur.glsl"
void main() { Result = Blurred(uv, vec2(_Parameter.x / float(textureSize(_MainTex, 0).x), 0.0)); }
