/*
 * Fills a list with the buttons of the menus that can be opened, and keeps its height, scroll
 * position and hints in step. Set loads the buttons but leaves the rest to OnLateFrame, which fits
 * the height to the rows, then carries out a pending Reveal, and from time to time renews the
 * hints. The fitting must come before the reveal, because it resets the scroll position.
 */
#include "menus/MenuList.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Tweens.h"
#include "engine/ui/Widget.h"
#include "menus/MenuWidget.h"
#include "ui/UIManager.h"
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
    // Buttons are reused from one Set to the next, and without this a click would be reported once
    // for each time the button was filled. The handler asks for the type at the click, so it may
    // be connected before the type is set.
    button->Clicked.Remove(*this);
    button->Clicked.Add(*this, [this, button] { MenuClicked(button->Type()); });
    return button;
}

void MenuList::Set() {
    if (_lockButton)  // an upright screen has no room for the column
        _lockButton->Object().SetActive(!UIManager::IsPortrait);
    _fittedLength = -1;                   // the device may have been turned since
    UIUtility::UpdateAnchors(&Object());  // the grid has to know its room
    const MenuSystem& system = MenuSystem::Instance();
    auto& nodes = _scrollView->Nodes();
    nodes.BeginLoad();
    for (const MenuType type : Menus)
        if (system.CanOpen(type))
            AddClick(*nodes.GetNext())->Set(type);
    // Without `_fixedMenu` there is no separate row, and these menus follow the others in the
    // scroll view.
    _fixedMenus.BeginLoad();
    for (const MenuType type : FixedMenus)
        if (system.CanOpen(type))
            AddClick(_fixedMenu ? _fixedMenus.GetNext()->Object() : *nodes.GetNext())->Set(type);
    _fixedMenus.EndLoad();
    _fixedMenus.Reposition({1, 0, 0}, 0);
    // Ends this late because the loop over the fixed menus may still have taken nodes from the
    // same pool.
    nodes.EndLoad();
    _scrollView->ResetPosition();
}

// As high as its rows, as far as the screen has room.
void MenuList::FitHeight() {
    auto& panel = *Object().Get<engine::ui::Widget>();
    constexpr int HighestTop = 88;  // below the currencies
    // Remembered so that OnLateFrame fits again only when the length differs; the -1 from Set
    // matches no real length and so forces a fitting.
    _fittedLength = _scrollView->ContentsLength();
    const auto& grid = _scrollView->Panel()->Anchor;
    // The room between the grid and its panel: a bottom of 20 and a top of -10 make 30.
    const int around = grid.Bottom.Absolute - grid.Top.Absolute;
    const int wanted = around + static_cast<int>(std::ceil(_fittedLength)) + 2 * _scrollView->Padding();
    // With a safe height of 720, a bottom of 20 and 441 wanted, 259 stay free above and the top
    // becomes -259. With 700 wanted nothing would be left, so 88 is kept and the rows scroll.
    panel.Anchor.Top.Absolute = -std::max(HighestTop, UIManager::SafeHeight() - panel.Anchor.Bottom.Absolute - wanted);
    UIUtility::UpdateAnchors(&Object());
    _scrollView->ResetPosition();
}

// Looks through the grid and then the fixed row; null if the menu has no button, for instance
// because it could not be opened at the last Set.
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
    // Leaves the list transparent for the next Show, which names just the alpha to be reached.
    Object().Get<engine::ui::Widget>()->SetAlpha(0);
    Object().SetActive(false);
}

void MenuList::OnLateFrame() {
    if (_fixedMenu && _fittedLength != _scrollView->ContentsLength())
        FitHeight();
    // The wish is cleared as it is read, so it is tried once and dropped if the menu has no
    // button.
    const MenuWidget* wanted = _toReveal ? FindMenuItem(*std::exchange(_toReveal, {})) : nullptr;
    if (const int index = wanted ? _scrollView->Nodes().IndexOf(&wanted->Object()) : -1; index >= 0)
        _scrollView->MoveToVisibleArea(index, false);
    if (_topHint && _bottomHint && _hintsDue.CheckTime())
        ShowHints();
}

void MenuList::ShowHints() {
    const float begin = _scrollView->CurrentOffset();
    const float end = begin + _scrollView->ViewLength();
    std::optional<Logic::Notification::Type> above;
    std::optional<Logic::Notification::Type> below;
    for (int i = 0; i < _scrollView->Nodes().Count(); ++i) {
        const float top = _scrollView->GetNodeOffset(i);
        const float middle = top + static_cast<float>(_scrollView->Nodes()[i]->Get<engine::ui::Widget>()->Height()) / 2;
        // A button counts as hidden when its middle is out of view: with 100 to 400 visible and a
        // height of 30, one at 70 has its middle at 85 and is above, while one at 90 has it at 105
        // and is seen.
        if (middle < begin || middle > end) {
            auto& hint = middle < begin ? above : below;
            // An empty optional is less than one with a value, so a button without news changes
            // nothing and of several the highest type remains.
            hint = std::max(hint, _scrollView->Nodes()[i]->Get<MenuWidget>()->News());
        }
    }
    const auto show = [](engine::ui::Widget& hint, const std::optional<Logic::Notification::Type>& type) {
        constexpr float FadeTime = 0.2f;
        if (type) {
            engine::Color color = Logic::Notification::GetTypeColor(*type);
            // Keeps the present alpha, so the new colour doesn't interrupt a fade. Without news
            // the colour isn't touched, and the hint fades out in its last one.
            color.A = hint.Alpha();
            hint.SetColor(color);
        }
        TweenAlpha::Begin(hint.Object(), FadeTime, type ? 1.0f : 0.0f);
    };
    // Tweens start only when the result differs from the last one; otherwise a new fade would
    // begin at each check. The members start as if news were shown, so a first result without news
    // fades the hints out.
    if (std::exchange(_hints, {above, below}) != std::pair(above, below)) {
        show(*_topHint, above);
        show(*_bottomHint, below);
    }
}
