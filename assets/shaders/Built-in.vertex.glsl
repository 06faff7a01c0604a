layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
layout(location = 2) in vec4 VertexColor;
layout(location = 3) in vec4 Uv;
layout(location = 4) in vec4 Uv1;
layout(location = 5) in vec4 Uv2;
layout(location = 6) in vec4 Uv3;
layout(location = 7) in uvec4 BoneIndices;
layout(location = 8) in vec4 BoneWeights;

uniform mat4 World;

#ifdef SKINNED
// Three rows for each bone: phones promise 16 KiB, which is room for 341 of them; we stop at 128.
layout(std140) uniform Bones { vec4 BoneRows[3 * 128]; };

mat4 Bone() {
    vec4 rows[3];
    for (int row = 0; row < 3; ++row)
        rows[row] = BoneRows[int(BoneIndices.x) * 3 + row] * BoneWeights.x + BoneRows[int(BoneIndices.y) * 3 + row] * BoneWeights.y +
                    BoneRows[int(BoneIndices.z) * 3 + row] * BoneWeights.z + BoneRows[int(BoneIndices.w) * 3 + row] * BoneWeights.w;
    return transpose(mat4(rows[0], rows[1], rows[2], vec4(0.0, 0.0, 0.0, 1.0)));
}
vec3 ToWorld(vec3 position) { return (Bone() * vec4(position, 1.0)).xyz; }
vec3 DirectionToWorld(vec3 direction) { return normalize(mat3(Bone()) * direction); }
#else
vec3 ToWorld(vec3 position) { return (World * vec4(position, 1.0)).xyz; }
vec3 DirectionToWorld(vec3 direction) { return normalize(mat3(World) * direction); }
#endif

vec4 ToScreen(vec3 worldPosition) { return ViewProjection * vec4(worldPosition, 1.0); }

// Where a place stands on the screen, but in front of all that is less than so many units nearer to the camera.
vec4 ToScreenNearer(vec3 place, float units) {
    vec4 result = ToScreen(place);
    vec3 toCamera = -vec3(View[0][2], View[1][2], View[2][2]);
    vec4 nearer = ToScreen(place + toCamera * units);
    result.z = nearer.z / nearer.w * result.w;
    return result;
}
