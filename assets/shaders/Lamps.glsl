// What falls on a place from lamps and fires. By day nothing of it is seen. Without a normal it falls from all around.
vec3 LampLight(vec4 lamp, vec3 place, vec3 normal) {
    if (lamp.w <= 0.0)
        return vec3(0.0);
    vec3 way = lamp.xyz - place;
    float away = length(way);
    float near = max(1.0 - away / lamp.w, 0.0);
    return vec3(1.0, 0.55, 0.22) * near * near * (0.35 + 0.65 * max(dot(normal, way) / max(away, 1.0), 0.0));
}
vec3 LampLight(vec3 place, vec3 normal) {
    float darkness = clamp(1.15 - dot(_WorldLightColor.rgb, vec3(0.333)), 0.0, 1.0);
    if (darkness < 0.2)
        return vec3(0.0);
    return (LampLight(_Lamp1, place, normal) + LampLight(_Lamp2, place, normal) + LampLight(_Lamp3, place, normal)) * darkness * 2.2;
}
