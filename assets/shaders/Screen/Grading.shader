// The colours of the hour over the whole picture of the world.
texture _MainTex white
texture _LookupTex white      // what becomes of each tone
texture _RampTex white        // a tint for each brightness (to the right) and hour (upwards)
texture _OverlayTex white     // over the picture, at night
texture _DirtTex white
float _TimeFactor 0.5
float _Contrast 1
float _NightEffect 0
float _DirtFactor 0.5
float _Cloudiness 0
float _Atmosphere 0
keywords ATMOSPHERIC_ON PORTRAIT_ON

pass
#include "Hidden/Picture.pass"
float Toned(float tone, int channel) {
    return texture(_LookupTex, vec2((tone * 255.0 + 0.5) / 256.0, 0.5))[channel];
}
void main() {
    vec4 picture = texture(_MainTex, uv);
    vec3 color = clamp(picture.rgb, 0.0, 1.0);
    color = vec3(Toned(color.r, 0), Toned(color.g, 1), Toned(color.b, 2));
    color = clamp((color - 0.5) * _Contrast + 0.5, 0.0, 1.0);

    float brightness = dot(color, vec3(0.30, 0.59, 0.11));
    color *= textureLod(_RampTex, vec2(0.02 + 0.96 * brightness, _TimeFactor), 0.0).rgb;
#ifdef PORTRAIT_ON
    vec2 across = uv.yx;
#else
    vec2 across = uv;
#endif
    color *= mix(vec3(1.0), texture(_OverlayTex, across).rgb, _NightEffect);
    color *= mix(vec3(1.0), texture(_DirtTex, across).rgb, _DirtFactor);

    // Clouds take the colour out of things and leave a cool grey.
    color = mix(color, vec3(brightness) * vec3(0.88, 0.94, 1.0) * 0.92, _Cloudiness * 0.45);
#ifdef ATMOSPHERIC_ON
    color = mix(color, vec3(0.78, 0.88, 0.93), _Atmosphere * 0.22);
#endif
    Result = vec4(color, picture.a);
}
