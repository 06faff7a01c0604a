#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/ResourceSingleton.h"
#include "engine/math/Vectors.h"
#include "engine/types/Reflected.h"

namespace engine {
class Material;
class Texture;
}
namespace engine::ui {
class Atlas;
class TextureWidget;
}
namespace Messages {
struct PlayerDisplay;
}

enum class PortraitEmotion { None = -1, Normal = 0, Sad = 1, Smile = 2, Count = 3 };

// Draws the faces of the interface: those of players from a type, a mood and some colours, those of the story's people
// from pictures.
//
//   PortraitBuilder::Set(PortraitBuilder::MakeArgument(display, isMale), *_portrait);
//   PortraitBuilder::Set({.Preset = "Pia"}, *_portrait);
class PortraitBuilder : public ResourceSingleton<PortraitBuilder> {
public:
    static constexpr std::string_view ResourcePath = "portrait_builder";

    using Color = engine::Color;
    static constexpr Color None{0, 0, 0, 0};  // the usual colour

    struct Argument {
        int Type = 0;
        int Background = 0;  // -1 when none was chosen
        bool Male = true;
        PortraitEmotion Emotion{};
        Color Skin = None;
        Color Hair = None;
        Color Eye = None;
        Color Lip = None;
        Color BgColor{1, 1, 1, 1};
        std::shared_ptr<engine::Texture> Mask;  // only what it covers is shown
        engine::Vec2 MaskScale{1};
        engine::Vec2 MaskOffset{0};
        std::string Preset;  // the name of a picture, in place of all that
    };

    static Argument MakeArgument(int type, bool male, PortraitEmotion emotion);
    static Argument MakeArgument(const Messages::PlayerDisplay& display, bool male);
    static Argument MakeRandomArgument(bool isMale, int key);  // the same for the same key, on every device

    // Gives those who have not chosen a background one that goes with their id.
    static void FillEmptyBackground(std::string_view entityId, int& background, Color& color);

    static void Set(const Argument& arg, engine::ui::TextureWidget& tex);
    static std::shared_ptr<engine::Material> CreateMaterial(const Argument& arg);          // null for a preset
    static bool RefreshPortraitMaterial(engine::Material& material, const Argument& arg);  // whether anything changed

    int GetPortraitCount(bool male) const { return static_cast<int>(GroupsOf(male).size()); }
    int GetPortraitBgCount() const { return static_cast<int>(_bgTextures.size()); }
    int GetRandomPortraitType(bool male, int hashKey) const;
    std::shared_ptr<engine::Texture> GetBgTexture(int index) const;  // null past the last one

    REFLECTED

private:
    using Picture = std::shared_ptr<engine::Texture>;
    struct PortraitTextures {
        Picture Mask;
        Picture Ramped;
        float GMaskRatio = 0.5f;
        REFLECTED
    };
    struct PortraitTexturesGroup {
        std::vector<PortraitTextures> Textures;  // by mood
        REFLECTED
    };

    const std::vector<PortraitTexturesGroup>& GroupsOf(bool male) const {
        return male ? _maleTextureGroup : _femaleTextureGroup;
    }
    PortraitTextures GetTexture(int type, bool isMale, PortraitEmotion emotion) const;
    void SetPresetPortrait(engine::ui::TextureWidget& tex, std::string_view preset) const;

    std::vector<PortraitTexturesGroup> _maleTextureGroup;
    std::vector<PortraitTexturesGroup> _femaleTextureGroup;
    std::vector<Picture> _bgTextures;
    std::shared_ptr<engine::Material> _portraitMaterial;
    std::shared_ptr<engine::ui::Atlas> _presetPortraitAtlas;
};
