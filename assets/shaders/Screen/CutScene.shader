// The colours of a cut-scene, and a blur that grows with the way from a point.
texture _MainTex white
texture _LookupTex white      // what becomes of each tone
texture _RampTex white        // a tint for each brightness
float _BlurSize 0
vector _BlurCenter 0.5 0.5 0 0
keywords RADIAL_BLUR_ON

pass
#include "Hidden/Picture.pass"
float Toned(float tone, int channel) {
    return texture(_LookupTex, vec2((tone * 255.0 + 0.5) / 256.0, 0.5))[channel];
}
void main() {
    vec4 picture = texture(_MainTex, uv);
#ifdef RADIAL_BLUR_ON
    const int Steps = 10;
    vec2 away = (uv - _BlurCenter.xy) * _BlurSize;
    for (int i = 1; i < Steps; ++i)
        picture += texture(_MainTex, uv - away * (float(i) / float(Steps)));
    picture /= float(Steps);
#endif
    vec3 color = clamp(picture.rgb, 0.0, 1.0);
    color = vec3(Toned(color.r, 0), Toned(color.g, 1), Toned(color.b, 2));
    float brightness = dot(color, vec3(0.30, 0.59, 0.11));
    Result = vec4(color * texture(_RampTex, vec2(0.02 + 0.96 * brightness, 0.5)).rgb, picture.a);
}
