in vec4 clipPlaces01;
in vec4 clipPlaces23;

// How much is left of the alpha.
float Clipped() {
    vec4 inside01 = (1.0 - abs(clipPlaces01)) * vec4(_ClipArgs0.xy, _ClipArgs1.xy);
    vec4 inside23 = (1.0 - abs(clipPlaces23)) * vec4(_ClipArgs2.xy, _ClipArgs3.xy);
    vec4 inside = min(inside01, inside23);
    float mask = texture(_ClipTex, clipPlaces01.xy * 0.5 + 0.5).a;
    return clamp(min(min(inside.x, inside.y), min(inside.z, inside.w)), 0.0, 1.0) * mask;
}

// Atlases hold signs larger than most are shown: smaller copies keep them smooth, and finer ones of these keep rims thin.
const float Sharper = -0.75;
