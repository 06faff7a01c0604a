in vec2 uv;
in vec4 color;
flat in float seen;
void main() {
    Result = texture(_MainTex, uv) * color;
    Result.a *= seen;
}
