#pragma once

#include "interaction/InteractionMenu.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
class Sprite;
}

// One thing that the player can do where he stands.
class ContextActionButton : public SelectableWidget {
public:
    void Show(const InteractionMenuData& entry);
    void Hide();
    const InteractionMenuData& Menu() const { return _menu; }  // hidden, it keeps the last one

    void SetCooltime(double since, double until);  // server time; it can be done again then. 0 for now

    void OnFrame() override;

    REFLECTED_COMPONENT(ContextActionButton)

protected:
    void OnInit() override { ClickSound = UISound::ClickType::ActionButtonDefault; }

private:
    engine::Ref<engine::ui::Label> _text;  // for what has no picture
    engine::Ref<engine::ui::Sprite> _icon;
    engine::Ref<engine::ui::Sprite> _cooltime;  // fills up until then

    InteractionMenuData _menu;
    bool _isShow = false;
    double _since = 0;
    double _until = 0;
};
