/*
 * Shows a faction's bonus points for a mission with the number of bonuses left, or a countdown
 * when they are used up. Set chooses the texts and then calls UpdateLayout, which fits the
 * widget's width to them. A click opens a tooltip about the daily recharge.
 */
#include "factions/MissionBonusInfoWidget.h"

#include <algorithm>
#include <cmath>

#include "core/Times.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "messages/progression/Mission.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/SyncString.h"
#include "uikit/popups/WidgetTooltipControl.h"

using engine::Concat;
using L10N::T;

namespace UI::Faction {

REFLECT_COMPONENT(MissionBonusInfoWidget, engine::ui::Widget, FIELDS(_iconSprite, _bgSprite, _infoLabel, _countLabel),
                  CALLS())

void MissionBonusInfoWidget::Set(const std::optional<Messages::MissionBonusReward>& bonusReward,
                                 Shared::Faction::FactionType type) {
    // Points are found only if there is a bonus, it has friendship points and these include this
    // faction. Failing any of them the widget hides itself.
    const auto* points = bonusReward && bonusReward->Rewards.FriendshipPoint
                             ? bonusReward->Rewards.FriendshipPoint->Find(type)
                             : nullptr;
    Object().SetActive(points != nullptr);
    if (!points)
        return;
    const bool hasSome = bonusReward->LeftCount >= 1;
    _countLabel->Object().SetActive(hasSome);
    if (hasSome) {
        SyncString(Concat("<em>", *points, "</em>")).ShowIn(*_infoLabel);
        _countLabel->SetText(Concat("<em>", bonusReward->LeftCount, "</em>/", bonusReward->MaxCount,
                                    "[icon=img_loading_unknown_question2]"));
    } else {
        // ValidUntil is copied, since the reward belongs to the caller and the text is worked out
        // later. The period is 1 while time is left and 0 after that, and max keeps the time from
        // going below zero.
        SyncString([until = bonusReward->ValidUntil](float& period) {
            const double left = std::max(0.0, until - Times::ServerTime());
            period = left > 0 ? 1 : 0;
            return Concat(L10N::TimedeltaFormatter::ColonFormatTimedelta(left), "[icon=img_loading_unknown_question2]");
        }).ShowIn(*_infoLabel);
    }
    // Comes last because the layout measures the printed texts and checks whether the count is
    // shown.
    UpdateLayout();
}

void MissionBonusInfoWidget::UpdateLayout() {
    constexpr int Gap = 6;
    const float icon = static_cast<float>(_iconSprite->Width() + 2 * Gap);
    // With an icon of 24, an info text of 50 and a count of 30, the info starts at 36, the count
    // at 98, and the width is 98 + 30 + 6 = 134. With the count hidden it is 104.
    float end = icon + _infoLabel->PrintedSize().x + 2 * Gap;
    _infoLabel->Place().SetLocalPosition({icon, 0, 0});
    _countLabel->Place().SetLocalPosition({end, 0, 0});
    if (_countLabel->Object().IsActive())
        end += _countLabel->PrintedSize().x;
    SetWidth(static_cast<int>(std::ceil(end)) + Gap);
}

void MissionBonusInfoWidget::OnClick() {
    PopupGroup* popups = UIManager::Popup();
    auto* tooltip = popups ? popups->Tooltip<WidgetTooltipControl>() : nullptr;
    if (!tooltip)
        return;
    constexpr float ReadingTime = 60;
    tooltip->Set({}, std::string(T::_("보너스 보상은 <em>매일 5회</em> 충전됩니다")));
    tooltip->Sign = 1;
    tooltip->Direction = TooltipBase::TooltipDirection::Vertical;
    tooltip->Show(*_bgSprite, engine::Vec2(0), ReadingTime);
}
}
