#include "Light.glsl"
in vec2 uv;
in vec4 color;
in vec3 normal;
in vec3 place;
in vec3 lamps;
void main() {
    vec4 surface = texture(_MainTex, uv) * color;
    vec4 pattern = texture(_PatternTex, uv);
    surface.rgb = mix(surface.rgb, pattern.rgb, pattern.a) * _SubColor.rgb * 2.0;
#ifdef TRANSITION_ON
    vec4 next = texture(_TransTex, uv);
    surface.rgb = mix(surface.rgb, next.rgb, next.a * _Transition);
#endif
#ifdef HALF_BUILT_ON
    // Some parts of a wall have come further than others, and its inside lies in the dark. What lies flat is there as a
    // whole or not at all, so that no piece of it floats.
    vec2 part = floor(place.xz / 45.0);
    float ahead = abs(normalize(normal).y) > 0.9 ? 0.0 : fract(sin(dot(part, vec2(12.9898, 78.233))) * 437.585);
    if (place.y > _BuiltHeight * (0.85 + 0.3 * ahead))
        discard;
    if (!gl_FrontFacing)
        surface.rgb *= 0.5;
#endif
#ifdef _DAMAGED_ON
    // Wear climbs up from the ground: everything fades to the grey of old wood and straw. Each board and each bundle
    // keeps its own tone, and the weather shows as faint streaks from above.
    float reach = clamp(_DamageRatio - 0.35 * place.y / max(_MaxHeight, 1.0), 0.0, 0.8);
    vec2 wall = vec2((place.x + place.z) * 0.012, (place.y + place.x - place.z) * 0.0015) * _DamageTexScale;
    float streak = texture(_DamageTex, wall).r - 0.5;
    vec3 old = vec3(dot(surface.rgb, vec3(0.35, 0.45, 0.2))) * vec3(1.03, 0.98, 0.90) * 0.92;
    surface.rgb = mix(surface.rgb, old, reach * 0.85) * (1.0 + 0.14 * reach * streak);
#endif
#ifdef _ANIMALAGING_ON
    surface.rgb = mix(surface.rgb, vec3(dot(surface.rgb, vec3(0.3, 0.5, 0.2))) * vec3(1.05, 1.0, 0.95), _DamageRatio * 0.7);
#endif
#if defined(DIRTY_ON) || defined(VERY_DIRTY_ON)
    vec3 dirt = mix(surface.rgb, vec3(0.36, 0.29, 0.22), 0.35);
#ifdef VERY_DIRTY_ON
    dirt = mix(surface.rgb, vec3(0.30, 0.24, 0.18), 0.6);
#endif
    surface.rgb = dirt;
#endif
    vec3 n = normalize(normal);
#ifdef WETNESS_ON
    surface.rgb *= 1.0 - 0.28 * _Wetness;
#endif
    vec3 light = Light(n, _GroundAmbient.rgb);
    light += _GroundAmbient.rgb * (1.0 - _GroundAmbient.a) * (0.6 - 0.4 * n.y);
#ifdef ROTATION_ON
    // A lamp or a fire nearby: the darker it is, the more it counts.
    vec3 fromLamp = normalize(vec3(-sin(_RotAngle), -0.35, -cos(_RotAngle)));
    light += vec3(1.0, 0.66, 0.36) * max(dot(n, -fromLamp), 0.0) * clamp(1.1 - dot(_WorldLightColor.rgb, vec3(0.333)), 0.0, 1.0);
#endif
#ifdef INSIDE_ON
    // Lamps at the ceiling, and less of the sky.
    light = mix(light, vec3(1.0, 0.92, 0.78) * (0.8 + 0.2 * n.y), 0.35);
#endif
    surface.rgb *= light + lamps;
#ifdef WETNESS_ON
    vec3 gleam = normalize(-_WorldLightVector.xyz + vec3(0.0, 0.6, 0.0));
    surface.rgb += step(0.93, dot(n, gleam)) * 0.10 * _Wetness * _WorldLightColor.rgb;
#endif
#ifdef _RIMLIGHT_ON
    vec3 toCamera = -vec3(View[0][2], View[1][2], View[2][2]);
    surface.rgb += _RimLightColor.rgb * pow(1.0 - abs(dot(n, toCamera)), 2.0);
#endif
    Result = surface;
}
