#pragma once

#include <functional>
#include <string_view>

#include "engine/math/Vectors.h"
#include "engine/ui/TouchHandler.h"
#include "player/appearance/PortraitBuilder.h"
#include "sound/SoundTypes.h"

namespace engine::ui {
class Sprite;
class TextureWidget;
class Widget;
}
class AnimationWidget;
class UISpriteLabel;

namespace UI::Alarm {

// One card of the alarms.
class AlarmWidget : public engine::Component, public engine::ui::TouchHandler {
public:
    void Set(std::string_view text, std::string_view typeIcon, std::function<void()> viewMoreAction);
    void SetPortrait(const PortraitBuilder::Argument* portrait);  // in place of the icon; null for none
    void Show(float duration);
    void Hide();  // fades out; then its object is inactive
    bool IsShown() const { return _isActive; }
    void MoveTo(const engine::Vec3& position);
    engine::Vec2 GetSize() const;

    void OnFrame() override;
    void OnClick() override;
    void OnDrag(engine::Vec2 delta) override;

    REFLECTED_COMPONENT(AlarmWidget)

private:
    engine::Ref<engine::ui::Sprite> _typeIcon;
    engine::Ref<engine::ui::TextureWidget> _portrait;
    engine::Ref<UISpriteLabel> _textLable;
    engine::Ref<engine::ui::Widget> _expandArrow;  // there is more behind it
    AudioClipType _sound;
    engine::Ref<AnimationWidget> _animWidget;

    std::function<void()> _viewMoreAction;
    float _duration = 0;  // seconds that are left
    bool _isActive = false;
    int _defaultTextWidth = 0;
    int _defaultWidth = 0;
};
}
