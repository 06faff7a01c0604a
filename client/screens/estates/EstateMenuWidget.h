#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "messages/buildings/Estate.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
class Sprite;
}
class KWidgetScrollView;
class SelectableButton;

// What the player can do with an estate: the way there, and below it the rest as a list. What he may not do stands at
// the end of it.
class EstateMenuWidget : public engine::Component {
public:
    enum class Menu { Timeline, Expand, Licenses, Remove, Extend, ClanInfo };
    using OwnerType = Shared::Estate::OwnerType;

    void SetTitle(std::string_view title);
    void SetButtonText(std::string_view text, std::function<void()> onClick);

    void MenuLoadBegin(OwnerType type, const Messages::EstateLicense& license);
    void AddMenu(Menu menu, std::function<void()> onClick);  // without an action it is disabled
    void MenuLoadEnd();

    static std::string_view ToString(OwnerType type, Menu menu);  // translated
    static std::string_view ToIcon(Menu menu);

    REFLECTED_COMPONENT(EstateMenuWidget)

private:
    void Init();

    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<SelectableButton> _confirmButton;
    engine::Ref<KWidgetScrollView> _scrollView;
    engine::Ref<engine::SceneObject> _menuBase;
    engine::Ref<engine::ui::Widget> _disableTitle;
    engine::Ref<engine::ui::Widget> _estateWarningWidget;
    engine::Ref<engine::ui::Label> _estateWarningText;

    ListObjectPool<class EstateMenuItem> _menuList;
    OwnerType _type = OwnerType::Invalid;
    bool _isExpiring = false;
    bool _isInit = false;
};

class EstateMenuItem : public SelectableWidget {
public:
    void Set(std::string_view icon, std::string_view text);

    REFLECTED_COMPONENT(EstateMenuItem)

private:
    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<engine::ui::Label> _textLabel;
};
