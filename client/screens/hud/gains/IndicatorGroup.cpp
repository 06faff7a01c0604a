/*
 * Turns experience signals into rows of icon, text and gauge that climb, fade and vanish. Show
 * takes a resting row or clones the template and appends it to _items; OnFrame moves each row and
 * returns those that are over to _resting. The order of _items decides the places, so new rows
 * must go to the end. Afterwards the reserved screen area is fitted to the rows that are left.
 */
#include "hud/gains/IndicatorGroup.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/documents/Clone.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "messages/progression/Rewarded.h"
#include "messages/progression/Skill.h"
#include "messages/progression/Skills.h"
#include "progression/SkillSystem.h"
#include "progression/StatisticsSystem.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/ScreenAreaManager.h"
#include "ui/UIManager.h"

using engine::Concat;
using L10N::T;
using Logic::SkillSystem;

namespace UI::Alarm {

REFLECT_COMPONENT(IndicatorWidget, engine::Component,
                  FIELDS(_iconSprite, _textLabel, _gaugeWidget, _gaugeUpperSprite, _gaugeSubSprite, _gaugeLabelWidget),
                  CALLS())
REFLECT_COMPONENT(IndicatorGroup, UIBase,
                  FIELDS((_baseWidget, Required), (_room, Required), _maxIndicatorCount, _itemHeight, _duration,
                         _fadeIn, _fadeOut, _scrollSpeed),
                  CALLS())

void IndicatorWidget::Set(std::string_view icon, std::string_view text, const engine::Color& iconColor,
                          const std::optional<Gauge>& gauge) {
    constexpr float LeastGain = 0.02f;  // of the bar, so that it can be seen
    _iconSprite->SetSpriteName(icon);
    _iconSprite->SetColor(iconColor);
    _textLabel->SetText(text);
    _gaugeWidget->Object().SetActive(gauge && gauge->Max > 0);
    // Also keeps the divisions below from a maximum of 0.
    if (!gauge || gauge->Max <= 0)
        return;
    _gaugeLabelWidget->SetActive(gauge->Current == gauge->Max);
    const float after = static_cast<float>(gauge->Current) / static_cast<float>(gauge->Max);
    const float before = static_cast<float>(gauge->Current - gauge->Delta) / static_cast<float>(gauge->Max);
    _gaugeSubSprite->SetFillAmount(std::clamp(after, 0.0f, 1.0f));
    // The upper bar ends where the gain begins. 50 of 100 after a gain of 5 fills 0.45 over 0.5;
    // 500 of 1000 after a gain of 1 would fill 0.499, but is held to 0.48 so that the strip stays
    // visible.
    _gaugeUpperSprite->SetFillAmount(std::clamp(std::min(before, after - LeastGain), 0.0f, 1.0f));
}

void IndicatorGroup::OnFirstFrame() {
    // The template's position is the bottom row for all others. It is itself switched off and
    // serves only to be cloned.
    _bottom = _baseWidget->Place().LocalPosition();
    _baseWidget->Object().SetActive(false);
    _room->SetEnabled(false);
    StatisticsSystem::Instance().ExpGained.Add(*this, &IndicatorGroup::OnExpGained);
    SkillSystem::Instance().SkillCategoryExperienced.Add(*this, &IndicatorGroup::OnSkillCategoryExperienced);
}

void IndicatorGroup::Show(std::string_view icon, std::string_view text, const engine::Color& iconColor,
                          const std::optional<IndicatorWidget::Gauge>& gauge) {
    IndicatorWidget* row = nullptr;
    if (_resting.empty()) {
        row = engine::Clone(_baseWidget->Object(), _baseWidget->Object().Parent()).Get<IndicatorWidget>();
    } else {
        row = _resting.back();
        _resting.pop_back();
    }
    row->Object().SetActive(true);
    row->Set(icon, text, iconColor, gauge);
    // A new row starts at least one row below the bottom, and below any that is still coming in:
    // after a row at 2 it starts at -1, after one at -1 it starts at -2. Gains of the same moment
    // thus enter one by one.
    const float lowest = _items.empty() ? 0 : std::min(_items.back().Position, 0.0f);
    _items.push_back({row, engine::Time::Now, lowest - 1});
}

void IndicatorGroup::OnFrame() {
    // Counts down from the oldest row: with three rows the targets are 2, 1 and 0, so the newest
    // ends at the bottom.
    float place = static_cast<float>(_items.size());
    std::erase_if(_items, [&](Item& item) {
        if (Move(item, --place))
            return false;
        item.Widget->Object().SetActive(false);
        _resting.push_back(item.Widget);
        return true;
    });
    Settle();
}

void IndicatorGroup::Settle() {
    constexpr float HigherUpright = 60, Reach = 240;  // farther off, nobody would see whose they are
    _room->SetEnabled(!_items.empty());
    if (_items.empty())
        return;
    // Rows beyond the maximum don't enlarge the area: two rows of 40 reserve 80, six reserve 160
    // when the maximum is 4.
    const int rows = std::min(static_cast<int>(_items.size()), _maxIndicatorCount);
    _room->Widget()->SetHeight(static_cast<int>(static_cast<float>(rows) * _itemHeight));
    _room->Settle({0, UIManager::IsPortrait ? HigherUpright : 0}, Reach);
}

bool IndicatorGroup::Move(Item& item, float place) const {
    // At 0.15 seconds for a row, a frame of 0.03 moves it 0.2 rows. A speed of 0 or less takes it
    // to its target at once.
    const float step = _scrollSpeed > 0 ? engine::Time::Delta / _scrollSpeed : place - item.Position;
    item.Position = std::min(item.Position + step, place);
    // Rows still below 0 are drawn at the bottom; their alpha tells them apart.
    const float height = std::max(item.Position, 0.0f) * _itemHeight;
    item.Widget->Place().SetLocalPosition(_bottom + engine::Vec3(0, height, 0));

    const float elapsed = engine::Time::Now - item.Since;
    const float remaining = _duration - elapsed;
    const float last = static_cast<float>(_maxIndicatorCount - 1);
    // The strictest limit wins. Position + 1 grows from 0 at -1 to 1 at the bottom, the two times
    // fade it in and out, and the last term fades what is pushed past the top: with a maximum of
    // 4, a row at 3.5 has 0.5.
    const float alpha = std::min({1.0f, item.Position + 1, _fadeIn > 0 ? elapsed / _fadeIn : 1,
                                  _fadeOut > 0 ? remaining / _fadeOut : 1, 1 - (item.Position - last)});
    item.Widget->Object().Get<engine::ui::Widget>()->SetAlpha(std::clamp(alpha, 0.0f, 1.0f));
    // A row pushed out by newer ones goes before its time is up; it is already transparent by
    // then.
    return remaining >= 0 && item.Position <= static_cast<float>(_maxIndicatorCount);
}

void IndicatorGroup::OnExpGained(const Messages::ExpGained& message) {
    // Messages without a whole point show no row.
    if (message.Exp < 1)
        return;
    Show("icon_exp", message.BonusExp < 1 ? Concat(message.Exp)
                                          : Concat(message.Exp, "[9F9F9F][size=16](+", message.BonusExp, ')'));
}

void IndicatorGroup::OnSkillCategoryExperienced(const Messages::SkillCategoryExperienced& message) {
    constexpr engine::Color SkillColor = engine::Color::FromBytes(74, 167, 186);
    SkillSystem& skills = SkillSystem::Instance();
    const std::string icon = Logic::Skill::Util::CategoryIcon(message.Category);
    const std::string name = T::GetName(message.Category);
    // One row for each message, by the first case that applies: points gained, then research time
    // saved, then the state of the category.
    if (message.Exp >= 1) {
        int current = 0;
        int max = 0;
        skills.GetCategoryExp(message.Category, current, max);
        // A current value below 1 is drawn as a full bar: 0 of 300 becomes 300 of 300, which also
        // shows the label for a reached goal.
        return Show(icon, Concat(name, " +", message.Exp), SkillColor,
                    IndicatorWidget::Gauge{message.Exp, current < 1 ? max : current, max});
    }
    if (message.ResearchReducedTime > 0)
        return Show(icon,
                    T::_("{0} 연구 -{1}", name,
                         L10N::TimedeltaFormatter::FormatTimedelta(message.ResearchReducedTime, 2, "sec")),
                    SkillColor);
    const Logic::Skill::Category* category = skills.GetSkillCategory(message.Category);
    // A category that isn't found counts as not ready.
    const bool isReady = category && category->IsReadyToResearch();
    Show(icon, Concat(name, ' ', isReady ? T::_("연구 가능") : T::_("FULL")), SkillColor);
}
}
