// What the tribe's window asks about allies. Each question shows the other tribe.

#include "clans/ClanAllyInfoWidget.h"
#include "clans/ClanGroup.h"
#include "clans/ClanSystem.h"
#include "engine/text/Concat.h"
#include "login/OptionSystem.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"

using engine::Concat;
using L10N::T;
using UI::ClanAllyInfoWidget;

namespace {

std::string Duration(double seconds) {
    return L10N::TimedeltaFormatter::FormatTimedelta(seconds, 2, "sec");
}

// Prepares the shared message box and returns it, so that the caller can chain Show with its own
// question. The flag in Time goes with the kind of number: callers pass true with a length of time
// and false with the moment at which a slot's state expires. An empty time is handed on as it is.
MessageBox& BoxAbout(const std::string& clanId, std::optional<ClanAllyInfoWidget::Time> time, std::string comment) {
    MessageBox& box = *UIManager::MessageBox();
    // If the box has no widget of this type, the question is still asked, only without the other
    // tribe.
    if (auto* info = dynamic_cast<ClanAllyInfoWidget*>(box.ClanAllyInfo())) {
        info->Set(clanId, time, std::move(comment));
        box.SetCustomWidget(*info, MessageBox::Position::Center);
    }
    return box;
}

std::string Alert(std::string_view text) {
    return Concat("<alert>[icon=icon_make_alert] ", text, "</alert>");
}

// Both kinds of suggestions are answered alike.
void AskForAnswer(const Messages::AllySlot& slot, std::string_view question, std::string_view comment) {
    // Copied out of the slot, because the answer comes later and the slot is only borrowed for
    // this call.
    const std::string clanId = slot.ClanId.value_or("");
    // The sentence names the whole period for answering, while the widget gets this slot's own
    // deadline.
    const double patience = OptionSystem::GetAllySuggestionExpireTime();
    BoxAbout(clanId, ClanAllyInfoWidget::Time{slot.StateExpiresAt.value_or(0), false},
             Concat("[icon=icon_information] ", T::_(comment, Duration(patience))))
        .Show(
            T::_(question),
            [clanId](int answer) {
                // The numbers follow the order of the buttons below: 0 accepts, 1 refuses. The
                // third button sends nothing and leaves the suggestion open, so moving a button
                // means changing these tests.
                if (answer == 0)
                    ClanSystem::AcceptSuggestion(clanId);
                else if (answer == 1)
                    ClanSystem::RefuseSuggestion(clanId);
            },
            std::vector<MessageBox::ButtonText>{{std::string(T::_("수락")), true},
                                                {std::string(T::_("거절")), true},
                                                std::string(T::_("다음에 결정"))});
}
}

void ClanGroup::SuggestAlly(const std::string& clanId) {
    // Remembered before opening, so that a refusal can put things back as they were.
    const bool wasOpen = IsOpened();
    if (!wasOpen)
        Open();
    const double cooltime = OptionSystem::GetAllySuggestionCoolTime();
    BoxAbout(clanId, ClanAllyInfoWidget::Time{cooltime, true},
             Concat("[FFD85B][icon=icon_information] ",
                    T::_("같은 부족을 대상으로 {0} 이내에 동맹 신청을 할 수 없습니다.", Duration(cooltime)), "[-]"))
        .Show(
            T::_("다른 부족에게 동맹을 제안하시겠습니까?"),
            [self = engine::Ref(this), clanId, wasOpen](bool isSure) {
                // Sent before the window is checked, so the suggestion goes out even if the window
                // is gone by then.
                if (isSure)
                    ClanSystem::SuggestAlly(clanId);
                if (!self)
                    return;
                // After a yes the window turns to the allies. After a no it closes if this
                // question opened it, and otherwise stays as it was.
                if (isSure)
                    self->SelectMenu(ClanMenus::Ally);
                else if (!wasOpen)
                    self->ForceClose();
            },
            T::_("제안"));
}

// Asks and sends nothing; it only tells the player that the suggestion is still waiting for an
// answer.
void ClanGroup::SuggestAllyCancel(const Messages::AllySlot&) {
    UIManager::SystemMsg(T::_("동맹이 제안된 상태입니다. 상대편이 결정하지 않으면 24시간 후 거절로 처리됩니다."), 3);
}

void ClanGroup::SuggestBreak(const Messages::AllySlot& slot) {
    const std::string clanId = slot.ClanId.value_or("");
    // No time is given here, since the warning speaks of no deadline.
    BoxAbout(clanId, {}, Alert(T::_("동맹 파기를 제안하면 상대 부족이 거절하기 전까지 취소할 수 없습니다.")))
        .Show(
            T::_("상대 부족에게 동맹 파기를 제안하시겠습니까?"),
            [clanId](bool isSure) {
                if (isSure)
                    ClanSystem::SuggestBreak(clanId);
            },
            T::_("동맹 파기 제안"));
}

// Ends the alliance without the other side's consent. Two times are involved: the widget shows
// when the slot's present state expires, and the warning says how long the slot will be locked
// afterwards.
void ClanGroup::BreakAlly(const Messages::AllySlot& slot) {
    const std::string clanId = slot.ClanId.value_or("");
    const double locked = OptionSystem::GetAllyLockedAfterBreak();
    BoxAbout(clanId, ClanAllyInfoWidget::Time{slot.StateExpiresAt.value_or(0), false},
             Alert(T::_("동맹을 합의 없이 강제로 파기하면 이 동맹 슬롯은 {0} 동안 사용할 수 없게 됩니다.",
                        Duration(locked))))
        .Show(
            T::_("상대 부족과의 동맹을 강제로 파기하시겠습니까?"),
            [clanId](bool isSure) {
                if (isSure)
                    ClanSystem::BreakAlly(clanId);
            },
            T::_("확정"));
}

void ClanGroup::BeenSuggestedAlly(const Messages::AllySlot& slot) {
    // N_ only marks the texts for translation; AskForAnswer translates them, filling the period
    // into the second.
    AskForAnswer(slot, T::N_("다른 부족으로부터 동맹 제안이 왔습니다.\n수락하시겠습니까?"),
                 T::N_("{0} 이내에 응답하지 않으면 거절한 것으로 결정됩니다."));
}

void ClanGroup::BeenBreakSuggestedAlly(const Messages::AllySlot& slot) {
    // Accepting here agrees to end the alliance, yet it goes through the same AcceptSuggestion
    // call as a new one, with only the clan's id.
    AskForAnswer(slot, T::N_("다른 부족으로부터 동맹 파기 제안이 왔습니다.\n수락하시겠습니까?"),
                 T::N_("{0} 이내에 응답하지 않으면 동맹 파기를 거절한 것으로 결정됩니다."));
}
