vec3 Light(vec3 normal, vec3 groundAmbient) {
    float sun = max(dot(normal, -_WorldLightVector.xyz), 0.0);
    vec3 around = mix(groundAmbient, vec3(0.50, 0.56, 0.66), normal.y * 0.5 + 0.5) * 1.04;
    return (around * _SkyAmbient.rgb + vec3(1.0, 0.94, 0.80) * 0.72 * sun) * _WorldLightColor.rgb;
}
