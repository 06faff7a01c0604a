/*
 * Draws a battle cycle as a bar of equal terms, peaceful ones first and those of war after them,
 * with a cursor at the present moment. Set turns times into positions counted in terms, and the
 * other methods work from that one scale. PlaceBar measures the room between the two cycle
 * numbers, ShowTerms fills it, and the cursor and elapsed time follow. Texts are set before
 * anything that depends on their printed size.
 */
#include "clans/ClanBattleCycleWidget.h"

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
    // The pool is prepared at the first call and kept for later ones.
    if (!_cycleTerms.BaseObject()) {
        _cycleTerms.SetBase(_cycleTermSprite);
        _cycleTerms.SetUseBase(true);
        _cycleTerms.Init();
    }
    _currentCycleLabel->SetText(engine::Concat(battle.Cycle));
    _nextCycleLabel->SetText(engine::Concat(battle.Cycle + 1));
    const Bar bar = PlaceBar();
    const double now = Connections::Frontend().GetPredictedServerTime();
    // At least one second, so that a cycle without length does not divide by zero.
    const double length = std::max(1.0, battle.CycleUntil - battle.CycleSince);
    // For a cycle from 0 to 1000 with 5 terms, the time 300 lies at 1.5, and a protection until
    // 400 makes 2 terms peaceful. Only the present moment is clamped to the bar.
    const auto termAt = [&](double time) { return bar.Terms * (time - battle.CycleSince) / length; };
    const auto progress = static_cast<float>(std::clamp(termAt(now), 0.0, static_cast<double>(bar.Terms)));
    ShowTerms(bar, static_cast<int>(std::nearbyint(termAt(battle.CycleProtectionUntil))), progress);
    ShowTime(battle, now);
    PlaceCursor(bar, progress);
}

// Between the numbers of the two cycles.
ClanBattleCycleWidget::Bar ClanBattleCycleWidget::PlaceBar() {
    constexpr float Edge = 24;      // of the widget
    constexpr float LabelGap = 16;  // between the numbers and the bar
    constexpr float Height = 50;    // of its middle, over the lower edge
    const engine::Rect area = LocalRect();
    Bar bar{.Left = area.X + Edge, .Right = area.Right() - Edge, .Y = area.Y + Height};
    UIUtility::SetPosition(*_currentCycleLabel, {bar.Left, bar.Y, 0}, {0, 0.5f});
    UIUtility::SetPosition(*_nextCycleLabel, {bar.Right, bar.Y, 0}, {1, 0.5f});
    // At least one term, as the width below is divided by this number.
    bar.Terms = std::max(1, static_cast<int>(OptionSystem::GetClanBattleCycleRepeat()));
    bar.Begin = bar.Left + _currentCycleLabel->PrintedSize().x + LabelGap;
    const float end = bar.Right - _nextCycleLabel->PrintedSize().x - LabelGap;
    const auto terms = static_cast<float>(bar.Terms);
    // There is one gap fewer than terms. With 400 to fill, 5 terms and a gap of 5, each term is
    // (400 - 20) / 5 = 76 wide.
    bar.TermWidth = (end - bar.Begin - Bar::TermGap * (terms - 1)) / terms;
    return bar;
}

// Those that are over, and the part of the present one, are lit: a second row lies on the pale one.
void ClanBattleCycleWidget::ShowTerms(const Bar& bar, int peaceful, float progress) {
    // A progress of 2.4 on 5 terms needs 3 lit sprites, so 8 in all: indices 0 to 4 are the pale
    // row and 5 to 7 the lit one, filled 1, 1 and 0.4. At 0 nothing is lit.
    const int lit = static_cast<int>(std::ceil(progress));
    _cycleTerms.Set(bar.Terms + lit);
    for (int i = 0; i < bar.Terms + lit; ++i) {
        Sprite& term = *_cycleTerms[i];
        const bool isLit = i >= bar.Terms;
        const int index = isLit ? i - bar.Terms : i;
        const bool isPeace = index < peaceful;
        term.SetWidth(static_cast<int>(bar.TermWidth));
        // Lit sprites lie one step higher, or the pale ones could cover them.
        term.SetDepth(_cycleTermSprite->Depth() + (isLit ? 1 : 0));
        term.SetColor(isLit ? isPeace ? PresetColor::UIYellow : War : isPeace ? PeaceTerm : WarTerm);
        term.SetType(SpriteType::Filled);
        term.SetFillDirection(engine::ui::FillDirection::Horizontal);
        term.SetFillAmount(isLit ? std::min(1.f, progress - static_cast<float>(index)) : 1.f);
        UIUtility::SetPosition(term, {bar.StartOf(index), bar.Y, 0}, {0, 0.5f});
    }
}

void ClanBattleCycleWidget::ShowTime(const Messages::ClanBattle& battle, double now) {
    const bool isWar = now > battle.CycleProtectionUntil;
    // Counts from the start of the present phase: with protection until 400, the time 550 shows
    // 150 of war.
    const double since = isWar ? battle.CycleProtectionUntil : battle.CycleSince;
    _timerLabel->SetText(T::_("{0} 경과", L10N::TimedeltaFormatter::FormatTimedelta(now - since, 2, "sec")));
    _timerLabel->SetColor(isWar ? PresetColor::UIPaleRed : PresetColor::UIYellow);
    _currentCursor->SetColor(isWar ? War : PresetColor::UIYellow);
}

// Below the bar, with the time under it.
void ClanBattleCycleWidget::PlaceCursor(const Bar& bar, float progress) {
    constexpr float CursorGap = 3, TimeGap = 2;
    // At the very end, progress equals the number of terms; the limit keeps the cursor at the
    // right edge of the last term instead of the start of one that does not exist.
    const int current = std::min(static_cast<int>(progress), bar.Terms - 1);
    const float x = bar.StartOf(current) + bar.TermWidth * (progress - static_cast<float>(current));
    const float y = bar.Y - static_cast<float>(_cycleTermSprite->Height()) / 2 - CursorGap;
    UIUtility::SetPosition(*_currentCursor, {x, y, 0}, {0.5f, 1});
    const float half = _timerLabel->PrintedSize().x / 2;
    // Near the ends the text stops at the edge while the cursor goes on. The inner max keeps the
    // upper limit from falling below the lower one when the text is wider than the bar, as clamp
    // requires.
    const float middle = std::clamp(x, bar.Left + half, std::max(bar.Left + half, bar.Right - half));
    UIUtility::SetPosition(*_timerLabel, {middle, y - static_cast<float>(_currentCursor->Height()) - TimeGap, 0},
                           {0.5f, 1});
}
