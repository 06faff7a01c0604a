#pragma once

#include <optional>
#include <string_view>

#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "engine/ui/Widget.h"
#include "uikit/RectLayout.h"

namespace engine::ui {
class Label;
class Sprite;
}
class Selectable;
class UIBase;

// The title bar of a screen: back, title, what the screen puts after it, and close.
class UITitleWidget : public engine::ui::Widget {
public:
    void SetTitle(std::string_view text);  // translated already
    // Something that stands right behind the title, however long that is.
    void SetTitleNext(engine::SceneObject& container, engine::Vec2 offset);

    // A screen that listens decides itself what happens. Else closing leaves all screens, and going back this one.
    engine::Signal<> OnClose, OnBack;

    void UpdateLayout();

    void OnFirstFrame() override;
    void OnEnable() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(UITitleWidget)

private:
    void CloseClicked();
    void BackClicked();
    void PlaceTitleNext();

    engine::Ref<Selectable> _closeButton;
    engine::Ref<Selectable> _backButton;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Widget> _taken;       // by the title and what stands behind it
    engine::Ref<engine::ui::Sprite> _background;  // reaches from edge to edge of the display
    RectLayout _layout;

    engine::Ref<engine::SceneObject> _titleNextContainer;
    engine::Vec3 _titleNextOffset{0};
    engine::Ref<UIBase> _parent;
    std::optional<bool> _isCloneArea;  // the screen is shown smaller than the display
};
