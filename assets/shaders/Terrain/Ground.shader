// Up to six grounds in one mesh. Each corner says how much of which lies there; a mask of facets chips the borders.
keywords TILE1 TILE2 TILE3 TILE4 TILE5 TILE6
texture _MaskTex white
texture _TileTex1 white
texture _TileTex2 white
texture _TileTex3 white
texture _TileTex4 white
texture _TileTex5 white
texture _TileTex6 white
global color _WorldLightColor 1 1 1 1

pass
vertex
out vec2 uv;
out vec2 maskUv;
out vec4 weights14;
out vec2 weights56;
void main() {
    uv = Uv.xy * vec2(2.0, 1.0);
    maskUv = Position.xz / 800.0;
    weights14 = VertexColor;
    weights56 = Uv1.xy;
    gl_Position = ToScreen(ToWorld(Position));
}
fragment
in vec2 uv;
in vec2 maskUv;
in vec4 weights14;
in vec2 weights56;

float best = -9.0;
float second = -9.0;
vec3 ground = vec3(0.0);
vec3 beside = vec3(0.0);

float IsLava(vec3 color) { return smoothstep(0.45, 0.56, color.r - color.b); }

void Offer(float weight, float chip, vec3 color) {
    // The mask moves a border, but never brings in a ground that is not there.
    float own = weight + (chip - 0.5) * 1.7 * weight * (1.0 - weight);
    if (own > best) {
        second = best;
        beside = ground;
        best = own;
        ground = color;
    } else if (own > second) {
        second = own;
        beside = color;
    }
}

void main() {
    vec4 chips = texture(_MaskTex, maskUv);
    Offer(weights14.x, chips.x, texture(_TileTex1, uv).rgb);
#ifndef TILE1
    Offer(weights14.y, chips.y, texture(_TileTex2, uv).rgb);
#ifndef TILE2
    Offer(weights14.z, chips.z, texture(_TileTex3, uv).rgb);
#ifndef TILE3
    Offer(weights14.w, chips.x * 0.5 + chips.y * 0.5, texture(_TileTex4, uv).rgb);
#ifndef TILE4
    Offer(weights56.x, chips.y * 0.5 + chips.z * 0.5, texture(_TileTex5, uv).rgb);
#ifndef TILE5
    Offer(weights56.y, chips.z * 0.5 + chips.x * 0.5, texture(_TileTex6, uv).rgb);
#endif
#endif
#endif
#endif
#endif
    // Within a pixel of the border both grounds show. A thin lighter lip tells apart what differs: not two meadows.
    float lead = best - second;
    float pixel = max(fwidth(lead), 0.0001);
    float lip = 0.10 * smoothstep(0.12, 0.30, distance(ground, beside));
    float lava = IsLava(ground);
    float near = IsLava(beside) * (1.0 - lava) * clamp(1.0 - lead * 1.3, 0.0, 1.0);
    ground = mix(beside, ground, clamp(0.5 + lead / pixel, 0.0, 1.0));
    ground *= 1.0 + lip * clamp((0.035 - lead) / pixel + 0.5, 0.0, 1.0);
    // Lava is the one ground that shines by itself, its cracks most, and it lights the ground around it.
    vec3 embers = ground * (1.05 + (0.25 + 0.35 * ground.g) * sin(Time.x * 0.9 + chips.x * 12.0) * ground.g + 0.35 * ground.g);
    vec3 lit = ground * _WorldLightColor.rgb + vec3(1.0, 0.42, 0.12) * (0.8 * near * near * (0.9 + 0.1 * sin(Time.x * 1.7)));
    Result = vec4(mix(lit, embers, IsLava(ground)), 1.0);
}
