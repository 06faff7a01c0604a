/*
 * Keeps a texture in OpenGL in step with the one in memory, or makes it a target to draw into.
 * Upload copies changed pixels, MakeTarget gives a render texture its storage and framebuffers,
 * and Look sets filter and wrapping. They work on whatever is bound to GL_TEXTURE_2D, so this
 * texture has to be bound before each of them.
 */
#include "engine/render/GlTexture.h"

#include "engine/render/RenderTexture.h"

namespace engine {

GlTexture::~GlTexture() {
    if (Life->IsOver)
        return;
    // OpenGL ignores names that are 0, so parts that were never made need no check.
    glDeleteTextures(1, &Id);
    glDeleteFramebuffers(1, &Frame);
    glDeleteFramebuffers(1, &SampledFrame);
    glDeleteRenderbuffers(1, &SampledColor);
    glDeleteRenderbuffers(1, &Depth);
}

void GlTexture::Upload(const Texture& texture) {
    const bool isAlpha = texture.Format() == TextureFormat::Alpha;
    const bool hasMipmaps = texture.Filter == TextureFilter::SmoothWithMipmaps;
    Texture::Area area = texture.TakeChanges();
    // A new texture has no storage yet, so it takes the whole picture, whatever area has changed.
    if (IsNew()) {
        area = {0, 0, texture.Width(), texture.Height()};
        glTexImage2D(GL_TEXTURE_2D, 0, isAlpha ? GL_R8 : GL_RGBA8, texture.Width(), texture.Height(), 0,
                     isAlpha ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        // The one channel is stored as red but read as white with alpha: a byte of 255 gives (1,
        // 1, 1, 1), and 0 gives (1, 1, 1, 0).
        if (isAlpha) {
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_R, GL_ONE);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_G, GL_ONE);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_B, GL_ONE);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
        }
    }
    if (area.IsEmpty())
        return;
    // Right and Top lie just outside the area. In a texture 100 wide with 4 bytes per pixel, an
    // area from Left 10 and Bottom 5 starts at byte (5 * 100 + 10) * 4 = 2040. The row length lets
    // OpenGL skip the rest of each row; it is set back to 0 because it would apply to later
    // uploads too.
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

void GlTexture::MakeTarget(const RenderTexture& texture) {
    const int width = Width = texture.Width(), height = Height = texture.Height();
    // This storage can't change its size afterwards; another size needs a new texture.
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    glGenFramebuffers(1, &Frame);
    glBindFramebuffer(GL_FRAMEBUFFER, Frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, Id, 0);
    // Textures in OpenGL ES 3.0 can't hold several samples, so drawing goes to a renderbuffer,
    // which has to be resolved into Frame before the texture shows it.
    if (texture.Samples() > 1) {
        glGenFramebuffers(1, &SampledFrame);
        glBindFramebuffer(GL_FRAMEBUFFER, SampledFrame);
        glGenRenderbuffers(1, &SampledColor);
        glBindRenderbuffer(GL_RENDERBUFFER, SampledColor);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, texture.Samples(), GL_RGBA8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, SampledColor);
    }
    // Depth joins the framebuffer bound last: SampledFrame with several samples, else Frame. Its
    // sample count has to match the color's, or the framebuffer is incomplete; 0 means no
    // multisampling.
    if (texture.HasDepth()) {
        glGenRenderbuffers(1, &Depth);
        glBindRenderbuffer(GL_RENDERBUFFER, Depth);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, texture.Samples() > 1 ? texture.Samples() : 0,
                                         GL_DEPTH24_STENCIL8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, Depth);
    }
}

bool GlTexture::LooksDifferent(const Texture& texture) const {
    return Filter != static_cast<int>(texture.Filter) || Wrap != static_cast<int>(texture.Wrap);
}

void GlTexture::Look(const Texture& texture) {
    const bool isSmooth = texture.Filter != TextureFilter::Point;
    // Render textures have a single level, so they fall back to plain smoothing.
    const bool hasMipmaps = texture.Filter == TextureFilter::SmoothWithMipmaps && !texture.IsRenderTexture();
    // Upload makes mipmaps only when it copies pixels. This covers a texture that is switched to
    // mipmaps later, with its pixels unchanged.
    if (hasMipmaps && !IsNew() && LooksDifferent(texture))
        glGenerateMipmap(GL_TEXTURE_2D);
    const GLint wrap = texture.Wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, isSmooth ? GL_LINEAR : GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                    hasMipmaps ? GL_LINEAR_MIPMAP_LINEAR
                    : isSmooth ? GL_LINEAR
                               : GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    Filter = static_cast<int>(texture.Filter);
    Wrap = static_cast<int>(texture.Wrap);
}
}
