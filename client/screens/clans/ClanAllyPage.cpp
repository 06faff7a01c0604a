/*
 * Shows the places for allies as a pooled list of widgets, and turns a press on one into the step
 * that fits its state. The page redraws whenever ClanSystem reports a change while it is enabled:
 * it sorts the slots from the server, adds the places that a higher level would open, and updates
 * the count. Each widget keeps its state and a copy of its slot, and asks ClanSystem for name and
 * emblem later. A press goes from the widget's signal to the page, which picks the ClanGroup call
 * by the widget's state.
 */
#include "clans/ClanAllyPage.h"

#include <algorithm>
#include <optional>

#include "clans/ClanGroup.h"
#include "clans/ClanSystem.h"
#include "clans/EmblemTexture.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "gamedata/Constants.h"
#include "net/Connections.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "uikit/SelectableButton.h"
#include "uikit/labels/Countdown.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;
using L10N::TimedeltaFormatter;
using Shared::Clan::AllySlotState;

REFLECT_COMPONENT(ClanAllyWidget, engine::ui::Widget,
                  FIELDS(_emblemTexture, _noEmblem, _nameLabel, _infoLabel, _stateLabel, _timerLabel, _actionButton),
                  CALLS())
REFLECT_COMPONENT(ClanAllyPage, ClanMenuPage, FIELDS(_allyCountLabel, _allySlotList, _slotBase), CALLS())

namespace {

struct Look {
    std::string_view Text;    // how it stands
    std::string_view Action;  // empty where nothing can be done
};
// Indexed by the number of an AllyState, so the rows must stay in the order of that enum, with one
// row for each value.
constexpr Look Looks[] = {{T::N_("동맹"), T::N_("동맹 파기")},
                          {T::N_("동맹을 제안했습니다"), T::N_("답을 기다림")},
                          {T::N_("동맹을 제안받았습니다"), T::N_("답하기")},
                          {T::N_("동맹 파기를 제안했습니다"), T::N_("강제 파기")},
                          {T::N_("동맹 파기를 제안받았습니다"), T::N_("답하기")},
                          {T::N_("지금은 쓸 수 없는 자리"), {}},
                          {T::N_("비어 있는 자리"), T::N_("부족 찾기")},
                          {T::N_("아직 열리지 않은 자리"), {}}};

// None for a state that this client does not know.
std::optional<AllyState> StateOf(const Messages::AllySlot& slot) {
    // The server's state alone does not say what a suggestion is about; IsAlly decides. Suggested
    // for a tribe that is already an ally is a proposal to break up, and for any other tribe a
    // proposal to become allies.
    switch (slot.State) {
        case AllySlotState::Locked:
            return AllyState::Lock;
        case AllySlotState::Solid:
            return slot.IsAlly ? AllyState::Ally : AllyState::Empty;
        case AllySlotState::Suggested:
            return slot.IsAlly ? AllyState::BreakSuggested : AllyState::Suggested;
        case AllySlotState::BeenSuggested:
            return slot.IsAlly ? AllyState::BeenBreakSuggested : AllyState::BeenSuggested;
        default:
            return {};
    }
}
}

void ClanAllyWidget::OnCreate() {
    _actionButton->Clicked.Add(*this, [this] {
        // The slot is passed as a copy, because a handler may cause a refresh that overwrites
        // _slot while the signal's reference to it is still in use. A suppressed button raises no
        // signal.
        if (!_actionButton->Suppressed())
            ButtonClicked(Messages::AllySlot(_slot));
    });
}

void ClanAllyWidget::Clear(AllyState state) {
    const Look& look = Looks[static_cast<std::size_t>(state)];
    _state = state;
    // Emptying the slot also cuts off replies still on their way for the former tribe, since
    // ShowClan compares its id with this one.
    _slot = {};
    _stateLabel->SetText(T::_(look.Text));
    _actionButton->Object().SetActive(!look.Action.empty());
    _actionButton->SetText(look.Action.empty() ? look.Action : T::_(look.Action));
    _nameLabel->SetText("");
    _infoLabel->SetText("");
    _timerLabel->SetText("");
    EmblemTexture::Set(_emblemTexture, EmblemAtlas::NoEmblem, _noEmblem);
}

void ClanAllyWidget::Set(AllyState state, const Messages::AllySlot& slot, bool hasPermission) {
    Clear(state);
    // Must follow Clear, which empties _slot, and precede ShowClan and ShowTime, which read it.
    // For the same reason the argument must not be this widget's own _slot.
    _slot = slot;
    _actionButton->SetSuppressed(!hasPermission);
    if (const std::string id = slot.ClanId.value_or(""); !id.empty())
        ShowClan(id);
    ShowTime();
}

void ClanAllyWidget::SetSealed(int level) {
    Clear(AllyState::Sealed);
    _infoLabel->SetText(T::_("부족 {0:lv:}", level));
}

void ClanAllyWidget::ShowClan(const std::string& clanId) {
    // Widgets are reused, so a reply may come when this one is gone or shows another tribe. Both
    // callbacks ask this before they touch a member; a slot without a tribe equals no id.
    const auto isStill = [self = engine::Ref(this), clanId] { return self && self->_slot.ClanId == clanId; };
    ClanSystem::GetClanInfo(clanId, [this, isStill, clanId](const ClanSystem::ClanPtr& clan) {
        if (!isStill() || !clan || clan->Id != clanId)
            return;
        _nameLabel->SetText(clan->Name);
        _infoLabel->SetText(T::Format("[icon=icon_align_lv] {0}   [icon=icon_person_big] {1} [FFFFFF7F]/[-] {2}",
                                      clan->Level, clan->MemberCount(), clan->Capacity));
    });
    ClanSystem::GetEmblem(clanId, [this, isStill](const Point2& cell) {
        if (isStill())
            EmblemTexture::Set(_emblemTexture, cell, _noEmblem);
    });
}

// Until the state ends; for allies, how long they have been that.
void ClanAllyWidget::ShowTime() {
    constexpr std::string_view Format = "[icon=icon_timer] {0}";
    const double expiresAt = _slot.StateExpiresAt.value_or(0);
    if (_state == AllyState::Lock)
        return Countdown::Until(
                   expiresAt,
                   [](double left) { return T::Format(Format, TimedeltaFormatter::FormatTimedelta(left, 1, "min")); },
                   60)
            .ShowIn(*_timerLabel);
    const auto write = [](double seconds) {
        return T::Format(Format, TimedeltaFormatter::ColonFormatTimedelta(seconds));
    };
    // An end still ahead goes before the age of the alliance. With an end at 1000, the label
    // counts down at 900; from 1000 on it counts up from AllySince, or stays blank as Clear left
    // it if there is none.
    if (expiresAt > Connections::Frontend().GetPredictedServerTime())
        Countdown::Until(expiresAt, write).ShowIn(*_timerLabel);
    else if (_slot.AllySince)
        Countdown::Since(*_slot.AllySince, write).ShowIn(*_timerLabel);
}

void ClanAllyPage::OnCreate() {
    _slots.SetBase(_slotBase);
    _slots.SetUseBase(true);
    _slots.Init([this](ClanAllyWidget& widget) {
        widget.ButtonClicked.Add(*this, [this, &widget](const Messages::AllySlot& slot) { OnClick(widget, slot); });
    });
}

void ClanAllyPage::OnClick(const ClanAllyWidget& widget, const Messages::AllySlot& slot) {
    // Lock and Sealed have no action text, so their buttons are hidden and the default is reached
    // by the empty places.
    switch (widget.State()) {
        case AllyState::Ally:
            return ClanGroup::SuggestBreak(slot);
        case AllyState::Suggested:
            return ClanGroup::SuggestAllyCancel(slot);
        case AllyState::BeenSuggested:
            return ClanGroup::BeenSuggestedAlly(slot);
        case AllyState::BreakSuggested:
            return ClanGroup::BreakAlly(slot);
        case AllyState::BeenBreakSuggested:
            return ClanGroup::BeenBreakSuggestedAlly(slot);
        default:
            return Parent()->SearchClansForAlliance();
    }
}

void ClanAllyPage::OnEnable() {
    ClanSystem::Instance().AlliesUpdated.Add(*this, &ClanAllyPage::Refresh);
    Refresh();
}

void ClanAllyPage::OnDisable() {
    // The page may be disabled after the system has gone, and then there is nothing left to
    // unsubscribe from.
    if (ClanSystem::HasInstance())
        ClanSystem::Instance().AlliesUpdated.Remove(*this);
}

void ClanAllyPage::Refresh() {
    const auto& system = ClanSystem::Instance();
    if (system.PlayerClan())
        Set(*system.PlayerClan(), system.Allies());
}

void ClanAllyPage::Set(const Logic::Clan::Clan& clan, const std::vector<Messages::AllySlot>& slots) {
    const auto constants = Yaml::Constants::Instance();
    const Yaml::Ally rules = constants ? constants->Ally : Yaml::Ally();
    // The levels must be in rising order, since everything from the first one above the tribe's
    // level counts as sealed. With levels 5, 10 and 15 and a tribe of level 10, two are opened and
    // 15 is sealed; a default of 1 and a maximum of 3 then give min(3, 1 + 2) = 3 places.
    const auto firstSealed = std::ranges::find_if(rules.SlotOpensAt, [&clan](int level) { return level > clan.Level; });
    const int opened = static_cast<int>(firstSealed - rules.SlotOpensAt.begin());
    _allyCountLabel->SetText(
        engine::Concat(T::_("동맹 현황"), "    <em>", std::ranges::count(slots, true, &Messages::AllySlot::IsAlly),
                       "</em> [FFFFFF7F]/[-] ", std::min(rules.MaxSlotCount, rules.DefaultSlotCount + opened)));

    const bool hasPermission = ClanSystem::IsPlayerChief() && ClanSystem::GetPlayerRole(clan);
    _allySlotList->Widgets.clear();
    _slots.BeginLoad();
    const auto add = [this]() -> ClanAllyWidget& {
        ClanAllyWidget& widget = *_slots.GetNext();
        _allySlotList->Widgets.emplace_back(&widget);
        return widget;
    };
    // Slots that come as Empty, Ally, Lock are shown as Ally, Lock, Empty. One whose state is
    // unknown is left out of both passes.
    for (const bool isEmpty : {false, true})  // free places follow those that are taken
        for (const Messages::AllySlot& slot : slots)
            if (const auto state = StateOf(slot); state && (*state == AllyState::Empty) == isEmpty)
                add().Set(*state, slot, hasPermission);
    for (auto level = firstSealed; level != rules.SlotOpensAt.end(); ++level)
        add().SetSealed(*level);
    _slots.EndLoad();
    _allySlotList->Reposition();
}
