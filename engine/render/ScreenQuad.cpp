/*
 * Draws rectangles over pictures and puts off changes to a whole picture. ChangePicture and
 * CoverPicture only leave materials with the render texture; a plain copy to another target
 * applies them on the way, which saves a pass. Drawing over the picture, or copying it through a
 * material, first has ApplyChange draw them into the picture itself. All drawing ends in Draw,
 * which uses one quad for every call.
 */
#include "engine/render/ScreenQuad.h"

#include <array>
#include <glm/ext/matrix_clip_space.hpp>

#include "engine/render/Device.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/Texture.h"

namespace engine {

namespace {
const RenderTexture* RenderTextureOf(const Texture* picture) {
    return picture && picture->IsRenderTexture() ? static_cast<const RenderTexture*>(picture) : nullptr;
}

void Draw(Texture* target, const Material& material, const MaterialValues* ownValues, int pass, const Rect& place,
          const Rect& uv) {
    // What waits on the target belongs beneath the new drawing, so it is drawn first.
    ApplyChange(target);
    static Mesh mesh = [] {
        Mesh quad;
        quad.Positions.resize(4);
        quad.Uvs.resize(4);
        quad.SetQuads(1);
        return quad;
    }();
    const auto corners = [](const Rect& rect) {
        // Both rectangles go through the same order of corners, so that each place gets its own
        // uv. SetQuads relies on four corners in a row.
        return std::array{rect.Min(), Vec2(rect.X, rect.Top()), rect.Max(), Vec2(rect.Right(), rect.Y)};
    };
    const auto places = corners(place), uvs = corners(uv);
    for (std::size_t i = 0; i < 4; ++i) {
        mesh.Positions[i] = Vec3(places[i], 0);
        mesh.Uvs[i] = uvs[i];
    }
    // The one mesh gets new corners for each draw and has to be told so.
    mesh.Changed();

    Device& device = Device::Current();
    device.Begin(
        {.Target = target, .UsesDepth = false, .Projection = glm::orthoLH_NO(0.0f, 1.0f, 0.0f, 1.0f, -1.0f, 1.0f)});
    device.Draw({.Mesh = &mesh, .Material = &material, .Pass = pass, .OwnValues = ownValues});
}
}

void ChangePicture(const std::shared_ptr<RenderTexture>& picture, std::shared_ptr<const Material> material) {
    // There is room for one waiting change only. An earlier one, with its covers, is drawn now,
    // before the new one takes its place.
    ApplyChange(picture.get());
    picture->Unapplied = std::move(material);
}

void ApplyChange(Texture* picture) {
    if (!RenderTextureOf(picture))
        return;
    auto* changed = static_cast<RenderTexture*>(picture);
    // Both are taken off the picture before anything is drawn, because CopyPicture and DrawQuad
    // come back here for the same picture and would otherwise never end.
    const auto change = std::exchange(changed->Unapplied, nullptr);
    const auto covers = std::exchange(changed->Covers, {});
    // The source pointer is built without an owner: it points to the picture but does not keep it
    // alive or free it.
    if (change)
        CopyPicture({std::shared_ptr<void>(), picture}, picture, change.get());
    for (const auto& cover : covers)
        DrawQuad(picture, *cover);
}

void CoverPicture(const std::shared_ptr<RenderTexture>& picture, std::shared_ptr<const Material> material) {
    picture->Covers.push_back(std::move(material));
}

void DrawQuad(Texture* target, const Material& material, int pass, const Rect& place, const Rect& uv) {
    Draw(target, material, nullptr, pass, place, uv);
}

void CopyPicture(const std::shared_ptr<Texture>& source, Texture* target, const Material* material, int pass) {
    static const Material plain("Hidden/Copy");
    std::shared_ptr<const Material> change;
    std::vector<std::shared_ptr<const Material>> covers;
    // Only a copy without a material and onto another target can carry the change along. The
    // source keeps what waits on it, so each further plain copy applies it again.
    if (const auto* changed = RenderTextureOf(source.get()); changed && !material && target != source.get()) {
        change = changed->Unapplied;
        covers = changed->Covers;
        material = change.get();
    } else {
        ApplyChange(source.get());
    }
    MaterialValues picture;
    // The source is handed over as a value of this one draw, so the material itself stays
    // unchanged.
    picture.Set("_MainTex", source);
    Draw(target, material ? *material : plain, &picture, pass, {0, 0, 1, 1}, {0, 0, 1, 1});
    for (const auto& cover : covers)
        DrawQuad(target, *cover);
}
}
