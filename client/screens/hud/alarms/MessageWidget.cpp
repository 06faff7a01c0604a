/*
 * Holds one text with its time span, and derives its size, fade and movement from them. Set starts
 * or rewrites the line, UpdateAlpha tells the owner when it is over, and UpdatePosition brings it
 * nearer to the target that the owner's layout has set.
 */
#include "hud/alarms/MessageWidget.h"

#include <algorithm>

#include <glm/geometric.hpp>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "ui/UIManager.h"
#include "ui/UISpriteLabel.h"
#include "ui/UIUtility.h"

namespace UI::Alarm {

REFLECT_COMPONENT(MessageWidget, engine::Component, FIELDS(_widget, _textLabel), CALLS())

void MessageWidget::Set(std::string_view key, std::string_view text, float duration) {
    constexpr int SideMargins = 100;
    constexpr int EndMargins = 60;
    constexpr int LeastWidth = 400;
    Key = key;
    Text = text;
    _textLabel->SetWrapWidth(UIManager::SafeWidth() - SideMargins);
    _textLabel->SetText(text);
    if (!_init)
        Since = engine::Time::Now;
    // Counted from the beginning, even for a rewrite: a line begun at 10 and set again at 12 for 5
    // seconds ends at 15.
    Until = Since + duration;
    Index = -1;
    const engine::Vec2 printed = _textLabel->PrintedSize();
    _widget->SetDimensions(std::max(LeastWidth, static_cast<int>(printed.x) + SideMargins),
                           static_cast<int>(printed.y) + EndMargins);
    UIUtility::UpdateAnchors(&Object());
    _init = true;
}

void MessageWidget::Wait(float seconds) {
    Since += seconds;
    Until += seconds;
}

bool MessageWidget::UpdateAlpha() {
    constexpr float FadeIn = 0.3f;
    constexpr float FadeOut = 0.3f;
    const float now = engine::Time::Now;
    if (Until < now)
        return false;
    // For a span from 10 to 13, alpha is 0.5 at 10.15 and at 12.85; in between the clamp holds it
    // at 1.
    const float alpha = now - Since < FadeIn ? (now - Since) / FadeIn : (Until - now) / FadeOut;
    _widget->SetAlpha(std::clamp(alpha, 0.0f, 1.0f));
    return true;
}

void MessageWidget::UpdatePosition(float speed) {
    const engine::Vec3 position = Place().LocalPosition();
    const engine::Vec3 way = TargetPosition - position;
    const float length = glm::length(way);
    // The last step lands exactly on the target, which also avoids dividing by a length of 0.
    Place().SetLocalPosition(length <= speed ? TargetPosition : position + way * (speed / length));
}
}
