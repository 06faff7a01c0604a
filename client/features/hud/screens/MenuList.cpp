/*
 * Fills a scrolling grid with a button for each menu the player can open, and a second group with
 * the fixed menus. Set rebuilds both from reused nodes, so it can run again whenever the enabled
 * menus change. Clicks leave through MenuClicked and LockClicked for the owner to act on. Show and
 * Hide deal only with visibility, and the hints above and below the grid are worked out late in
 * the frame.
 */
#include "hud/screens/MenuList.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Tweens.h"
#include "engine/ui/Widget.h"
#include "hud/screens/MenuWidget.h"
#include "ui/UIUtility.h"
#include "uikit/scroll/KGridScrollView.h"

using engine::ui::TweenAlpha;

REFLECT_COMPONENT(MenuList, engine::Component, FIELDS(_scrollView, _fixedMenu, _lockButton, _topHint, _bottomHint),
                  CALLS())

const std::vector<MenuSystem::MenuType> MenuList::Menus{
    MenuType::Character, MenuType::Skill,   MenuType::Craft,         MenuType::Inventory,    MenuType::Estate,
    MenuType::Quest,     MenuType::Faction, MenuType::LearningGuide, MenuType::Clan,         MenuType::Pet,
    MenuType::Event,     MenuType::Shop,    MenuType::Market,        MenuType::Encyclopedia, MenuType::Party};
const std::vector<MenuSystem::MenuType> MenuList::FixedMenus{MenuType::Mail,       MenuType::Social,
                                                             MenuType::Screenshot, MenuType::Config,
                                                             MenuType::Notice,     MenuType::PlayerSelection};

void MenuList::OnCreate() {
    if (_lockButton)
        _lockButton->Clicked.Add(*this, [this] { LockClicked(); });
    _fixedMenus.SetBase(_fixedMenu);
    _fixedMenus.Init();
}

MenuWidget* MenuList::AddClick(engine::SceneObject& node) {
    auto* button = node.Get<MenuWidget>();
    // Nodes are reused between loads, so the old handler goes first; otherwise one click would
    // report its type several times.
    button->Clicked.Remove(*this);
    button->Clicked.Add(*this, [this, button] { MenuClicked(button->Type()); });
    return button;
}

void MenuList::Set() {
    UIUtility::UpdateAnchors(&Object());  // the grid has to know its room
    const MenuSystem& system = MenuSystem::Instance();
    auto& nodes = _scrollView->Nodes();
    nodes.BeginLoad();
    for (const MenuType type : Menus)
        if (system.CanOpen(type))
            AddClick(*nodes.GetNext())->Set(type);
    _fixedMenus.BeginLoad();
    // Without a _fixedMenu template these buttons go at the end of the scrolling grid, which is
    // why its EndLoad waits until after this loop.
    for (const MenuType type : FixedMenus)
        if (system.CanOpen(type))
            AddClick(_fixedMenu ? _fixedMenus.GetNext()->Object() : *nodes.GetNext())->Set(type);
    _fixedMenus.EndLoad();
    _fixedMenus.Reposition({1, 0, 0}, 0);
    nodes.EndLoad();
    _scrollView->ResetPosition();
}

// Looks among the buttons of the last Set, the grid first. Null when the type could not be opened
// then.
MenuWidget* MenuList::FindMenuItem(MenuType type) const {
    for (const engine::SceneObject* node : _scrollView->Nodes())
        if (auto* button = node->Get<MenuWidget>(); button->Type() == type)
            return button;
    for (MenuWidget* button : _fixedMenus)
        if (button->Type() == type)
            return button;
    return nullptr;
}

int MenuList::Width() const {
    return Object().Get<engine::ui::Widget>()->Width();
}

void MenuList::Show(bool instant) {
    constexpr float FadeTime = 0.2f;
    Object().SetActive(true);
    TweenAlpha::Begin(Object(), instant ? 0 : FadeTime, 1);
}

void MenuList::Hide() {
    // At 0 the next Show has something to fade in from.
    Object().Get<engine::ui::Widget>()->SetAlpha(0);
    Object().SetActive(false);
}

void MenuList::OnLateFrame() {
    if (_topHint && _bottomHint && _hintsDue.CheckTime())
        ShowHints();
}

void MenuList::ShowHints() {
    const float begin = _scrollView->CurrentOffset();
    const float end = begin + _scrollView->ViewLength();
    bool isAbove = false;
    bool isBelow = false;
    for (int i = 0; i < _scrollView->Nodes().Count(); ++i) {
        const float top = _scrollView->GetNodeOffset(i);
        const float middle = top + static_cast<float>(_scrollView->Nodes()[i]->Get<engine::ui::Widget>()->Height()) / 2;
        // A button counts as out of sight once its middle is. With a view from 0 to 400, one at
        // 380 with a height of 100 has its middle at 430 and lights the lower hint if it has news.
        if ((middle < begin || middle > end) && _scrollView->Nodes()[i]->Get<MenuWidget>()->HasNews())
            (middle < begin ? isAbove : isBelow) = true;
    }
    _topHint->SetVisible(isAbove);
    _bottomHint->SetVisible(isBelow);
}
