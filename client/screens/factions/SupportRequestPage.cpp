/*
 * Gives a tab to each faction that has a level above 0 and support requests, tells there how they
 * stand, and shows the requests of the chosen one. Refresh rebuilds the tabs before it renews the
 * list.
 */
#include "factions/SupportRequestPage.h"

#include "core/Times.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "factions/Faction.h"
#include "factions/FactionGroup.h"
#include "factions/FactionSystem.h"
#include "factions/SupportRequestList.h"
#include "factions/TimeLeft.h"
#include "text/T.h"

using L10N::T;

namespace UI::Faction {

REFLECT_COMPONENT(SupportRequestPage, FactionTabPage, FIELDS(_requestList), CALLS())

void SupportRequestPage::Refresh() {
    using Logic::Notification::Type;
    std::vector<Tab> tabs;
    for (const FactionType type : FactionGroup::FactionOrder) {
        const auto* faction = FactionSystem::Instance().GetFaction(type);
        if (!faction || faction->Level == 0 || faction->SupportRequests.empty())
            continue;
        const double until = faction->GetMinSupportRequestUntil();
        // At a server time of 600, an until of 0 gives the normal mark, 500 the important one, and
        // 700 none while the countdown runs. At exactly 600 there is no mark yet.
        const std::optional<Type> news = until <= 0                    ? std::optional(Type::Normal)
                                         : until < Times::ServerTime() ? std::optional(Type::Important)
                                                                       : std::nullopt;
        tabs.push_back({type, SupportState(until, T::_("지원 가능!")), news});
    }
    SetTabs(tabs);
    _requestList->Refresh();
}

void SupportRequestPage::Show(FactionType type) {
    SelectTab(type);
    _requestList->Set(type);
}

engine::SceneObject* SupportRequestPage::GetRequestAvailableButton() const {
    return _requestList->GetRequestAvailableButton();
}
}
