/*
 * A window with one page per tab, of which one is shown at a time. A single index joins the Tab
 * enum, the tab buttons and the pages, so all three must keep the same order. Clicks and OpenTab
 * both end in SelectTab, which remembers the index and updates buttons and pages.
 */
#include "developer/cheats/MakeCheatGroup.h"

#include "core/Enums.h"
#include "engine/objects/ReflectComponent.h"
#include "ui/UITitleWidget.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KScrollView.h"

REFLECT_MEMBER_ENUM(MakeCheatGroup, Tab, Build, Item, Gathering, Animal, Market)
REFLECT_COMPONENT(MakeCheatGroup, UIBase, FIELDS(_titleWidget, _tabs, _pages), CALLS())

std::string MakeCheatGroup::GetTabText(Tab tab) {
    switch (tab) {
        case Tab::Build:
            return "건설";
        case Tab::Item:
            return "아이템";
        case Tab::Gathering:
            return "채집물";
        case Tab::Animal:
            return "동물";
        case Tab::Market:
            return "장터";
    }
    return std::string(Utils::Enums<Tab>::NameOf(tab));
}

void MakeCheatGroup::OnFirstFrame() {
    _titleWidget->SetTitle("Cheat");
    auto& tabs = _tabs->Nodes();
    tabs.Init([this](engine::SceneObject& tab) {
        tab.Get<SelectableButton>()->Clicked.Add(*this, &MakeCheatGroup::OnClickTab);
    });
    // The pages decide how many tabs there are.
    tabs.Set(static_cast<int>(_pages.size()));
    for (int i = 0; i < tabs.Count(); ++i)
        tabs[i]->Get<SelectableButton>()->SetText(GetTabText(static_cast<Tab>(i)));
    _tabs->Reposition(false, true);
    // Applies the remembered index, which OpenTab may have set before the tabs existed.
    SelectTab(_selectedTab);
}

void MakeCheatGroup::OnClickTab() {
    // The handler gets no argument, so the clicked button is found through Selectable::Current.
    SelectTab(_tabs->Nodes().IndexOf(&Selectable::Current->Object()));
}

void MakeCheatGroup::SelectTab(int index) {
    _selectedTab = index;
    for (int i = 0; i < _tabs->Nodes().Count(); ++i)
        _tabs->Nodes()[i]->Get<SelectableButton>()->SetSelected(i == index);
    for (int i = 0; i < static_cast<int>(_pages.size()); ++i)
        _pages[static_cast<std::size_t>(i)]->SetActive(i == index);
}

void MakeCheatGroup::OpenTab(Tab tab) {
    SelectTab(static_cast<int>(tab));
    Open();
}
