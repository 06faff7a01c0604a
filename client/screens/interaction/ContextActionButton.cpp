/*
 * Shows one action as an icon or, if it has none, as its name, with a cooldown that fills up. Show
 * and Hide fade the button, and OnFrame compares the times from SetCooltime with the predicted
 * server time.
 */
#include "interaction/ContextActionButton.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "net/Connections.h"
#include "ui/UIUtility.h"

using engine::Vec3;
using engine::ui::TweenAlpha;
using engine::ui::TweenScale;

REFLECT_COMPONENT(ContextActionButton, SelectableWidget, FIELDS(_text, _icon, _cooltime), CALLS())

namespace {
constexpr float AppearTime = 0.2f;
}

void ContextActionButton::Show(const InteractionMenuData& entry) {
    // Repeated calls with the same action update the content without playing the entrance again.
    const bool isNew = !_isShow || _menu.Action != entry.Action;
    _isShow = true;
    _menu = entry;
    Object().SetActive(true);
    _icon->Object().SetActive(!entry.Icon.empty());
    _text->Object().SetActive(entry.Icon.empty());
    _icon->SetSpriteName(entry.Icon);
    UIUtility::ResizeToSquare(*_icon);
    _text->SetText(entry.Name);
    if (!isNew)
        return;
    Widget()->SetAlpha(0);
    Place().SetLocalScale(Vec3(0.6f));
    TweenAlpha::Begin(Object(), AppearTime, 1);
    TweenScale::Begin(Object(), AppearTime, Vec3(1)).Method = engine::ui::TweenMethod::EaseOut;
}

void ContextActionButton::Hide() {
    if (!std::exchange(_isShow, false))
        return;
    // Asks _isShow only when the fade is over, so a button shown again meanwhile is not switched
    // off.
    TweenAlpha::Begin(Object(), AppearTime, 0).Finished.Add(*this, [this] { Object().SetActive(_isShow); });
}

void ContextActionButton::SetCooltime(double since, double until) {
    _since = since;
    _until = until;
}

void ContextActionButton::OnFrame() {
    const double now = Connections::Frontend().GetPredictedServerTime();
    // From 100 to 110, a time of 104 fills 0.4. Equal times, such as 0 and 0, mean no wait and a
    // full sprite.
    const bool isWaiting = _until > _since && now < _until;
    _cooltime->SetFillAmount(isWaiting ? static_cast<float>(std::clamp((now - _since) / (_until - _since), 0.0, 1.0))
                                       : 1);
}
