#pragma once

#include <string_view>

#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
class Widget;
}

// What the player sees and touches in the title scene.
class AuthMenuUserControl : public engine::Component {
public:
    void UpdateVersionInfo(std::string_view serverVersion);

    // What goes on, or what the player can do. While he travels to another island, only what is important.
    void SetExplainLabel(std::string_view text, bool important = false);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(AuthMenuUserControl)

private:
    void OnScreenResized();

    engine::Ref<engine::ui::Widget> _mainContent;
    engine::Ref<engine::ui::Label> _explainLabel;
    engine::Ref<engine::ui::Label> _versionInfoLabel;
};
