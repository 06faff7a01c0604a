#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/UIBase.h"
#include "uikit/scroll/KInfiniteScrollView.h"

namespace UI::Control {
class IconTabList;
}
namespace engine::ui {
class Label;
class TextInput;
}
class SelectableButton;

namespace UI {

class PlayerInfoWidget;
class PlayerSearchSelectedWidget;

// Lets the player pick others: those whom he finds by name, his friends, or members of his tribe.
class PlayerSearchGroup : public UIBase {
public:
    enum class Mode { KnownPeople, MultipleSelection };
    enum class Tab { Search, Friends, Clan };
    using Callback = std::function<void(const std::vector<std::string>& entityIds)>;

    // At most `maxCount`, or any number for 0. Those of `disabled` cannot be picked.
    void OpenForMultiple(int maxCount, bool party, std::vector<std::string> disabled, Callback callback);

    // One of them, to whose home island the player wants to go.
    void OpenForKnownPeople(Callback callback);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(PlayerSearchGroup)

protected:
    void OnScreenResized() override;

private:
    void Open(Mode mode, std::string_view title);
    void SelectTab(Tab tab);
    void SearchClan(const std::string& name, const std::string& freq);
    void SearchAmong(std::vector<std::string> ids, const std::string& name, const std::string& freq);
    void Search();
    void SetResult(std::vector<std::string> ids);
    void ShowHeads(bool isShown);
    void Toggle(const std::string& id);
    void ShowSelection();
    void Confirm();

    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<UI::Control::IconTabList> _tabs;
    engine::Ref<engine::ui::TextInput> _nameInput;
    engine::Ref<SelectableButton> _searchButton;
    engine::Ref<engine::ui::Label> _resultLabel;   // how many there are
    engine::Ref<engine::ui::Label> _headerLabel1;  // over the columns
    engine::Ref<engine::ui::Label> _headerLabel2;
    engine::Ref<KInfiniteScrollView> _scrollView;
    engine::Ref<engine::ui::Label> _noData;
    engine::Ref<engine::ui::Label> _description;
    engine::Ref<SelectableButton> _confirm;
    KInfiniteScrollView::View<std::string, PlayerInfoWidget>* _view = nullptr;
    engine::Ref<KInfiniteScrollView> _selectedView;  // those who were picked
    KInfiniteScrollView::View<std::string, PlayerSearchSelectedWidget>* _picked = nullptr;

    Mode _mode = Mode::MultipleSelection;
    Tab _current = Tab::Search;
    int _version = 0;  // of the search: answers to older ones come too late
    int _maxSelection = 0;
    std::vector<std::string> _selected;
    std::vector<std::string> _disabled;
    Callback _callback;
};
}
