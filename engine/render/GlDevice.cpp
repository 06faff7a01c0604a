/*
 * Draws with OpenGL ES 3 and makes or refreshes the GL objects of textures, meshes and shaders
 * when a drawing needs them. Begin picks the target, clears it and fills the frame block; Draw
 * then sends each wanted pass through Context::DrawPass, which sets program, state, uniforms,
 * bones and mesh. Context remembers what is bound in order to skip repeated calls, so code that
 * changes bindings or state elsewhere has to keep these fields true. The screen is itself a render
 * texture, which Present copies to the window.
 */
#include "engine/render/GlDevice.h"

#include <GLES3/gl3.h>

#include <glm/gtc/matrix_access.hpp>
#include <glm/gtc/type_ptr.hpp>
#include <glm/matrix.hpp>
#include <map>

#include "engine/app/Time.h"
#include "engine/render/GlMesh.h"
#include "engine/render/GlProgram.h"
#include "engine/render/GlTexture.h"
#include "engine/render/GraphicsFacts.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/Shader.h"

namespace engine {

namespace {
constexpr int Samples = 4;  // for each pixel of the screen
constexpr int MostBones = 128;
// A full set of bones takes 128 * 3 * 16 = 6144 bytes, so about 170 of them fit before the ring
// starts over.
constexpr GLsizeiptr BoneBufferSize = 1 << 20;
constexpr int Units = 16;                  // for textures
constexpr int UnitForChanges = Units - 1;  // which materials do not use

// The block "Frame" of Built-in.glsl.
struct FrameValues {
    // Goes to the shader byte for byte, so order and types have to match the block. Matrices and
    // four-part vectors leave no gaps there.
    glm::mat4 View, Projection, ViewProjection;
    Vec4 CameraPosition, ScreenSize, Time;
};

// Comparisons count from 1: 1 becomes GL_NEVER and 8 GL_ALWAYS. Off must not refuse anything, so
// it is GL_ALWAYS too.
GLenum ToGl(PassState::Compare compare) {
    // Both number their comparisons in the same order.
    return compare == PassState::Compare::Off ? GL_ALWAYS : GL_NEVER + static_cast<GLenum>(compare) - 1;
}

// What the values of the material may decide about a pass.
struct StencilUse {
    PassState::Compare Test = PassState::Compare::Off;
    int Number = 0;
    friend bool operator==(const StencilUse&, const StencilUse&) = default;
};

// A pass may name properties that hold its stencil test and number. The material's value wins,
// then the global one, then the constant of the pass; a value that is not a vector counts as none.
StencilUse StencilOf(const PassState& state, const Material& material) {
    const auto number = [&](const std::optional<Property>& name, int otherwise) {
        const MaterialValues::Value* value = name ? material.ValueOf(*name) : nullptr;
        if (name && !value)
            value = GlobalValues().ValueOf(*name);
        const auto* numbers = value ? std::get_if<Vec4>(value) : nullptr;
        return numbers ? static_cast<int>(numbers->x) : otherwise;
    };
    const int test = number(state.StencilTestValue, static_cast<int>(state.StencilTest));
    // The test comes from a free number in a material, so it is brought into the range of Compare
    // before the cast.
    return {static_cast<PassState::Compare>(std::clamp(test, 0, 8)),
            number(state.StencilNumberValue, state.StencilValue)};
}

void Apply(const PassState& state, StencilUse stencil) {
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

    // Whether depth counts at all is decided in Begin: with GL_DEPTH_TEST off, GL neither tests
    // nor writes it, whatever is set here.
    glDepthFunc(ToGl(state.DepthTest));
    glDepthMask(state.WritesDepth);
    const GLboolean writesColor = state.WritesColor;
    glColorMask(writesColor, writesColor, writesColor, writesColor);

    // Indexed by StencilAction, so the order has to follow that enum.
    constexpr GLenum Actions[] = {GL_KEEP, GL_ZERO, GL_REPLACE, GL_INCR};
    // A pass that only writes the stencil needs it enabled as well; its test then is GL_ALWAYS.
    const bool usesStencil = stencil.Test != PassState::Compare::Off || state.Stencil != PassState::StencilAction::Keep;
    (usesStencil ? glEnable : glDisable)(GL_STENCIL_TEST);
    glStencilFunc(ToGl(stencil.Test), stencil.Number, 0xff);
    glStencilOp(GL_KEEP, GL_KEEP, Actions[static_cast<int>(state.Stencil)]);
}
}

struct GlDevice::Context {
    int Width;
    int Height;
    std::function<void()> ShowFrame;
    int ScreenSamples = Samples;
    std::shared_ptr<RenderTexture> Screen = {};
    // Goes along with each object that is made in this GL context. A lost context ends this life
    // and gets a new one.
    SharedLife Life = std::make_shared<GlContextLife>();

    GLuint FrameBuffer = 0;  // holds FrameValues
    GLuint BoneBuffer = 0;   // a ring of bones
    GLsizeiptr BoneOffset = 0;
    GLint BoneAlignment = 256;
    // Compared by address alone, so bones must not change in place between the draws of one pass.
    // Begin forgets it, as the same memory may hold new matrices by then.
    const glm::mat4* BoundBones = nullptr;

    GLuint Target = 0;  // the frame that is drawn into
    GlTexture* TargetTexture = nullptr;

    const PassState* State = nullptr;
    StencilUse Stencil;
    GLuint ProgramInUse = 0;
    GLuint ArraysInUse = 0;
    GLuint TextureInUnit[Units] = {};

    void Start();
    void Forget();
    GlTexture& Prepare(const Texture& texture);
    GlMesh& Prepare(const Mesh& mesh);
    GlProgram& Choose(const DrawCall& call, const Shader& shader, const ShaderPass& pass);
    void SetUniforms(GlProgram& program, const DrawCall& call);
    void SetBones(std::span<const glm::mat4> bones);
    void Resolve(GlTexture& texture) const;
    void Merge(GlTexture& texture) const;
    void DrawPass(const DrawCall& call, const Shader& shader, const ShaderPass& pass);
    static const MaterialValues::Value* Find(const GlUniform& uniform, const DrawCall& call);
};

namespace {
void LearnFacts() {
    // glGetString gives null when it fails, and a std::string must not be made from that.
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
    // Version 3.1 becomes 31.
    facts.ShaderLevel = numberOf(GL_MAJOR_VERSION) * 10 + numberOf(GL_MINOR_VERSION);
    facts.MaxTextureSize = numberOf(GL_MAX_TEXTURE_SIZE);
    facts.HasArrayTextures = true;  // since 3.0
    facts.AskSystem();
}
}

// Runs once for each GL context, so again after a loss. What is set here is not set again by Begin
// or Apply.
void GlDevice::Context::Start() {
    LearnFacts();
    glGenBuffers(1, &FrameBuffer);
    glBindBuffer(GL_UNIFORM_BUFFER, FrameBuffer);
    glBufferData(GL_UNIFORM_BUFFER, sizeof(FrameValues), nullptr, GL_DYNAMIC_DRAW);
    glBindBufferBase(GL_UNIFORM_BUFFER, GlProgram::FrameBlock, FrameBuffer);
    glGenBuffers(1, &BoneBuffer);
    glGetIntegerv(GL_UNIFORM_BUFFER_OFFSET_ALIGNMENT, &BoneAlignment);
    // Pretends that the ring is full, so the first SetBones gives the buffer its memory.
    BoneOffset = BoneBufferSize;

    // Fronts are clockwise here, against GL's default, and culling goes by this.
    glFrontFace(GL_CW);
    glEnable(GL_DEPTH_TEST);
    // Rows of pixels lie close together. GL would otherwise expect each to start at a multiple of
    // 4 bytes, which skews narrow pictures of fewer bytes a pixel.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    // What vertices have whose mesh lacks a list.
    glVertexAttrib3f(GlMesh::Normal, 0, 1, 0);
    glVertexAttrib4f(GlMesh::Color, 1, 1, 1, 1);
    for (GLuint channel = GlMesh::Uv; channel <= GlMesh::Uv3; ++channel)
        glVertexAttrib4f(channel, 0, 0, 0, 0);
}

// A new context hands out its numbers afresh. A remembered number could equal that of a new
// object, and its binding would be skipped. Nothing is deleted, since the old objects went with
// their context.
void GlDevice::Context::Forget() {
    State = nullptr;
    ProgramInUse = 0;
    ArraysInUse = 0;
    BoundBones = nullptr;
    Target = 0;
    std::fill(std::begin(TextureInUnit), std::end(TextureInUnit), 0);
}

// Gives the texture's GL object, made and filled if need be. Render textures get their storage
// once, when the object is new, and never an upload, as their contents come from drawing.
GlTexture& GlDevice::Context::Prepare(const Texture& texture) {
    auto& own = ObjectIn<GlTexture>(texture.OnDevice, Life);
    const bool isNew = own.IsNew();
    if (!isNew && !own.LooksDifferent(texture) && (texture.IsRenderTexture() || !texture.HasChanges()))
        return own;

    if (isNew)  // it may have the number of one that is gone
        std::replace(std::begin(TextureInUnit), std::end(TextureInUnit), own.Id, 0u);
    // Done on the unit that materials leave free, so what TextureInUnit says of the others stays
    // true.
    glActiveTexture(GL_TEXTURE0 + UnitForChanges);
    glBindTexture(GL_TEXTURE_2D, own.Id);
    if (!texture.IsRenderTexture())
        own.Upload(texture);
    else if (isNew)
        own.MakeTarget(static_cast<const RenderTexture&>(texture));
    own.Look(texture);
    return own;
}

GlMesh& GlDevice::Context::Prepare(const Mesh& mesh) {
    auto& own = ObjectIn<GlMesh>(mesh.OnDevice, Life);
    // A mesh without an upload so far is bound in any case: its arrays may have the number of
    // deleted ones, which would look bound already.
    if (ArraysInUse != own.Arrays || !own.Changes) {
        glBindVertexArray(own.Arrays);
        ArraysInUse = own.Arrays;
    }
    // Uploads only when the mesh's count of changes has moved on. The arrays have to be bound by
    // then, since they record the index buffer.
    if (own.Changes != mesh.Changes())
        own.Upload(mesh);
    return own;
}

// Finds the program for this combination of keywords, or makes it at its first use. A keyword
// counts if either the material or the global values have it.
GlProgram& GlDevice::Context::Choose(const DrawCall& call, const Shader& shader, const ShaderPass& pass) {
    std::uint32_t keywords = call.Bones.empty() ? 0 : GlProgram::Skinned;
    const auto has = [](const MaterialValues& values, Property keyword) {
        const auto& all = values.Keywords();
        return std::find(all.begin(), all.end(), keyword) != all.end();
    };
    // Bit i stands for the shader's keyword i: with the first and third of three set, the bits are
    // 1 + 4 = 5. Skinned is added to these for calls with bones.
    for (std::size_t i = 0; i < shader.Keywords.size(); ++i)
        if (has(*call.Material, shader.Keywords[i]) || has(GlobalValues(), shader.Keywords[i]))
            keywords |= 1u << i;

    auto& programs = ObjectIn<GlPrograms>(pass.OnDevice, Life);
    for (GlProgram& program : programs.All)
        if (program.Keywords == keywords)
            return program;
    // Makes DrawPass call glUseProgram again, even if the new program has the number remembered
    // there.
    ProgramInUse = 0;
    return programs.All.emplace_back(GlProgram::Make(shader, pass, keywords));
}

// The call's own values win, then the material's, then the global ones, then the shader's
// fallback. A uniform marked as global skips only the material. The result may be null, and
// SetUniforms then has a default for each type.
const MaterialValues::Value* GlDevice::Context::Find(const GlUniform& uniform, const DrawCall& call) {
    if (call.OwnValues)
        if (const auto* value = call.OwnValues->ValueOf(uniform.Name))
            return value;
    if (!uniform.IsGlobal)
        if (const auto* value = call.Material->ValueOf(uniform.Name))
            return value;
    const auto* value = GlobalValues().ValueOf(uniform.Name);
    return value ? value : uniform.Fallback;
}

// The program has to be in use already, because glUniform calls go to the current one.
void GlDevice::Context::SetUniforms(GlProgram& program, const DrawCall& call) {
    // GL gives -1 as the place of a uniform that the shader does not use.
    if (program.World >= 0)
        glUniformMatrix4fv(program.World, 1, GL_FALSE, glm::value_ptr(call.World));
    for (GlUniform& uniform : program.Uniforms) {
        const MaterialValues::Value* value = Find(uniform, call);
        if (uniform.Type == GL_SAMPLER_2D) {
            const auto* texture = value ? std::get_if<std::shared_ptr<Texture>>(value) : nullptr;
            const Texture& shown = texture && *texture ? **texture : *Texture::White();
            // A finished render texture gives up its samples here; one that may be drawn into
            // again is only copied and keeps them.
            GlTexture& own = Prepare(shown);
            if (shown.IsRenderTexture() && static_cast<const RenderTexture&>(shown).IsFinished)
                Merge(own);
            else
                Resolve(own);
            // Compared only after Prepare, which clears the entries of units that seem to hold a
            // new texture with a reused number.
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
        // A tiling of 1 by 1 without a shift. A plain float that nobody sets becomes 1 by the same
        // default.
        const Vec4 number = vector ? *vector : Vec4(1, 1, 0, 0);
        // GL keeps uniforms with their program, so an unchanged number need not be sent again.
        // Before the first time Last means nothing, which is what WasSet is for.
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
    // The fourth row of a bone is (0, 0, 0, 1) for any mix of moving, turning and scaling, so
    // three rows are enough: 48 bytes instead of 64.
    Vec4 rows[MostBones * 3];
    // Bones beyond MostBones are left out.
    const std::size_t count = std::min<std::size_t>(bones.size(), MostBones);
    for (std::size_t bone = 0; bone < count; ++bone)
        for (int row = 0; row < 3; ++row)
            rows[bone * 3 + static_cast<std::size_t>(row)] = glm::row(bones[bone], row);

    glBindBuffer(GL_UNIFORM_BUFFER, BoneBuffer);
    // Asks for the room of a full set even for a few bones, because the whole block is bound below
    // and must not reach past the buffer's end. New memory for the buffer lets draws already given
    // to GL go on reading the old.
    if (BoneOffset + static_cast<GLsizeiptr>(sizeof rows) > BoneBufferSize) {
        glBufferData(GL_UNIFORM_BUFFER, BoneBufferSize, nullptr, GL_STREAM_DRAW);
        BoneOffset = 0;
    }
    glBufferSubData(GL_UNIFORM_BUFFER, BoneOffset, static_cast<GLsizeiptr>(count * 3 * sizeof(Vec4)), rows);
    glBindBufferRange(GL_UNIFORM_BUFFER, GlProgram::BonesBlock, BoneBuffer, BoneOffset, sizeof rows);
    const GLsizeiptr used = static_cast<GLsizeiptr>(count * 3 * sizeof(Vec4));
    // The next set has to start at a multiple of the alignment: 20 bones take 960 bytes, and with
    // an alignment of 256 the offset moves on by 1024.
    BoneOffset += (used + BoneAlignment - 1) / BoneAlignment * BoneAlignment;
}

void GlDevice::Context::DrawPass(const DrawCall& call, const Shader& shader, const ShaderPass& pass) {
    const auto& triangles = call.Mesh->Parts[static_cast<std::size_t>(call.Part)];
    GlProgram& program = Choose(call, shader, pass);
    if (!program.Id) {
        const Shader& standIn = *Shader::StandIn();
        return &shader == &standIn ? void() : DrawPass(call, standIn, standIn.Passes[0]);
    }
    if (ProgramInUse != program.Id) {
        glUseProgram(program.Id);
        ProgramInUse = program.Id;
    }
    // Worked out for each draw, because materials that share a pass may ask for different
    // stencils. The address of the pass alone would not show that.
    const StencilUse stencil = StencilOf(pass.State, *call.Material);
    if (State != &pass.State || Stencil != stencil) {
        Apply(pass.State, stencil);
        State = &pass.State;
        Stencil = stencil;
    }
    SetUniforms(program, call);
    if (!call.Bones.empty())
        SetBones(call.Bones);
    // Binds the mesh's arrays, and with them the index buffer that glDrawElements reads.
    Prepare(*call.Mesh);
    // From now on the plain copy is out of date, if the target has samples at all. This comes
    // after SetUniforms, which may just have copied this very target for the material to look at.
    TargetTexture->IsResolved = !TargetTexture->SampledFrame;

    // All parts share one index buffer, one after the other. Behind parts of 300 and 60 corners,
    // part 2 starts at 360, which is byte 1440.
    std::size_t first = 0;
    for (int part = 0; part < call.Part; ++part)
        first += call.Mesh->Parts[static_cast<std::size_t>(part)].size();
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(triangles.size()), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(first * sizeof(std::uint32_t)));
}

// What was drawn with several samples a pixel becomes a plain texture, as soon as somebody wants to look at it.
void GlDevice::Context::Resolve(GlTexture& texture) const {
    // Marks the copy as current and leaves if it was so before; targets with one sample a pixel
    // count as resolved.
    if (std::exchange(texture.IsResolved, true))
        return;
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, texture.SampledFrame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, texture.Frame);
    glBlitFramebuffer(0, 0, texture.Width, texture.Height, 0, 0, texture.Width, texture.Height, GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);
    // Materials ask for this in the middle of a pass, and the coming draw has to reach its own
    // target again.
    glBindFramebuffer(GL_FRAMEBUFFER, Target);
}

// The same for the last time in a frame: the samples are given up as soon as possible.
void GlDevice::Context::Merge(GlTexture& texture) const {
    if (texture.IsResolved)
        return;
    const auto giveUp = [&](GLenum part) {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, texture.SampledFrame);
        glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 1, &part);
    };
    // Depth is not copied, so it can go first. Colour has to wait until Resolve has read it.
    // Phones then need not write the samples out to memory.
    giveUp(GL_DEPTH_STENCIL_ATTACHMENT);
    Resolve(texture);
    giveUp(GL_COLOR_ATTACHMENT0);
    glBindFramebuffer(GL_FRAMEBUFFER, Target);
}

GlDevice::GlDevice(int width, int height, std::function<void()> showFrame)
    : _context(new Context{.Width = width, .Height = height, .ShowFrame = std::move(showFrame)}) {
    _context->Start();
    Resize(width, height);
}

GlDevice::~GlDevice() {
    // Textures, meshes and shaders may keep their objects longer than the device lives, and this
    // flag tells that their context is over.
    _context->Life->IsOver = true;
}

// The window and the picture may differ in size: with a drawing size of 960 by 540 in a window of
// 1920 by 1080, Present stretches the picture. A drawing size of 0 takes the window's.
void GlDevice::Resize(int width, int height, int drawingWidth, int drawingHeight) {
    _context->Width = std::max(1, width);
    _context->Height = std::max(1, height);
    _context->Screen =
        std::make_shared<RenderTexture>(drawingWidth > 0 ? drawingWidth : width,
                                        drawingHeight > 0 ? drawingHeight : height, true, _context->ScreenSamples);
}

void GlDevice::SmoothScreen(bool isSmooth) {
    _context->ScreenSamples = isSmooth ? Samples : 1;
    // Width() and Height() give the size of the picture, not of the window, so a reduced drawing
    // size is kept.
    Resize(_context->Width, _context->Height, Width(), Height());
}

// Ends the old life before a new one begins, so objects made before the loss can be told from new
// ones. Textures and meshes need no visit here: Prepare makes their objects again at the next use.
void GlDevice::ContextWasLost() {
    _context->Life->IsOver = true;
    _context->Life = std::make_shared<GlContextLife>();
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
    // Drawing goes to the frame with several samples if there is one; Resolve later copies it to
    // the plain one.
    _context->Target = target.SampledFrame ? target.SampledFrame : target.Frame;
    _context->TargetTexture = &target;
    // Clearing changes the picture even if no draw follows, so the plain copy is out of date
    // already.
    if (pass.ClearsColor)
        target.IsResolved = !target.SampledFrame;
    glBindFramebuffer(GL_FRAMEBUFFER, _context->Target);

    const PixelRect area = pass.Area.value_or(PixelRect{0, 0, target.Width, target.Height});
    glViewport(area.X, area.Y, area.Width, area.Height);
    // glClear heeds the scissor rectangle but not the viewport. Without it, a camera with a part
    // of the screen would clear the whole.
    glScissor(area.X, area.Y, area.Width, area.Height);
    (pass.Area ? glEnable : glDisable)(GL_SCISSOR_TEST);

    (pass.UsesDepth ? glEnable : glDisable)(GL_DEPTH_TEST);
    // The masks below are set without Apply, and the bones may have moved since the last pass, so
    // neither memory can be relied on.
    _context->State = nullptr;
    _context->BoundBones = nullptr;
    if (pass.ClearsColor || pass.ClearsDepth) {
        // glClear obeys these masks, and the last pass may have switched them off.
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
        glDepthMask(GL_TRUE);
        glClearColor(pass.Background.R, pass.Background.G, pass.Background.B, pass.Background.A);
        glClear((pass.ClearsColor ? GL_COLOR_BUFFER_BIT : 0u) |
                (pass.ClearsDepth ? GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT : 0u));
    }

    const Vec2 size(area.Width, area.Height);
    // The last element of the projection is 0 in perspective and 1 for an orthographic view, so
    // shaders can tell them apart by CameraPosition.w. ScreenSize holds the area and its inverse,
    // such as (1280, 720, 1/1280, 1/720).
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
    // Checked before the shader is looked up, as material and mesh are both needed from here on.
    // An empty part is no error and draws nothing.
    if (!call.Mesh || !call.Material || call.Part >= static_cast<int>(call.Mesh->Parts.size()) ||
        call.Mesh->Parts[static_cast<std::size_t>(call.Part)].empty())
        return;
    const Shader& shader = call.Shader ? *call.Shader : call.Material->Shader();
    // A call without a chosen pass runs all of them in the shader's order; otherwise just the one
    // with that number.
    for (std::size_t i = 0; i < shader.Passes.size(); ++i)
        if (call.Pass < 0 || call.Pass == static_cast<int>(i))
            _context->DrawPass(call, shader, shader.Passes[i]);
}

void GlDevice::Read(const Texture* source, Texture& result) {
    const Texture& read = source ? *source : *_context->Screen;
    GlTexture& own = _context->Prepare(read);
    // glReadPixels cannot read a frame with several samples, so the plain copy is brought up to
    // date first.
    _context->Resolve(own);
    // Has to come before the reading, which writes 4 bytes for each pixel: 100 by 50 needs 20000.
    result.Resize(read.Width(), read.Height());
    glBindFramebuffer(GL_READ_FRAMEBUFFER, own.Frame);
    glReadPixels(0, 0, result.Width(), result.Height(), GL_RGBA, GL_UNSIGNED_BYTE, result.Bytes().data());
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _context->Target);
}

void GlDevice::Discard(const Texture& target) {
    // Looks at the object directly, because Prepare would make one just to give up its contents.
    const auto* own = static_cast<const GlTexture*>(target.OnDevice.Object.get());
    if (!own || !own->Frame || own->Frame == _context->Target)
        return;
    constexpr GLenum Color[] = {GL_COLOR_ATTACHMENT0};
    glBindFramebuffer(GL_READ_FRAMEBUFFER, own->Frame);
    glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 1, Color);
}

void GlDevice::Present() {
    GlTexture& screen = _context->Prepare(*_context->Screen);
    // The copy below stretches, which GL allows only from a frame with one sample a pixel.
    _context->Resolve(screen);
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, screen.Frame);
    // Frame 0 is the window. It stays bound here, and the next Begin binds its own target.
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, _context->Width, _context->Height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    _context->ShowFrame();
}
}
