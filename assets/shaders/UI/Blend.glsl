// _MainTex on its way to _BlendTex, over _BgColor.
vec4 Blend(vec2 uv) {
    vec4 from = texture(_MainTex, uv), to = texture(_BlendTex, uv);
    // Weighted by alpha: what is clear has no colour of its own.
    float alpha = mix(from.a, to.a, _Ratio);
    vec3 colour = mix(from.rgb * from.a, to.rgb * to.a, _Ratio) / max(alpha, 0.001);
    float whole = alpha + _BgColor.a * (1.0 - alpha);
    return vec4(mix(_BgColor.rgb, colour, alpha / max(whole, 0.001)), whole);
}
