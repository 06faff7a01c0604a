/*
 * Draws a clan battle cycle as a bar of equal terms between the numbers of this cycle and the
 * next. Set does it in one pass: it measures the labels, fits the terms between them, then colours
 * the terms and places cursor and timer by the predicted server time. That time is read once per
 * call, so the bar advances only with the next Set.
 */
#include "clans/screens/ClanBattleCycleWidget.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "login/OptionSystem.h"
#include "messages/buildings/ClanWarphole.h"
#include "net/Connections.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIUtility.h"
#include "uikit/PresetColor.h"

using engine::ui::Sprite;
using engine::ui::SpriteType;
using L10N::T;

REFLECT_COMPONENT(ClanBattleCycleWidget, engine::ui::Widget,
                  FIELDS(_currentCycleLabel, _nextCycleLabel, _cycleTermSprite, _currentCursor, _timerLabel), CALLS())

namespace {
constexpr engine::Color War{0.73f, 0.18f, 0.18f};
constexpr engine::Color PeaceTerm{1, 1, 1, 0.3f};
constexpr engine::Color WarTerm{0.73f, 0.18f, 0.18f, 0.3f};
}

void ClanBattleCycleWidget::Set(const Messages::ClanBattle& battle) {
    constexpr float Edge = 24;      // of the widget
    constexpr float LabelGap = 16;  // between the numbers and the bar
    constexpr float TermGap = 3;    // between its parts
    constexpr float Height = 50;    // of the bar's middle, over the lower edge
    if (!_cycleTerms.BaseObject()) {
        _cycleTerms.SetBase(_cycleTermSprite);
        _cycleTerms.SetUseBase(true);
        _cycleTerms.Init();
    }
    // The texts come first, since the bar's start and width depend on their printed size.
    _currentCycleLabel->SetText(engine::Concat(battle.Cycle));
    _nextCycleLabel->SetText(engine::Concat(battle.Cycle + 1));

    const engine::Rect area = LocalRect();
    const float left = area.X + Edge;
    const float right = area.X + area.Width - Edge;
    const float y = area.Y + Height;
    UIUtility::SetPosition(*_currentCycleLabel, {left, y, 0}, {0, 0.5f});
    UIUtility::SetPosition(*_nextCycleLabel, {right, y, 0}, {1, 0.5f});

    // Count and, further down, length are kept at 1 or more, as both are divided by.
    const int count = std::max(1, static_cast<int>(OptionSystem::GetClanBattleCycleRepeat()));
    const float begin = left + _currentCycleLabel->PrintedSize().x + LabelGap;
    const float span = right - _nextCycleLabel->PrintedSize().x - LabelGap - begin;
    // With begin 50, span 297 and 10 terms, the nine gaps take 27 and each term is 27 wide; term 2
    // starts at 50 + 2 * 30 = 110.
    const float width = (span - TermGap * static_cast<float>(count - 1)) / static_cast<float>(count);
    const auto termStart = [&](int i) { return begin + static_cast<float>(i) * (width + TermGap); };

    const double now = Connections::Frontend().GetPredictedServerTime();
    const double length = std::max(1.0, battle.CycleUntil - battle.CycleSince);
    // Rounded to whole terms: protection for 34% of the cycle colours 3 of 10 as peaceful. The
    // timer and the cursor's colour go by the exact time instead.
    const int peaceful =
        static_cast<int>(std::nearbyint(count * (battle.CycleProtectionUntil - battle.CycleSince) / length));
    const float progress =
        static_cast<float>(std::clamp(count * (now - battle.CycleSince) / length, 0.0, static_cast<double>(count)));
    // The first count sprites are the dim ground, the rest lie over them for the time passed. At
    // progress 3.4 of 10 there are 4 lit ones: sprites 10 to 12 are full and 13, over term 3, is
    // filled to 0.4.
    const int lit = static_cast<int>(std::ceil(progress));
    _cycleTerms.Set(count + lit);
    for (int i = 0; i < count + lit; ++i) {
        Sprite& term = *_cycleTerms[i];
        const bool isLit = i >= count;
        const int index = isLit ? i - count : i;
        const bool isPeace = index < peaceful;
        term.SetWidth(static_cast<int>(width));
        term.SetDepth(_cycleTermSprite->Depth() + (isLit && i > 0 ? 1 : 0));
        term.SetColor(isLit ? isPeace ? PresetColor::UIYellow : War : isPeace ? PeaceTerm : WarTerm);
        term.SetType(SpriteType::Filled);
        term.SetFillDirection(engine::ui::FillDirection::Horizontal);
        term.SetFillAmount(isLit ? std::min(1.f, progress - static_cast<float>(index)) : 1.f);
        UIUtility::SetPosition(term, {termStart(index), y, 0}, {0, 0.5f});
    }

    const bool isWar = now > battle.CycleProtectionUntil;
    const double since = isWar ? battle.CycleProtectionUntil : battle.CycleSince;
    const engine::Color color = isWar ? War : PresetColor::UIYellow;
    _timerLabel->SetText(T::_("{0} 경과", L10N::TimedeltaFormatter::FormatTimedelta(now - since, 2, "sec")));
    _timerLabel->SetColor(isWar ? PresetColor::UIPaleRed : color);
    _currentCursor->SetColor(color);
    // At the very end progress equals count; holding current at the last term puts the cursor on
    // that term's right end rather than past another gap.
    const int current = std::min(static_cast<int>(progress), count - 1);
    const float x = termStart(current) + width * (progress - static_cast<float>(current));
    const float below = y - static_cast<float>(_cycleTermSprite->Height()) / 2 - 3;
    UIUtility::SetPosition(*_currentCursor, {x, below, 0}, {0.5f, 1});
    const float half = _timerLabel->PrintedSize().x / 2;
    // std::clamp needs its lower bound not above the upper; for a label wider than the space, the
    // inner max makes both left + half.
    UIUtility::SetPosition(*_timerLabel,
                           {std::clamp(x, left + half, std::max(left + half, right - half)),
                            below - static_cast<float>(_currentCursor->Height()) - 2, 0},
                           {0.5f, 1});
}
