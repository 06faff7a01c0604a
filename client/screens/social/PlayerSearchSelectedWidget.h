#pragma once

#include <string>

#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
class TextureWidget;
}

namespace UI {

// A player who was picked. A tap takes him back.
class PlayerSearchSelectedWidget : public SelectableWidget {
public:
    std::string EntityId;

    void Set(const std::string& entityId);

    REFLECTED_COMPONENT(PlayerSearchSelectedWidget)

private:
    engine::Ref<engine::ui::TextureWidget> _portraitTexture;
    engine::Ref<engine::ui::Label> _nameLabel;
};
}
