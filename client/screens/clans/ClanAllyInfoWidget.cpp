/*
 * Fills a panel with the time and the comment at once, and keeps it invisible until the tribe's
 * details have come. Set stores the id and asks ClanSystem; the reply goes to OnClan, which writes
 * name, level and size and makes the panel visible.
 */
#include "clans/ClanAllyInfoWidget.h"

#include "clans/ClanSystem.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "uikit/labels/Countdown.h"

using L10N::T;

namespace UI {

REFLECT_COMPONENT(ClanAllyInfoWidget, engine::ui::Widget, FIELDS(_nameLabel, _memberLabel, _timerLabel, _commentLabel),
                  CALLS())

void ClanAllyInfoWidget::Set(const std::string& clanId, std::optional<Time> time, std::string comment) {
    constexpr std::string_view Format = "[icon=icon_timer] {0}";
    const auto write = [=](double seconds) {
        return T::Format(Format, L10N::TimedeltaFormatter::FormatTimedelta(seconds, 2, "sec"));
    };
    _clanId = clanId;
    _commentLabel->SetText(comment);
    if (!time)
        _timerLabel->SetText("");
    else if (time->IsDelta)
        _timerLabel->SetText(write(time->Seconds));
    else
        Countdown::Until(time->Seconds, write).ShowIn(*_timerLabel);
    // Hidden before asking, so that a reply given during the call itself is not hidden again. A
    // reply without a tribe, or for an id that Set has since replaced, changes nothing.
    SetAlpha(0);
    ClanSystem::GetClanInfo(clanId, [self = engine::Ref(this)](const ClanSystem::ClanPtr& clan) {
        if (self && clan && clan->Id == self->_clanId)
            self->OnClan(*clan);
    });
}

void ClanAllyInfoWidget::OnClan(const Logic::Clan::Clan& clan) {
    SetAlpha(1);
    _nameLabel->SetText(T::Format("[icon=icon_align_lv] {0}  <em>{1}</em>", clan.Level, clan.Name));
    _memberLabel->SetText(T::Format("[icon=icon_person_big] {0} / {1}", clan.MemberCount(), clan.Capacity));
}
}
