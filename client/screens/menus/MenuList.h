#pragma once

#include <optional>
#include <utility>
#include <vector>

#include "core/SimpleTimer.h"
#include "engine/events/Signal.h"
#include "menus/MenuSystem.h"
#include "uikit/ListObjectPool.h"
#include "uikit/Notification.h"

namespace engine::ui {
class Widget;
}
class KGridScrollView;
class MenuWidget;
class Selectable;

// The menus as buttons: a grid that scrolls, and a row of those that lead out of the game's world. Locked to the edge
// of the screen, all of them stand in one column; hints tell of news that is scrolled out of sight.
class MenuList : public engine::Component {
public:
    using MenuType = MenuSystem::MenuType;

    static const std::vector<MenuType> Menus;
    static const std::vector<MenuType> FixedMenus;

    engine::Signal<MenuType> MenuClicked;
    engine::Signal<> LockClicked;

    void Set();  // the buttons of the menus that can be opened now
    MenuWidget* FindMenuItem(MenuType type) const;
    void Reveal(MenuType type) { _toReveal = type; }  // scrolls there, as far as needed
    void Show(bool instant);
    void Hide();
    int Width() const;

    void OnCreate() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(MenuList)

private:
    MenuWidget* AddClick(engine::SceneObject& node);
    void FitHeight();
    void ShowHints();

    engine::Ref<KGridScrollView> _scrollView;
    engine::Ref<MenuWidget> _fixedMenu;  // the pattern of the row; none for a column that holds all
    engine::Ref<Selectable> _lockButton;
    engine::Ref<engine::ui::Widget> _topHint;
    engine::Ref<engine::ui::Widget> _bottomHint;

    ListObjectPool<MenuWidget> _fixedMenus;
    SimpleTimer _hintsDue{0.2f};
    std::optional<MenuType> _toReveal;
    float _fittedLength = -1;  // of the rows, when the height was fitted
    using Hint = std::optional<Logic::Notification::Type>;
    std::pair<Hint, Hint> _hints{Logic::Notification::Type::Normal, Logic::Notification::Type::Normal};  // as shown
};
