/*
 * Turns the looks of a player into a portrait on a widget. The Make methods gather type, colours
 * and background in an Argument, and Set shows it in one of two ways: a preset is a picture from
 * an atlas, anything else a material that blends face, mask and background textures.
 * RefreshPortraitMaterial brings such a material up to date and reports changes, so that Set can
 * leave the widget alone when nothing differs. The textures and the pattern material come from the
 * shared Instance().
 */
#include "player/appearance/PortraitBuilder.h"

#include <algorithm>

#include "core/ColorExtensions.h"
#include "core/KUtility.h"
#include "engine/log/Log.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/types/AssetType.h"
#include "engine/ui/Atlas.h"
#include "engine/ui/TextureWidget.h"
#include "messages/entities/PlayerDisplay.h"
#include "render/materials/ColorTable.h"

using engine::Color;
using engine::Material;
using engine::Property;
using engine::Texture;
using engine::ui::TextureWidget;
using Utils::Extensions::ToColor;

REFLECT(PortraitBuilder::PortraitTextures, Mask, Ramped, GMaskRatio)
REFLECT(PortraitBuilder::PortraitTexturesGroup, Textures)
REFLECT(PortraitBuilder, _maleTextureGroup, _femaleTextureGroup, _bgTextures, _portraitMaterial, _presetPortraitAtlas)

namespace {
// An id always has the same number, whatever the program was built with.
std::uint32_t HashOf(std::string_view text) {
    // This is 32-bit FNV-1a. The multiplication is meant to wrap around, which unsigned numbers do
    // by definition, and the cast to an unsigned byte gives the same result whether char is signed
    // or not.
    std::uint32_t hash = 2166136261u;
    for (const char byte : text)
        hash = (hash ^ static_cast<std::uint8_t>(byte)) * 16777619u;
    return hash;
}
}

PortraitBuilder::Argument PortraitBuilder::MakeArgument(int type, bool male, PortraitEmotion emotion) {
    return {.Type = type, .Male = male, .Emotion = emotion};
}

PortraitBuilder::Argument PortraitBuilder::MakeArgument(const Messages::PlayerDisplay& display, bool male) {
    const auto color = [](const std::optional<std::string>& text) {
        // None marks a colour that is not given; RefreshPortraitMaterial later replaces it with
        // the one of the pattern material.
        return text && !text->empty() ? ToColor(*text) : None;
    };
    Argument arg{.Type = display.Portrait, .Background = display.PortraitBg, .Male = male};
    arg.Skin = color(display.SkinColor);
    arg.Hair = color(display.HairColor);
    arg.Eye = color(display.EyeColor);
    arg.Lip = color(display.LipColor);
    arg.BgColor = color(display.PortraitBgColor);
    arg.Preset = display.PortraitIcon.value_or("");
    FillEmptyBackground(display.EntityId, arg.Background, arg.BgColor);
    return arg;
}

PortraitBuilder::Argument PortraitBuilder::MakeRandomArgument(bool isMale, int key) {
    Argument arg = MakeArgument(Instance().GetRandomPortraitType(isMale, key), isMale, PortraitEmotion::Normal);
    arg.Skin = ColorTableLoader::GetRandom(ColorTableLoader::SkinFile, key);
    arg.Hair = ColorTableLoader::GetRandom(ColorTableLoader::HairFile, key);
    arg.Eye = ColorTableLoader::GetRandom(ColorTableLoader::EyeFile, key);
    arg.Lip =
        ColorTableLoader::GetRandom(isMale ? ColorTableLoader::LipMaleFile : ColorTableLoader::LipFemaleFile, key);
    return arg;
}

int PortraitBuilder::GetRandomPortraitType(bool male, int hashKey) const {
    const int count = GetPortraitCount(male);
    return count > 0 ? KUtility::GetRandomHashRange(0, count, hashKey) : 0;
}

void PortraitBuilder::FillEmptyBackground(std::string_view entityId, int& background, Color& color) {
    // Background and colour are kept only as a pair. If just one is missing, both are chosen anew
    // from the id, so the same entity gets the same background each time as long as their number
    // stays the same.
    if (background != -1 && color != None)
        return;
    const std::uint32_t hash = HashOf(entityId);
    const int count = Instance().GetPortraitBgCount();
    // The remainder is taken while the hash is unsigned, because as an int it could be negative
    // and give a negative index.
    background = count > 0 ? static_cast<int>(hash % static_cast<std::uint32_t>(count)) : 0;
    color = ColorTableLoader::GetRandom(ColorTableLoader::PortraitBg, static_cast<int>(hash));
}

void PortraitBuilder::Set(const Argument& arg, TextureWidget& tex) {
    if (!arg.Preset.empty())
        return Instance().SetPresetPortrait(tex, arg.Preset);
    // A main texture means that the widget shows a preset, and a material without "_MaskTex" is no
    // portrait. Both cases start over with a new material and the full texture area, since a
    // preset may have left the area of its sprite behind.
    const auto current = tex.MainTexture() ? nullptr : tex.Material();
    if (!current || !current->Has("_MaskTex")) {
        tex.SetMainTexture(nullptr);
        tex.SetTextureRect({0, 0, 1, 1});
        tex.SetMaterial(CreateMaterial(arg));
    } else if (auto own = std::make_shared<Material>(*current); RefreshPortraitMaterial(*own, arg)) {
        tex.SetMaterial(own);  // a copied widget shares the other one's
    }
}

std::shared_ptr<Material> PortraitBuilder::CreateMaterial(const Argument& arg) {
    const auto& pattern = Instance()._portraitMaterial;
    // A preset needs no material, and without a pattern there is nothing to copy, so callers have
    // to expect null.
    if (!arg.Preset.empty() || !pattern)
        return nullptr;
    auto material = std::make_shared<Material>(*pattern);
    RefreshPortraitMaterial(*material, arg);
    return material;
}

bool PortraitBuilder::RefreshPortraitMaterial(Material& material, const Argument& arg) {
    const PortraitBuilder& builder = Instance();
    bool hasChanged = false;
    const auto setPicture = [&](Property property, const Picture& picture) {
        if (material.Texture(property) == picture)
            return;
        if (picture)
            material.Set(property, picture);
        else
            material.Remove(property);
        hasChanged = true;
    };
    const auto setColor = [&](Property property, Color color) {
        // Without this, a material that is used again would keep the colour of the person shown
        // before.
        if (color == None && builder._portraitMaterial)
            color = builder._portraitMaterial->Color(property);
        if (material.Color(property) == color)
            return;
        material.Set(property, color);
        hasChanged = true;
    };
    const PortraitTextures face = builder.GetTexture(arg.Type, arg.Male, arg.Emotion);
    setPicture("_MainTex", face.Ramped);
    setPicture("_MaskTex", face.Mask);
    setPicture("_BgTex", builder.GetBgTexture(arg.Background));
    setColor("_SkinColor", arg.Skin);
    setColor("_HairColor", arg.Hair);
    setColor("_EyeColor", arg.Eye);
    setColor("_LipColor", arg.Lip);
    setColor("_BgColor", arg.BgColor);
    setPicture("_FilterTex", arg.Mask);
    material.SetTiling("_FilterTex", arg.MaskScale, arg.MaskOffset);
    if (material.Float("_GMaskRatio") != face.GMaskRatio) {
        material.Set("_GMaskRatio", face.GMaskRatio);
        hasChanged = true;
    }
    return hasChanged;
}

PortraitBuilder::PortraitTextures PortraitBuilder::GetTexture(int type, bool isMale, PortraitEmotion emotion) const {
    if (emotion < PortraitEmotion::Normal || emotion >= PortraitEmotion::Count) {
        engine::Log::Error("A portrait needs a mood");
        return {};
    }
    const auto& groups = GroupsOf(isMale);
    // Has to come before the clamp below, whose upper bound would be -1 for an empty list, and
    // std::clamp must not get an upper bound below the lower one.
    if (groups.empty())
        return {};
    // A type out of range shows the nearest face: with ten portraits, 12 becomes 9 and -1 becomes
    // 0. A mood that the face lacks gives empty textures, which setPicture then removes from the
    // material.
    const auto& textures = groups[static_cast<std::size_t>(std::clamp(type, 0, GetPortraitCount(isMale) - 1))].Textures;
    const auto mood = static_cast<std::size_t>(emotion);
    return mood < textures.size() ? textures[mood] : PortraitTextures{};
}

std::shared_ptr<Texture> PortraitBuilder::GetBgTexture(int index) const {
    // A negative index takes the first background, but one past the end gives null instead of the
    // last.
    const auto at = static_cast<std::size_t>(std::max(index, 0));
    return at < _bgTextures.size() ? _bgTextures[at] : nullptr;
}

void PortraitBuilder::SetPresetPortrait(TextureWidget& tex, std::string_view preset) const {
    // An unknown preset empties the widget. The material is removed in either case, as a preset is
    // drawn from the main texture, by which Set recognises it later.
    const auto* sprite = _presetPortraitAtlas ? _presetPortraitAtlas->Sprite(preset) : nullptr;
    tex.SetMaterial(nullptr);
    tex.SetMainTexture(sprite ? _presetPortraitAtlas->Picture : nullptr);
    tex.SetTextureRect(sprite ? _presetPortraitAtlas->PictureArea(*sprite) : engine::Rect{0, 0, 1, 1});
}
