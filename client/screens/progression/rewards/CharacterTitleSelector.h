#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/ui/Widget.h"
#include "ui/TooltipBase.h"
#include "uikit/RectLayout.h"
#include "uikit/scroll/KInfiniteScrollView.h"

namespace engine::ui {
class Label;
}
namespace StatisticsData {
class Title;
}
class SelectableButton;

// A title in the list, or none.
class CharacterTitleSelectorItem : public engine::ui::Widget {
public:
    engine::Signal<CharacterTitleSelectorItem&> Clicked;
    engine::Signal<CharacterTitleSelectorItem&> FavoriteClicked;
    const StatisticsData::Title* TargetTitle = nullptr;  // null for no title

    void Set(const StatisticsData::Title* targetTitle, bool isSelected, bool isFavorite);

    void OnCreate() override;

    REFLECTED_COMPONENT(CharacterTitleSelectorItem)

private:
    engine::Ref<engine::SceneObject> _checkSprite;
    engine::Ref<engine::ui::Label> _textLabel;
    engine::Ref<engine::SceneObject> _button;
    engine::Ref<engine::SceneObject> _favoriteButton;
    engine::Ref<engine::SceneObject> _favoriteButtonMark;
};

// Lets the player choose which of his titles he wears. Those that he has starred come first.
class CharacterTitleSelector : public TooltipBase {
public:
    // `confirmed` gets the id of the chosen one, empty for none.
    void Set(std::string selectedTitleId, std::function<void(const std::string&)> confirmed);

    REFLECTED_COMPONENT(CharacterTitleSelector)

protected:
    void OnAwake() override;
    void UpdateLayout() override;
    void OnShow() override;
    void OnHide() override;

private:
    using Title = const StatisticsData::Title*;

    void ToggleFavorite(const CharacterTitleSelectorItem& item);
    void UpdateFavoriteCount();

    engine::Ref<engine::ui::Label> _favoriteCountLabel;
    engine::Ref<KInfiniteScrollView> _scrollView;
    engine::Ref<SelectableButton> _confirmButton;
    KInfiniteScrollView::View<Title, CharacterTitleSelectorItem>* _view = nullptr;
    std::string _selectedTitleId;
    std::function<void(const std::string&)> _confirmed;
    bool _favoriteChanged = false;
};
