#pragma once

#include <string>
#include <vector>

#include "ui/UIBase.h"

class KScrollView;
class UITitleWidget;

// The developers' window that makes things: buildings, items, what can be gathered, animals; and lets goods expire.
class MakeCheatGroup : public UIBase {
public:
    enum class Tab { Build, Item, Gathering, Animal, Market };
    REFLECTED_MEMBER_ENUM(Tab)

    void OpenTab(Tab tab);
    void SelectTab(int index);
    static std::string GetTabText(Tab tab);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(MakeCheatGroup)

private:
    void OnClickTab();

    engine::Ref<UITitleWidget> _titleWidget;
    engine::Ref<KScrollView> _tabs;
    std::vector<engine::Ref<engine::SceneObject>> _pages;  // in the order of the tabs
    int _selectedTab = 0;
};
