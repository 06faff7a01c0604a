// The picture around a place, the near parts more than the far ones, along a line of seven points `apart`.
vec4 Blurred(vec2 place, vec2 apart) {
    return 0.324 * texture(_MainTex, place) +
           0.232 * (texture(_MainTex, place + apart) + texture(_MainTex, place - apart)) +
           0.0855 * (texture(_MainTex, place + 2.0 * apart) + texture(_MainTex, place - 2.0 * apart)) +
           0.0205 * (texture(_MainTex, place + 3.0 * apart) + texture(_MainTex, place - 3.0 * apart));
}
