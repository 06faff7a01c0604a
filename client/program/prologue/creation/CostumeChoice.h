/*
 * Declares a node that can stand for a colour, a text, a picture or a portrait. The four public
 * methods all go through the private Show, so a node can be reused for another kind of choice.
 */
#pragma once

#include <memory>
#include <string_view>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "player/appearance/PortraitBuilder.h"

namespace engine::ui {
class Label;
class Sprite;
}

// One of the things to choose from when a character is made.
class CostumeChoice : public engine::Component {
public:
    void ShowColor(const engine::Color& color) { Show(color, false, {}); }
    void ShowText(std::string_view text) { Show(Plain, false, text); }
    void ShowPicture(std::shared_ptr<engine::Texture> picture);
    void ShowFace(const PortraitBuilder::Argument& face);

    REFLECTED_COMPONENT(CostumeChoice)

private:
    // Plate for choices in which the colour itself is not the matter.
    static constexpr engine::Color Plain{0.24f, 0.216f, 0.16f};
    void Show(const engine::Color& plate, bool hasPicture, std::string_view text);

    engine::Ref<engine::ui::Sprite> _plate;
    engine::Ref<engine::ui::TextureWidget> _picture;
    engine::Ref<engine::ui::Label> _text;
};
