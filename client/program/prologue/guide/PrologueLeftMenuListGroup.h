#pragma once

#include "ui/UIBase.h"

namespace engine::ui {
class Tweener;
class Widget;
}
class PrerequisiteLoader;
class SelectableButton;

// The menu of the prologue: leave it out, or change the settings.
class PrologueLeftMenuListGroup : public UIBase {
public:
    void MenuClick();
    PrerequisiteLoader& Downloads() const { return *_downloads; }  // shown beside the button while something comes

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(PrologueLeftMenuListGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;

private:
    void SetShow(bool show);
    void AddMenuList(SelectableButton& menu, std::string_view text, void (PrologueLeftMenuListGroup::*handler)());
    void OnSkip();
    void OnConfig();

    engine::Ref<engine::ui::Tweener> _tweener;  // slides the panel in
    engine::Ref<engine::SceneObject> _menuBtn, _hambergerBG;
    engine::Ref<engine::ui::Widget> _backGround;
    engine::Ref<SelectableButton> _skipButton, _configButton;
    engine::Ref<PrerequisiteLoader> _downloads;
    bool _isShow = false;
    int _labelMaxWidth = 0;
};
