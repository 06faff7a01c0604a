// Sprites are flat and look along the light, so their own shadow would be a line. They are turned to face it first; Uv3
// says where the sprite stands.
vec3 ShadowPlace(vec3 place) {
    vec4 top = _projectionMatrix * vec4(0.0, 1.0, 0.0, 1.0);
    vec2 aside = place.xz - Uv3.zw;
    vec2 ground = Uv3.zw + vec2(0.7071) * dot(aside, vec2(0.7071, -0.7071)) + top.xz / top.w * place.y;
    return vec3(ground.x, 0.5, ground.y);
}
