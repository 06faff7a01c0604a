#pragma once

#include <string>
#include <vector>

#include "ui/UIBase.h"
#include "uikit/Notification.h"
#include "uikit/scroll/KInfiniteScrollView.h"

namespace UI::Control {
class IconTabList;
}
namespace engine::ui {
class Label;
class TextInput;
class Widget;
}
class SelectableButton;

namespace UI {

class PlayerInfoWidget;

// The player's friends, those who want to be and those whom he would like to have, and whom he follows or blocks.
class SocialGroup : public UIBase, public Logic::Notification::INotificationable {
public:
    enum class MenuType { List, Add, Manage };

    std::string_view UriAttribute() const override { return "Social"; }
    Logic::Notification::Notification& GetNotification() override { return _notification; }  // who asks to be a friend

    void SelectMenuTab(MenuType type);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(SocialGroup)

protected:
    bool TryOpen() override;
    void OnScreenResized() override;
    bool TryClose() override;  // from a search back to the requests

private:
    enum class RowKind { Heading, Friend, BeRequested, WaitAccept, Found, Follow, Block };
    struct Row {
        RowKind Kind;
        std::string Text;  // the id of a player
    };

    void OnSocialUpdated();
    void Refresh(bool reset);
    void ShowSearchRow(bool isShown);
    void ShowRow(PlayerInfoWidget& node, const Row& row);
    std::vector<Row> FindRows() const;
    void Search();
    void EndSearch();
    void Announce(const std::string& entityId, std::string_view format, MenuType page);

    engine::Ref<UI::Control::IconTabList> _tabs;
    engine::Ref<engine::ui::Widget> _searchRow;
    engine::Ref<engine::ui::TextInput> _searchInput;
    engine::Ref<SelectableButton> _searchButton;
    engine::Ref<KInfiniteScrollView> _scrollView;
    engine::Ref<engine::ui::Label> _noData;
    engine::Ref<SelectableButton> _addButton;  // for somebody without friends
    KInfiniteScrollView::View<Row, PlayerInfoWidget>* _view = nullptr;

    MenuType _selectedMenu = MenuType::List;
    bool _isSearching = false;
    int _searches = 0;  // only the answer to the latest one counts
    std::vector<std::string> _found;
    Logic::Notification::Countable _notification{Logic::Notification::Type::Important,
                                                 Logic::Notification::ViewType::Count};
};
}
