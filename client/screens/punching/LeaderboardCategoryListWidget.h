#pragma once

#include <string>
#include <vector>

#include "engine/events/Signal.h"
#include "punching/PunchingLeaderboardSystem.h"

namespace UI::Control {
class IconTabList;
}

// The rankings that there are, as tabs. One of them is always selected.
class LeaderboardCategoryListWidget : public engine::Component {
public:
    using Category = PunchingLeaderboardSystem::Category;

    engine::Signal<Category> SelectionChanged;
    Category CurrentCategory = Category::Recently;

    void Init();  // once
    void Select(Category category);

    void OnFirstFrame() override { Init(); }

    REFLECTED_COMPONENT(LeaderboardCategoryListWidget)

private:
    void RefreshSelectionStates();

    engine::Ref<UI::Control::IconTabList> _tabList;
    std::vector<std::string> _categoryIcons;  // by category
    bool _initialized = false;
};
