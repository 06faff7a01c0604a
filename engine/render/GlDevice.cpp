#include "engine/render/GlDevice.h"

#include <GLES3/gl3.h>

#include <cstring>
#include <glm/gtc/matrix_access.hpp>
#include <glm/gtc/type_ptr.hpp>
#include <glm/matrix.hpp>
#include <map>

#include "engine/app/Time.h"
#include "engine/log/Log.h"
#include "engine/render/GraphicsFacts.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/ProgramCache.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/Shader.h"
#include "engine/text/Concat.h"

namespace engine {

namespace {
constexpr int Samples = 4;  // for each pixel of the screen
constexpr int MostBones = 128;
constexpr GLsizeiptr BoneBufferSize = 1 << 20;
constexpr GLuint FrameBlock = 0, BonesBlock = 1;

// Everything that belongs to one graphics context holds this; it says whether the context still exists.
struct ContextLife {
    bool IsOver = false;
};
using SharedLife = std::shared_ptr<ContextLife>;

// The block "Frame" of Built-in.glsl.
struct FrameValues {
    glm::mat4 View, Projection, ViewProjection;
    Vec4 CameraPosition, ScreenSize, Time;
};

struct GlTexture : DeviceObject {
    explicit GlTexture(SharedLife life) : Life(std::move(life)) { glGenTextures(1, &Id); }
    ~GlTexture() override {
        if (Life->IsOver)
            return;
        glDeleteTextures(1, &Id);
        glDeleteFramebuffers(1, &Frame);
        glDeleteFramebuffers(1, &SampledFrame);
        glDeleteRenderbuffers(1, &SampledColor);
        glDeleteRenderbuffers(1, &Depth);
    }

    SharedLife Life;
    GLuint Id = 0;
    GLuint Frame = 0;  // of render textures
    GLuint Depth = 0;
    GLuint SampledFrame = 0;  // where a smoothed render texture is drawn before it is resolved
    GLuint SampledColor = 0;
    int Width = 0;
    int Height = 0;
    bool IsResolved = true;
    int Filter = -1;
    int Wrap = -1;
};

struct GlMesh : DeviceObject {
    explicit GlMesh(SharedLife life) : Life(std::move(life)) {
        glGenVertexArrays(1, &Arrays);
        glGenBuffers(1, &Vertices);
        glGenBuffers(1, &Indices);
    }
    ~GlMesh() override {
        if (Life->IsOver)
            return;
        glDeleteVertexArrays(1, &Arrays);
        glDeleteBuffers(1, &Vertices);
        glDeleteBuffers(1, &Indices);
    }

    SharedLife Life;
    GLuint Arrays = 0;
    GLuint Vertices = 0;
    GLuint Indices = 0;
    std::uint32_t Changes = 0;  // of the mesh when it was taken over; 0 for never
};

struct Uniform {
    GLint Place;
    Property Name;
    GLenum Type;
    int Unit = 0;                                     // of textures
    const MaterialValues::Value* Fallback = nullptr;  // the shader's own start value
    bool IsGlobal = false;
    bool WasSet = false;
    Vec4 Last{0};
};

struct Program {
    std::uint32_t Keywords;  // bits in the order of the shader's list; the highest is for skinned meshes
    GLuint Id = 0;           // 0 when it does not compile
    GLint World = -1;
    std::vector<Uniform> Uniforms;
};

struct GlPrograms : DeviceObject {
    explicit GlPrograms(SharedLife life) : Life(std::move(life)) {}
    ~GlPrograms() override {
        if (!Life->IsOver)
            for (const Program& program : All)
                glDeleteProgram(program.Id);
    }

    SharedLife Life;
    std::vector<Program> All;
};

// The device's object in a slot; a fresh one when the context is new.
template <class T>
T& ObjectIn(DeviceSlot& slot, const SharedLife& life) {
    auto* object = static_cast<T*>(slot.Object.get());
    if (!object || object->Life != life) {
        slot.Object = std::make_unique<T>(life);
        object = static_cast<T*>(slot.Object.get());
    }
    return *object;
}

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
    std::string head = "#version 300 es\nprecision highp float;\nprecision highp int;\nprecision highp sampler2D;\n";
    for (std::size_t i = 0; i < shader.Keywords.size(); ++i)
        if (keywords >> i & 1)
            head += Concat("#define ", shader.Keywords[i].Name(), " 1\n");
    if (keywords >> 31)
        head += "#define SKINNED 1\n";
    head += Shader::CommonText("Built-in.glsl") + Declarations(shader);

    const std::string vertexText = head + Shader::CommonText("Built-in.vertex.glsl") + "#line 1\n" + pass.Vertex;
    const std::string fragmentText = head + Shader::CommonText("Built-in.fragment.glsl") + "#line 1\n" + pass.Fragment;
    const std::string texts = vertexText + fragmentText;
    const GLuint program = glCreateProgram();
    if (ProgramCache::Load(program, texts))
        return program;

    std::string errors;
    const GLuint vertex = Compile(GL_VERTEX_SHADER, vertexText, errors);
    const GLuint fragment = Compile(GL_FRAGMENT_SHADER, fragmentText, errors);
    glAttachShader(program, vertex);
    glAttachShader(program, fragment);
    glLinkProgram(program);
    glDeleteShader(vertex);
    glDeleteShader(fragment);

    GLint isFine = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isFine);
    if (isFine) {
        ProgramCache::Keep(program, texts);
        return program;
    }
    if (errors.empty()) {
        char message[1024] = "";
        glGetProgramInfoLog(program, sizeof message, nullptr, message);
        errors = message;
    }
    glDeleteProgram(program);
    Log::Error(Concat("Shader \"", shader.Name, "\" does not compile: ", errors));
    return 0;
}

Program MakeProgram(const Shader& shader, const ShaderPass& pass, std::uint32_t keywords) {
    Program program{.Keywords = keywords, .Id = Link(shader, pass, keywords)};
    if (!program.Id)
        return program;
    glUseProgram(program.Id);
    if (const GLuint block = glGetUniformBlockIndex(program.Id, "Frame"); block != GL_INVALID_INDEX)
        glUniformBlockBinding(program.Id, block, FrameBlock);
    if (const GLuint block = glGetUniformBlockIndex(program.Id, "Bones"); block != GL_INVALID_INDEX)
        glUniformBlockBinding(program.Id, block, BonesBlock);

    GLint count = 0;
    glGetProgramiv(program.Id, GL_ACTIVE_UNIFORMS, &count);
    int units = 0;
    for (GLint i = 0; i < count; ++i) {
        char name[256];
        GLint size;
        GLenum type;
        glGetActiveUniform(program.Id, static_cast<GLuint>(i), sizeof name, nullptr, &size, &type, name);
        const GLint place = glGetUniformLocation(program.Id, name);
        if (place < 0)
            continue;  // lies in a block
        if (std::strcmp(name, "World") == 0) {
            program.World = place;
            continue;
        }
        Uniform uniform{.Place = place, .Name = Property(name), .Type = type, .Fallback = shader.Default(name)};
        for (const ShaderValue& global : shader.Globals)
            if (global.Name == uniform.Name) {
                uniform.Fallback = &global.Start;
                uniform.IsGlobal = true;
            }
        if (type == GL_SAMPLER_2D) {
            uniform.Unit = units++;
            glUniform1i(place, uniform.Unit);
        }
        program.Uniforms.push_back(uniform);
    }
    return program;
}

GLenum ToGl(PassState::Compare compare) {
    // Both number their comparisons in the same order.
    return compare == PassState::Compare::Off ? GL_ALWAYS : GL_NEVER + static_cast<GLenum>(compare) - 1;
}

void Apply(const PassState& state, PassState::Compare stencilTest) {
    using Blend = PassState::Blend;
    (state.Blending == Blend::None ? glDisable : glEnable)(GL_BLEND);
    // The second pair keeps the alpha of render textures right.
    if (state.Blending == Blend::Alpha)
        glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    else if (state.Blending == Blend::Premultiplied)
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    else if (state.Blending == Blend::Add)
        glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
    else if (state.Blending == Blend::Multiply)
        glBlendFuncSeparate(GL_DST_COLOR, GL_ZERO, GL_ZERO, GL_ONE);

    (state.Culling == PassState::Cull::None ? glDisable : glEnable)(GL_CULL_FACE);
    glCullFace(state.Culling == PassState::Cull::Front ? GL_FRONT : GL_BACK);

    glDepthFunc(ToGl(state.DepthTest));
    glDepthMask(state.WritesDepth);
    const GLboolean writesColor = state.WritesColor;
    glColorMask(writesColor, writesColor, writesColor, writesColor);

    constexpr GLenum Actions[] = {GL_KEEP, GL_ZERO, GL_REPLACE, GL_INCR};
    const bool usesStencil = stencilTest != PassState::Compare::Off || state.Stencil != PassState::StencilAction::Keep;
    (usesStencil ? glEnable : glDisable)(GL_STENCIL_TEST);
    glStencilFunc(ToGl(stencilTest), state.StencilValue, 0xff);
    glStencilOp(GL_KEEP, GL_KEEP, Actions[static_cast<int>(state.Stencil)]);
}
}

struct GlDevice::Context {
    int Width;
    int Height;
    std::function<void()> ShowFrame;
    int ScreenSamples = Samples;
    std::shared_ptr<RenderTexture> Screen = {};
    SharedLife Life = std::make_shared<ContextLife>();

    GLuint FrameBuffer = 0;  // holds FrameValues
    GLuint BoneBuffer = 0;   // a ring of bones
    GLsizeiptr BoneOffset = 0;
    GLint BoneAlignment = 256;
    const glm::mat4* BoundBones = nullptr;

    GLuint Target = 0;  // the frame that is drawn into

    const PassState* State = nullptr;
    PassState::Compare StencilTest = PassState::Compare::Off;
    GLuint ProgramInUse = 0;
    GLuint ArraysInUse = 0;
    GLuint TextureInUnit[16] = {};

    void Start();
    void Forget();
    GlTexture& Prepare(const Texture& texture);
    void Upload(GlTexture& own, const Texture& texture);
    void MakeTarget(GlTexture& own, const RenderTexture& texture);
    void BindForChange(GLuint texture);
    GlMesh& Prepare(const Mesh& mesh);
    Program& Choose(const DrawCall& call, const Shader& shader, const ShaderPass& pass);
    void SetUniforms(Program& program, const DrawCall& call);
    void SetBones(std::span<const glm::mat4> bones);
    void Resolve(GlTexture& texture) const;
    void DrawPass(const DrawCall& call, const Shader& shader, const ShaderPass& pass);
    static const MaterialValues::Value* Find(const Uniform& uniform, const DrawCall& call);
};

namespace {
void LearnFacts() {
    const auto textOf = [](GLenum name) {
        const auto* text = reinterpret_cast<const char*>(glGetString(name));
        return std::string(text ? text : "");
    };
    const auto numberOf = [](GLenum name) {
        GLint number = 0;
        glGetIntegerv(name, &number);
        return number;
    };
    GraphicsFacts& facts = GraphicsFacts::Current();
    facts.Name = textOf(GL_RENDERER);
    facts.Vendor = textOf(GL_VENDOR);
    facts.Version = textOf(GL_VERSION);
    facts.ShaderLevel = numberOf(GL_MAJOR_VERSION) * 10 + numberOf(GL_MINOR_VERSION);
    facts.MaxTextureSize = numberOf(GL_MAX_TEXTURE_SIZE);
    facts.HasArrayTextures = true;  // since 3.0
    facts.AskSystem();
}
}

void GlDevice::Context::Start() {
    LearnFacts();
    glGenBuffers(1, &FrameBuffer);
    glBindBuffer(GL_UNIFORM_BUFFER, FrameBuffer);
    glBufferData(GL_UNIFORM_BUFFER, sizeof(FrameValues), nullptr, GL_DYNAMIC_DRAW);
    glBindBufferBase(GL_UNIFORM_BUFFER, FrameBlock, FrameBuffer);
    glGenBuffers(1, &BoneBuffer);
    glGetIntegerv(GL_UNIFORM_BUFFER_OFFSET_ALIGNMENT, &BoneAlignment);
    BoneOffset = BoneBufferSize;

    glFrontFace(GL_CW);
    glEnable(GL_DEPTH_TEST);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    // What vertices have whose mesh lacks a list.
    glVertexAttrib3f(1, 0, 1, 0);
    glVertexAttrib4f(2, 1, 1, 1, 1);
    for (GLuint channel = 3; channel <= 6; ++channel)
        glVertexAttrib4f(channel, 0, 0, 0, 0);
}

void GlDevice::Context::Forget() {
    State = nullptr;
    ProgramInUse = 0;
    ArraysInUse = 0;
    BoundBones = nullptr;
    Target = 0;
    std::fill(std::begin(TextureInUnit), std::end(TextureInUnit), 0);
}

// Changes go through the last unit, which materials do not use.
void GlDevice::Context::BindForChange(GLuint texture) {
    glActiveTexture(GL_TEXTURE0 + 15);
    glBindTexture(GL_TEXTURE_2D, texture);
}

void GlDevice::Context::MakeTarget(GlTexture& own, const RenderTexture& texture) {
    const int width = own.Width = texture.Width(), height = own.Height = texture.Height();
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    glGenFramebuffers(1, &own.Frame);
    glBindFramebuffer(GL_FRAMEBUFFER, own.Frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, own.Id, 0);
    if (texture.Samples() > 1) {
        glGenFramebuffers(1, &own.SampledFrame);
        glBindFramebuffer(GL_FRAMEBUFFER, own.SampledFrame);
        glGenRenderbuffers(1, &own.SampledColor);
        glBindRenderbuffer(GL_RENDERBUFFER, own.SampledColor);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, texture.Samples(), GL_RGBA8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, own.SampledColor);
    }
    if (texture.HasDepth()) {
        glGenRenderbuffers(1, &own.Depth);
        glBindRenderbuffer(GL_RENDERBUFFER, own.Depth);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, texture.Samples() > 1 ? texture.Samples() : 0,
                                         GL_DEPTH24_STENCIL8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, own.Depth);
    }
}

void GlDevice::Context::Upload(GlTexture& own, const Texture& texture) {
    const bool isNew = own.Filter < 0;
    const bool isAlpha = texture.Format() == TextureFormat::Alpha;
    const bool hasMipmaps = texture.Filter == TextureFilter::SmoothWithMipmaps;
    Texture::Area area = texture.TakeChanges();
    if (isNew) {
        area = {0, 0, texture.Width(), texture.Height()};
        glTexImage2D(GL_TEXTURE_2D, 0, isAlpha ? GL_R8 : GL_RGBA8, texture.Width(), texture.Height(), 0,
                     isAlpha ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        if (isAlpha) {
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_R, GL_ONE);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_G, GL_ONE);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_B, GL_ONE);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
        }
    }
    if (area.IsEmpty())
        return;
    const std::size_t first = (static_cast<std::size_t>(area.Bottom) * static_cast<std::size_t>(texture.Width()) +
                               static_cast<std::size_t>(area.Left)) *
                              texture.BytesPerPixel();
    glPixelStorei(GL_UNPACK_ROW_LENGTH, texture.Width());
    glTexSubImage2D(GL_TEXTURE_2D, 0, area.Left, area.Bottom, area.Right - area.Left, area.Top - area.Bottom,
                    isAlpha ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE, texture.Bytes().data() + first);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    if (hasMipmaps)
        glGenerateMipmap(GL_TEXTURE_2D);
    texture.LetGo();
}

GlTexture& GlDevice::Context::Prepare(const Texture& texture) {
    auto& own = ObjectIn<GlTexture>(texture.OnDevice, Life);
    const bool isNew = own.Filter < 0;
    const bool looksDifferent =
        own.Filter != static_cast<int>(texture.Filter) || own.Wrap != static_cast<int>(texture.Wrap);
    if (!isNew && !looksDifferent && (texture.IsRenderTexture() || !texture.HasChanges()))
        return own;

    if (isNew)  // it may have the number of one that is gone
        std::replace(std::begin(TextureInUnit), std::end(TextureInUnit), own.Id, 0u);
    BindForChange(own.Id);
    if (!texture.IsRenderTexture())
        Upload(own, texture);
    else if (isNew)
        MakeTarget(own, static_cast<const RenderTexture&>(texture));

    const bool isSmooth = texture.Filter != TextureFilter::Point;
    const bool hasMipmaps = texture.Filter == TextureFilter::SmoothWithMipmaps && !texture.IsRenderTexture();
    if (hasMipmaps && !isNew && looksDifferent)
        glGenerateMipmap(GL_TEXTURE_2D);
    const GLint wrap = texture.Wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, isSmooth ? GL_LINEAR : GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                    hasMipmaps ? GL_LINEAR_MIPMAP_LINEAR
                    : isSmooth ? GL_LINEAR
                               : GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    own.Filter = static_cast<int>(texture.Filter);
    own.Wrap = static_cast<int>(texture.Wrap);
    return own;
}

// The lists lie one behind the other in one buffer, so each is copied as it is.
GlMesh& GlDevice::Context::Prepare(const Mesh& mesh) {
    auto& own = ObjectIn<GlMesh>(mesh.OnDevice, Life);
    if (ArraysInUse != own.Arrays || !own.Changes) {
        glBindVertexArray(own.Arrays);
        ArraysInUse = own.Arrays;
    }
    if (own.Changes == mesh.Changes())
        return own;
    own.Changes = mesh.Changes();

    struct List {
        GLuint Place;
        GLint Size;
        const void* Data;
        std::size_t Bytes;
    };
    const std::size_t count = mesh.Positions.size();
    const auto list = [&](GLuint place, GLint size, const auto& values) {
        return List{place, size, values.data(), values.size() == count ? count * sizeof(values[0]) : 0};
    };
    const List lists[] = {list(0, 3, mesh.Positions), list(1, 3, mesh.Normals), list(2, 4, mesh.Colors),
                          list(3, 2, mesh.Uvs),       list(4, 4, mesh.Uvs1),    list(5, 4, mesh.Uvs2),
                          list(6, 4, mesh.Uvs3)};
    const bool isSkinned = mesh.Weights.size() == count && count > 0;
    std::size_t bytes = isSkinned ? count * sizeof(BoneWeights) : 0;
    for (const List& each : lists)
        bytes += each.Bytes;

    glBindBuffer(GL_ARRAY_BUFFER, own.Vertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(bytes), nullptr, GL_DYNAMIC_DRAW);
    std::size_t offset = 0;
    for (const List& each : lists) {
        if (!each.Bytes) {
            glDisableVertexAttribArray(each.Place);
            continue;
        }
        glBufferSubData(GL_ARRAY_BUFFER, static_cast<GLintptr>(offset), static_cast<GLsizeiptr>(each.Bytes), each.Data);
        glEnableVertexAttribArray(each.Place);
        glVertexAttribPointer(each.Place, each.Size, GL_FLOAT, GL_FALSE, 0, reinterpret_cast<const void*>(offset));
        offset += each.Bytes;
    }
    if (isSkinned) {
        glBufferSubData(GL_ARRAY_BUFFER, static_cast<GLintptr>(offset),
                        static_cast<GLsizeiptr>(count * sizeof(BoneWeights)), mesh.Weights.data());
        glEnableVertexAttribArray(7);
        glEnableVertexAttribArray(8);
        glVertexAttribIPointer(7, 4, GL_UNSIGNED_BYTE, sizeof(BoneWeights), reinterpret_cast<const void*>(offset));
        glVertexAttribPointer(8, 4, GL_FLOAT, GL_FALSE, sizeof(BoneWeights),
                              reinterpret_cast<const void*>(offset + offsetof(BoneWeights, Weights)));
    } else {
        glDisableVertexAttribArray(7);
        glDisableVertexAttribArray(8);
    }

    std::size_t indices = 0;
    for (const auto& part : mesh.Parts)
        indices += part.size();
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, own.Indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices * sizeof(std::uint32_t)), nullptr,
                 GL_DYNAMIC_DRAW);
    std::size_t place = 0;
    for (const auto& part : mesh.Parts) {
        glBufferSubData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLintptr>(place),
                        static_cast<GLsizeiptr>(part.size() * sizeof(std::uint32_t)), part.data());
        place += part.size() * sizeof(std::uint32_t);
    }
    return own;
}

Program& GlDevice::Context::Choose(const DrawCall& call, const Shader& shader, const ShaderPass& pass) {
    std::uint32_t keywords = call.Bones.empty() ? 0 : 1u << 31;
    const auto has = [](const MaterialValues& values, Property keyword) {
        const auto& all = values.Keywords();
        return std::find(all.begin(), all.end(), keyword) != all.end();
    };
    for (std::size_t i = 0; i < shader.Keywords.size(); ++i)
        if (has(*call.Material, shader.Keywords[i]) || has(GlobalValues(), shader.Keywords[i]))
            keywords |= 1u << i;

    auto& programs = ObjectIn<GlPrograms>(pass.OnDevice, Life);
    for (Program& program : programs.All)
        if (program.Keywords == keywords)
            return program;
    ProgramInUse = 0;
    return programs.All.emplace_back(MakeProgram(shader, pass, keywords));
}

const MaterialValues::Value* GlDevice::Context::Find(const Uniform& uniform, const DrawCall& call) {
    if (call.OwnValues)
        if (const auto* value = call.OwnValues->ValueOf(uniform.Name))
            return value;
    if (!uniform.IsGlobal)
        if (const auto* value = call.Material->ValueOf(uniform.Name))
            return value;
    const auto* value = GlobalValues().ValueOf(uniform.Name);
    return value ? value : uniform.Fallback;
}

void GlDevice::Context::SetUniforms(Program& program, const DrawCall& call) {
    if (program.World >= 0)
        glUniformMatrix4fv(program.World, 1, GL_FALSE, glm::value_ptr(call.World));
    for (Uniform& uniform : program.Uniforms) {
        const MaterialValues::Value* value = Find(uniform, call);
        if (uniform.Type == GL_SAMPLER_2D) {
            const auto* texture = value ? std::get_if<std::shared_ptr<Texture>>(value) : nullptr;
            const Texture& shown = texture && *texture ? **texture : *Texture::White();
            GlTexture& own = Prepare(shown);
            Resolve(own);
            own.IsResolved = own.SampledFrame != Target || !own.SampledFrame;  // a picture copied onto itself changes
            const GLuint id = own.Id;
            if (TextureInUnit[uniform.Unit] != id) {
                glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(uniform.Unit));
                glBindTexture(GL_TEXTURE_2D, id);
                TextureInUnit[uniform.Unit] = id;
            }
            continue;
        }
        if (uniform.Type == GL_FLOAT_MAT4) {
            const auto* matrix = value ? std::get_if<glm::mat4>(value) : nullptr;
            const glm::mat4 none(1);
            glUniformMatrix4fv(uniform.Place, 1, GL_FALSE, glm::value_ptr(matrix ? *matrix : none));
            continue;
        }
        // Of the vectors that are nobody's value only the tiling of textures has a sense of its own.
        const auto* vector = value ? std::get_if<Vec4>(value) : nullptr;
        const Vec4 number = vector ? *vector : Vec4(1, 1, 0, 0);
        if (uniform.WasSet && uniform.Last == number)
            continue;
        uniform.Last = number;
        uniform.WasSet = true;
        if (uniform.Type == GL_FLOAT)
            glUniform1f(uniform.Place, number.x);
        else if (uniform.Type == GL_FLOAT_VEC4)
            glUniform4fv(uniform.Place, 1, glm::value_ptr(number));
    }
}

// A figure's parts and its shadow share their bones, so they often are in place already.
void GlDevice::Context::SetBones(std::span<const glm::mat4> bones) {
    if (BoundBones == bones.data())
        return;
    BoundBones = bones.data();
    Vec4 rows[MostBones * 3];
    const std::size_t count = std::min<std::size_t>(bones.size(), MostBones);
    for (std::size_t bone = 0; bone < count; ++bone)
        for (int row = 0; row < 3; ++row)
            rows[bone * 3 + static_cast<std::size_t>(row)] = glm::row(bones[bone], row);

    glBindBuffer(GL_UNIFORM_BUFFER, BoneBuffer);
    if (BoneOffset + static_cast<GLsizeiptr>(sizeof rows) > BoneBufferSize) {
        glBufferData(GL_UNIFORM_BUFFER, BoneBufferSize, nullptr, GL_STREAM_DRAW);
        BoneOffset = 0;
    }
    glBufferSubData(GL_UNIFORM_BUFFER, BoneOffset, static_cast<GLsizeiptr>(count * 3 * sizeof(Vec4)), rows);
    glBindBufferRange(GL_UNIFORM_BUFFER, BonesBlock, BoneBuffer, BoneOffset, sizeof rows);
    const GLsizeiptr used = static_cast<GLsizeiptr>(count * 3 * sizeof(Vec4));
    BoneOffset += (used + BoneAlignment - 1) / BoneAlignment * BoneAlignment;
}

void GlDevice::Context::DrawPass(const DrawCall& call, const Shader& shader, const ShaderPass& pass) {
    const auto& triangles = call.Mesh->Parts[static_cast<std::size_t>(call.Part)];
    Program& program = Choose(call, shader, pass);
    if (!program.Id) {
        const Shader& standIn = *Shader::StandIn();
        return &shader == &standIn ? void() : DrawPass(call, standIn, standIn.Passes[0]);
    }
    if (ProgramInUse != program.Id) {
        glUseProgram(program.Id);
        ProgramInUse = program.Id;
    }
    PassState::Compare stencilTest = pass.State.StencilTest;
    if (pass.State.StencilTestValue) {
        const auto* own = call.Material->ValueOf(*pass.State.StencilTestValue);
        const auto* value = own ? own : GlobalValues().ValueOf(*pass.State.StencilTestValue);
        if (const auto* number = value ? std::get_if<Vec4>(value) : nullptr)
            stencilTest = static_cast<PassState::Compare>(std::clamp(static_cast<int>(number->x), 0, 8));
    }
    if (State != &pass.State || StencilTest != stencilTest) {
        Apply(pass.State, stencilTest);
        State = &pass.State;
        StencilTest = stencilTest;
    }
    SetUniforms(program, call);
    if (!call.Bones.empty())
        SetBones(call.Bones);
    Prepare(*call.Mesh);

    std::size_t first = 0;
    for (int part = 0; part < call.Part; ++part)
        first += call.Mesh->Parts[static_cast<std::size_t>(part)].size();
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(triangles.size()), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(first * sizeof(std::uint32_t)));
}

// What was drawn with several samples a pixel becomes a plain texture, as soon as somebody wants to look at it.
void GlDevice::Context::Resolve(GlTexture& texture) const {
    if (std::exchange(texture.IsResolved, true))
        return;
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, texture.SampledFrame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, texture.Frame);
    glBlitFramebuffer(0, 0, texture.Width, texture.Height, 0, 0, texture.Width, texture.Height, GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, Target);
}

GlDevice::GlDevice(int width, int height, std::function<void()> showFrame)
    : _context(new Context{.Width = width, .Height = height, .ShowFrame = std::move(showFrame)}) {
    _context->Start();
    Resize(width, height);
}

GlDevice::~GlDevice() {
    _context->Life->IsOver = true;
}

void GlDevice::Resize(int width, int height, int drawingWidth, int drawingHeight) {
    _context->Width = std::max(1, width);
    _context->Height = std::max(1, height);
    _context->Screen = std::make_shared<RenderTexture>(drawingWidth > 0 ? drawingWidth : width,
                                                       drawingHeight > 0 ? drawingHeight : height, true,
                                                       _context->ScreenSamples);
}

void GlDevice::SmoothScreen(bool isSmooth) {
    _context->ScreenSamples = isSmooth ? Samples : 1;
    Resize(_context->Width, _context->Height, Width(), Height());
}

void GlDevice::ContextWasLost() {
    _context->Life->IsOver = true;
    _context->Life = std::make_shared<ContextLife>();
    _context->Forget();
    _context->Start();
}

int GlDevice::Width() const {
    return _context->Screen->Width();
}
int GlDevice::Height() const {
    return _context->Screen->Height();
}
std::shared_ptr<Texture> GlDevice::Screen() {
    return _context->Screen;
}

void GlDevice::Begin(const engine::DrawPass& pass) {
    GlTexture& target = _context->Prepare(pass.Target ? *pass.Target : *_context->Screen);
    _context->Target = target.SampledFrame ? target.SampledFrame : target.Frame;
    target.IsResolved = !target.SampledFrame;
    glBindFramebuffer(GL_FRAMEBUFFER, _context->Target);

    const PixelRect area = pass.Area.value_or(PixelRect{0, 0, target.Width, target.Height});
    glViewport(area.X, area.Y, area.Width, area.Height);
    glScissor(area.X, area.Y, area.Width, area.Height);
    (pass.Area ? glEnable : glDisable)(GL_SCISSOR_TEST);

    (pass.UsesDepth ? glEnable : glDisable)(GL_DEPTH_TEST);
    _context->State = nullptr;
    _context->BoundBones = nullptr;
    if (pass.ClearsColor || pass.ClearsDepth) {
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
        glDepthMask(GL_TRUE);
        glClearColor(pass.Background.R, pass.Background.G, pass.Background.B, pass.Background.A);
        glClear((pass.ClearsColor ? GL_COLOR_BUFFER_BIT : 0u) |
                (pass.ClearsDepth ? GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT : 0u));
    }

    const Vec2 size(area.Width, area.Height);
    const FrameValues values{
        pass.View,
        pass.Projection,
        pass.Projection * pass.View,
        Vec4(Vec3(glm::inverse(pass.View)[3]), pass.Projection[3][3]),
        Vec4(size, 1.0f / size),
        Vec4(Time::Now, Time::Now - std::floor(Time::Now), std::sin(Time::Now), Time::Delta),
    };
    glBindBuffer(GL_UNIFORM_BUFFER, _context->FrameBuffer);
    glBufferData(GL_UNIFORM_BUFFER, sizeof values, &values, GL_DYNAMIC_DRAW);
}

void GlDevice::Draw(const DrawCall& call) {
    if (!call.Mesh || !call.Material || call.Part >= static_cast<int>(call.Mesh->Parts.size()) ||
        call.Mesh->Parts[static_cast<std::size_t>(call.Part)].empty())
        return;
    const Shader& shader = call.Shader ? *call.Shader : call.Material->Shader();
    for (std::size_t i = 0; i < shader.Passes.size(); ++i)
        if (call.Pass < 0 || call.Pass == static_cast<int>(i))
            _context->DrawPass(call, shader, shader.Passes[i]);
}

void GlDevice::Read(const Texture* source, Texture& result) {
    const Texture& read = source ? *source : *_context->Screen;
    GlTexture& own = _context->Prepare(read);
    _context->Resolve(own);
    result.Resize(read.Width(), read.Height());
    glBindFramebuffer(GL_READ_FRAMEBUFFER, own.Frame);
    glReadPixels(0, 0, result.Width(), result.Height(), GL_RGBA, GL_UNSIGNED_BYTE, result.Bytes().data());
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _context->Target);
}

void GlDevice::Discard(const Texture& target) {
    const auto* own = static_cast<const GlTexture*>(target.OnDevice.Object.get());
    if (!own || !own->Frame || own->Frame == _context->Target)
        return;
    constexpr GLenum Color[] = {GL_COLOR_ATTACHMENT0};
    glBindFramebuffer(GL_READ_FRAMEBUFFER, own->Frame);
    glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 1, Color);
}

void GlDevice::Present() {
    GlTexture& screen = _context->Prepare(*_context->Screen);
    _context->Resolve(screen);
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, screen.Frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, _context->Width, _context->Height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    _context->ShowFrame();
}
}
