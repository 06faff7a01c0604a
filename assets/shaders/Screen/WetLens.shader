// Rain on the lens: small drops that sit there for a while, and large ones that run down and leave a trail. Each shows
// the picture behind it bent.
texture _MainTex white
float _Speed 0.3                      // how often in a second the large drops run down,
float _Speed2 0.17                    // and the small ones come and go
global float _RainDropsTime 0         // seconds since their last round began
global float _RainDropsTime2 0

pass
#include "Hidden/Picture.pass"
float Chance(vec2 cell) { return fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453); }

// How far a place lies from the middle of a drop (1 at its edge), and how thick the water is there.
vec3 Drop(vec2 away) { return vec3(away, smoothstep(1.0, 0.6, length(away))); }

vec3 Thicker(vec3 a, vec3 b) { return a.z > b.z ? a : b; }

vec3 RunningDrop(vec2 place, float columns, float start) {
    float column = floor(place.x * columns), chance = Chance(vec2(column, columns));
    float head = 1.15 - 1.5 * fract(_RainDropsTime * _Speed + chance * 5.0 + start);
    vec2 away = vec2(fract(place.x * columns) - 0.5 - 0.12 * sin(place.y * 14.0 + chance * 40.0), (place.y - head) * columns);
    float tail = clamp(1.0 - away.y / columns / 0.35, 0.0, 1.0) * step(0.0, away.y);
    vec3 trail = vec3(away.x / 0.07, 0.0, smoothstep(0.07, 0.03, abs(away.x)) * tail * 0.6);
    return Thicker(Drop(away / vec2(0.15, away.y > 0.0 ? 0.26 : 0.17)), trail) * step(0.45, chance);
}

vec3 SittingDrop(vec2 place, float rows) {
    vec2 cell = floor(place * rows);
    float chance = Chance(cell);
    vec2 middle = vec2(Chance(cell + 7.0), Chance(cell + 13.0)) * 0.5 + 0.25;
    float life = fract(_RainDropsTime2 * _Speed2 + chance * 3.0);
    vec3 drop = Drop((fract(place * rows) - middle) / (0.08 + 0.14 * chance));
    return drop * vec3(1.0, 1.0, min(1.0, 4.0 * (1.0 - life))) * step(0.5, Chance(cell + 3.0));
}

void main() {
    vec2 place = vec2(uv.x * ScreenSize.x / ScreenSize.y, uv.y);
    vec3 drop = Thicker(Thicker(RunningDrop(place, 7.0, 0.0), RunningDrop(place + 0.31, 11.0, 0.5)), SittingDrop(place, 16.0));
    vec4 picture = texture(_MainTex, uv - drop.xy * drop.z * 0.035);
    float light = dot(drop.xy, vec2(-0.5, 0.8)) * drop.z;  // from the upper left
    Result = vec4(picture.rgb * (1.0 + 0.25 * light) + 0.05 * drop.z, picture.a);
}
