#include "factions/FactionTabPage.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/IconMap.h"
#include "uikit/IconTabList.h"
#include "uikit/RectLayout.h"

namespace UI::Faction {

REFLECT_COMPONENT(FactionTabPage, engine::Component, FIELDS(_areas, _tabList), CALLS())

void FactionTabPage::SetTabs(const std::vector<Tab>& tabs) {
    using engine::ui::ScrollMovement;
    UIUtility::UpdateAnchors(&Object());
    _areas->UpdateLayout();
    UIUtility::UpdateAnchors(&_areas->Object());
    _tabList->SetScrollViewMovement(UIManager::IsPortrait ? ScrollMovement::Horizontal : ScrollMovement::Vertical);
    _tabList->Clicked.Set([this](int index) {
        if (index >= 0 && index < std::ssize(_tabValues))
            OnTabSelected(_tabValues[static_cast<std::size_t>(index)]);
    });
    _tabValues.clear();
    _tabList->BeginLoad();
    for (const Tab& tab : tabs) {
        _tabList->Add(IconMap::Get(tab.Type), tab.Text);
        _tabList->SetNotification(static_cast<int>(_tabValues.size()), tab.News.has_value(),
                                  tab.News.value_or(Logic::Notification::Type::Normal));
        _tabValues.push_back(tab.Type);
    }
    _tabList->EndLoad();
    SelectTab(_type);
}

void FactionTabPage::SelectTab(FactionType type) {
    _type = type;
    const auto tab = std::ranges::find(_tabValues, type);
    _tabList->Select(tab == _tabValues.end() ? -1 : static_cast<int>(tab - _tabValues.begin()));
}
}
