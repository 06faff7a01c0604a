#pragma once

#include <optional>
#include <vector>

#include "engine/objects/Component.h"
#include "shared/Faction.h"
#include "uikit/Notification.h"
#include "uikit/SyncString.h"

namespace UI::Control {
class IconTabList;
}

namespace UI::Faction {

// Base of the pages that have a tab for each faction: beside the page, or above it where the screen stands.
class FactionTabPage : public engine::Component {
public:
    using FactionType = Shared::Faction::FactionType;

    REFLECTED_COMPONENT(FactionTabPage)

protected:
    struct Tab {
        FactionType Type;
        SyncString Text;
        std::optional<Logic::Notification::Type> News = {};
    };
    void SetTabs(const std::vector<Tab>& tabs);
    void SelectTab(FactionType type);
    virtual void OnTabSelected(FactionType type) = 0;

    FactionType _type = FactionType::Invalid;

private:
    engine::Ref<Control::IconTabList> _tabList;
    bool _isListening = false;
};
}
