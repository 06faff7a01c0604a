/*
 * Fills a tab list with an icon, a text and a news mark per faction, and keeps the chosen type
 * across refills.
 */
#include "factions/FactionTabPage.h"

#include <utility>

#include "engine/objects/ReflectComponent.h"
#include "uikit/IconMap.h"
#include "uikit/IconTabList.h"

namespace UI::Faction {

REFLECT_COMPONENT(FactionTabPage, engine::Component, FIELDS(_tabList), CALLS())

void FactionTabPage::SetTabs(const std::vector<Tab>& tabs) {
    // The old flag comes back from exchange, so the handler is added on the first fill alone.
    if (!std::exchange(_isListening, true))
        _tabList->OnChosen(*this, &FactionTabPage::OnTabSelected);
    _tabList->BeginLoad();
    for (const Tab& tab : tabs) {
        _tabList->Add(tab.Type, IconMap::Get(tab.Type), tab.Text);
        _tabList->SetNotification(tab.Type, tab.News.has_value(), tab.News.value_or(Logic::Notification::Type::Normal));
    }
    _tabList->EndLoad();
    SelectTab(_type);
}

void FactionTabPage::SelectTab(FactionType type) {
    _type = type;
    _tabList->Select(type);
}
}
