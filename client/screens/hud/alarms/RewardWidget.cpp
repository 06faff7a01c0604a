#include "hud/alarms/RewardWidget.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "items/ItemIconTex.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/TweenerPlayer.h"

using engine::Vec3;

namespace UI::Alarm {

REFLECT_COMPONENT(RewardWidget, engine::Component,
                  FIELDS(_group, _mainLabel, _subLabel, _icon, _tweener, _textWidget, _padding, _centerYPos), CALLS())

void RewardWidget::Set(const RewardArgs& args) {
    _mainLabel->SetText(args.Main);
    _subLabel->SetText(args.Sub);
    if (_icon) {
        _icon->SetIcon(args.Icon, args.Colors);
        const float scale = args.IconScale == 0 ? 1 : args.IconScale;
        _icon->Place().SetLocalScale({scale, scale, 1});
    }
    Object().SetActive(true);
    UpdateLayout();
    Play();
}

void RewardWidget::UpdateLayout() {
    constexpr float ShareOfScreen = 0.6f;
    engine::Transform& main = _mainLabel->Place();
    engine::Transform& sub = _subLabel->Place();
    if (!_baseTextY)
        _baseTextY = engine::Vec2(main.LocalPosition().y, sub.LocalPosition().y);
    _subLabel->SetWrapWidth(static_cast<int>(ShareOfScreen * static_cast<float>(UIManager::ScreenWidth())));
    const bool hasMain = !_mainLabel->Text().empty();
    const bool hasSub = !_subLabel->Text().empty();
    main.SetLocalPosition({main.LocalPosition().x, hasSub ? _baseTextY->x : _centerYPos, 0});
    sub.SetLocalPosition({sub.LocalPosition().x, hasMain ? _baseTextY->y : _centerYPos, 0});
    if (_textWidget) {
        const float width =
            std::max(hasMain ? _mainLabel->PrintedSize().x : 0, hasSub ? _subLabel->PrintedSize().x : 0);
        _textWidget->SetWidth(static_cast<int>(width) + 2 * _padding);
    }
    UIUtility::UpdateAnchors(&Object());
}

void RewardWidget::Play() {
    if (_tweener)
        _tweener->Play([this] { TimeOut(); });
    else
        TimeOut();
}

void RewardWidget::TimeOut() {
    Object().SetActive(false);
    Disabled(*this);
}

void RewardWidget::Pause(bool pause) {
    if (std::exchange(_isPause, pause) != pause)
        Object().SetActive(!pause);
}
}
