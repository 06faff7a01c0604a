/*
 * Builds an OpenGL program from one pass of a shader and a set of keywords, and finds out which
 * uniforms it needs. The source is put together from defines, common text, generated declarations
 * and the pass itself; then the program comes from the cache or is compiled and linked. After that
 * its blocks and texture units are tied to fixed places, which are stored in the program and need
 * no setting again.
 */
#include "engine/render/GlProgram.h"

#include <cstring>

#include "engine/log/Log.h"
#include "engine/render/ProgramCache.h"
#include "engine/render/Shader.h"
#include "engine/text/Concat.h"

namespace engine {

namespace {
// Returns the shader even if it failed, with the message added to errors. Link can then treat both
// stages alike, and the linking fails.
GLuint Compile(GLenum kind, const std::string& text, std::string& errors) {
    const GLuint shader = glCreateShader(kind);
    const char* source = text.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint isFine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isFine);
    if (!isFine) {
        char message[1024] = "";
        glGetShaderInfoLog(shader, sizeof message, nullptr, message);
        errors += message;
    }
    return shader;
}

std::string Declarations(const Shader& shader) {
    std::string text;
    // A shader's own values and the global ones become plain uniforms alike; FindUniforms tells
    // them apart later. A texture also gets a vec4 for its tiling.
    for (const auto* list : {&shader.Values, &shader.Globals})
        for (const ShaderValue& value : *list) {
            const std::string& name = value.Name.Name();
            if (std::holds_alternative<std::shared_ptr<Texture>>(value.Start))
                text += Concat("uniform sampler2D ", name, ";\nuniform vec4 ", name, "_Tiling;\n");
            else if (std::holds_alternative<glm::mat4>(value.Start))
                text += Concat("uniform mat4 ", name, ";\n");
            else
                text += Concat(value.IsNumber ? "uniform float " : "uniform vec4 ", name, ";\n");
        }
    return text;
}

GLuint Link(const Shader& shader, const ShaderPass& pass, std::uint32_t keywords) {
    // The version has to be the very first line of the source, so all else is added behind it.
    std::string head = "#version 300 es\nprecision highp float;\nprecision highp int;\nprecision highp sampler2D;\n";
    for (std::size_t i = 0; i < shader.Keywords.size(); ++i)
        if (keywords >> i & 1)
            head += Concat("#define ", shader.Keywords[i].Name(), " 1\n");
    if (keywords & GlProgram::Skinned)
        head += "#define SKINNED 1\n";
    head += Shader::CommonText("Built-in.glsl") + Declarations(shader);

    // The line count starts again at the pass's own text, so that errors point into it and not
    // into the text put before it.
    const std::string vertexText = head + Shader::CommonText("Built-in.vertex.glsl") + "#line 1\n" + pass.Vertex;
    const std::string fragmentText = head + Shader::CommonText("Built-in.fragment.glsl") + "#line 1\n" + pass.Fragment;
    const std::string texts = vertexText + fragmentText;
    const GLuint program = glCreateProgram();
    // The text given to the cache holds the defines and both stages, so variants with different
    // defines differ in it. If nothing is loaded, the same program object is compiled below.
    if (ProgramCache::Load(program, texts))
        return program;

    std::string errors;
    const GLuint vertex = Compile(GL_VERTEX_SHADER, vertexText, errors);
    const GLuint fragment = Compile(GL_FRAGMENT_SHADER, fragmentText, errors);
    glAttachShader(program, vertex);
    glAttachShader(program, fragment);
    glLinkProgram(program);
    // Attached shaders are only marked here; they go when the program is deleted.
    glDeleteShader(vertex);
    glDeleteShader(fragment);

    GLint isFine = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isFine);
    if (isFine) {
        ProgramCache::Keep(program, texts);
        return program;
    }
    // The linker's message is needed only when both stages compiled, for instance if their
    // varyings don't match.
    if (errors.empty()) {
        char message[1024] = "";
        glGetProgramInfoLog(program, sizeof message, nullptr, message);
        errors = message;
    }
    glDeleteProgram(program);
    Log::Error(Concat("Shader \"", shader.Name, "\" does not compile: ", errors));
    return 0;
}

void Bind(GLuint program, const char* block, GLuint place) {
    if (const GLuint index = glGetUniformBlockIndex(program, block); index != GL_INVALID_INDEX)
        glUniformBlockBinding(program, index, place);
}
}

GlPrograms::~GlPrograms() {
    if (!Life->IsOver)
        for (const GlProgram& program : All)
            glDeleteProgram(program.Id);
}

GlProgram GlProgram::Make(const Shader& shader, const ShaderPass& pass, std::uint32_t keywords) {
    GlProgram program{.Keywords = keywords, .Id = Link(shader, pass, keywords)};
    if (!program.Id)
        return program;
    // glUniform1i in FindUniforms writes to the program in use, so this has to come first.
    glUseProgram(program.Id);
    Bind(program.Id, "Frame", FrameBlock);
    Bind(program.Id, "Bones", BonesBlock);
    program.FindUniforms(shader);
    return program;
}

void GlProgram::FindUniforms(const Shader& shader) {
    GLint count = 0;
    glGetProgramiv(Id, GL_ACTIVE_UNIFORMS, &count);
    int units = 0;
    for (GLint i = 0; i < count; ++i) {
        char name[256];
        GLint size;
        GLenum type;
        glGetActiveUniform(Id, static_cast<GLuint>(i), sizeof name, nullptr, &size, &type, name);
        const GLint place = glGetUniformLocation(Id, name);
        if (place < 0)
            continue;  // lies in a block
        if (std::strcmp(name, "World") == 0) {
            World = place;
            continue;
        }
        GlUniform uniform{.Place = place, .Name = Property(name), .Type = type, .Fallback = shader.Default(name)};
        // A global's start value takes precedence over the shader's default. Fallback points into
        // the shader's list, so that list must stay in place while the program is used.
        for (const ShaderValue& global : shader.Globals)
            if (global.Name == uniform.Name) {
                uniform.Fallback = &global.Start;
                uniform.IsGlobal = true;
            }
        if (type == GL_SAMPLER_2D) {
            // Samplers get units 0, 1, 2 and so on, in the order in which OpenGL lists them.
            uniform.Unit = units++;
            glUniform1i(place, uniform.Unit);
        }
        Uniforms.push_back(uniform);
    }
}
}
