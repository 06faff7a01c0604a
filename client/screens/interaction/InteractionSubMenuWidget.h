#pragma once

#include <string_view>

#include "engine/math/Vectors.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
class Sprite;
}

// One of the choices that an entry of the menu unfolds.
class InteractionSubMenuWidget : public SelectableWidget {
public:
    void Set(std::string_view icon, std::string_view text, bool isLeft);  // the text stands on the outer side

    REFLECTED_COMPONENT(InteractionSubMenuWidget)

protected:
    void OnInit() override;

private:
    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Vec3 _baseNamePos{0};  // on the right side
};
