#pragma once

#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "ui/TooltipBase.h"
#include "uikit/SelectableWidget.h"
#include "uikit/scroll/KGridInfiniteScrollView.h"

namespace engine::ui {
class Label;
class TextInput;
}
class KScrollView;
class RectLayoutComponent;
class SelectableButton;

// A tag that can be chosen, in the grid of all.
class TagButtonWidget : public SelectableWidget {
public:
    void Set(std::string_view text, bool isChosen);

    REFLECTED_COMPONENT(TagButtonWidget)

private:
    engine::Ref<engine::ui::Label> _label;
};

// Lets the player choose tags to filter by. The answer comes when it hides: what he chose, or nothing when he closed
// it.
//
//   auto* popup = UIManager::Popup()->Tooltip<TagSelectPopup>();
//   popup->Set({"wood"}, [](const TagSelectPopup::Tags& chosen) { ... });
//   popup->Show();
class TagSelectPopup : public TooltipBase {
public:
    using Tags = std::set<std::string>;

    void Set(Tags searchOption, std::function<void(const Tags&)> hidePopupCalled, const Tags* tagsToShow = nullptr);

    bool DragLock() const override { return true; }

    REFLECTED_COMPONENT(TagSelectPopup)

protected:
    void OnAwake() override;
    void FillData() override { UpdateSelectedTagsWidget(); }
    void UpdateLayout() override;
    void OnHide() override;

private:
    void InitTags();
    std::string NameOf(const std::string& tag) const;
    void OnClickTagButton(const std::string& tag);
    void UpdateSelectedTagsWidget();
    void UpdateTagsScroll(std::vector<std::string> list);
    void Search();
    void EndSearch();

    engine::Ref<RectLayoutComponent> _layout;
    engine::Ref<KScrollView> _selectedTagScroll;
    engine::Ref<KGridInfiniteScrollView> _entireTagScroll;
    engine::Ref<engine::ui::Widget> _selectedTagWidget;
    engine::Ref<engine::ui::TextInput> _textInput;
    engine::Ref<SelectableWidget> _removeSearchLabelButton;
    engine::Ref<SelectableButton> _confirmButton;
    engine::Ref<SelectableButton> _closeButton;

    std::function<void(const Tags&)> _onOk;
    std::vector<std::string> _entireTags;  // the best first
    std::vector<std::string> _avaliableTags;
    Tags _duplicatedNameTags;  // another tag of that name comes before
    Tags _selectedTags;
    KGridInfiniteScrollView::View<std::string, TagButtonWidget>* _tagScrollView = nullptr;
};
