#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "crafting/RecipeSystem.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SelectableWidget.h"
#include "uikit/scroll/KInfiniteScrollView.h"

namespace engine::ui {
class Label;
class Sprite;
class TextInput;
}
class ItemIconTex;
class TweenerPlayer;

// One recipe or blueprint in the list. It is dim while the player can't make it.
class RecipeItemWidget : public SelectableWidget {
public:
    Crafting::CategoryItemPtr Item;

    void Set(const Crafting::CategoryItemPtr& item);

    REFLECTED_COMPONENT(RecipeItemWidget)

protected:
    void OnInit() override;
    void OnRefresh(State state) override;

private:
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<ItemIconTex> _icon;
    engine::Ref<engine::ui::Sprite> _newIcon;
    engine::Ref<TweenerPlayer> _likeIcon;
    engine::Ref<engine::ui::Sprite> _seasonIcon;
};

// Things under one title.
struct RecipeSubList {
    std::string Title;
    bool IsFavorites = false;
    bool InEntireCategory = false;  // the player looks at all categories
    std::vector<Crafting::CategoryItemPtr> Items;

    // Of all things together, a search finds those that the player likes among his favourites alone.
    std::vector<Crafting::CategoryItemPtr> Filtered(std::string_view searchText) const;
};

class RecipeSubListWidget : public engine::ui::Widget {
public:
    struct SelectInfo {
        std::string Id;
        bool InFavorites = false;  // it was picked there, not where it belongs
        friend bool operator==(const SelectInfo&, const SelectInfo&) = default;
    };
    engine::Signal<const SelectInfo&> RecipeClicked;

    void SetRecipes(int width, const RecipeSubList& subList, std::string_view searchText);
    void RefreshSelectState(const std::optional<SelectInfo>& selected);
    RecipeItemWidget* FindRecipe(std::string_view id) const;
    float OffsetOf(int position) const;  // of a row, from the top

    static int WidgetCountPerLine();

    void OnCreate() override;

    REFLECTED_COMPONENT(RecipeSubListWidget)

private:
    engine::Ref<engine::ui::Widget> _titleWidget;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Widget> _recipesContainer;
    engine::Ref<RecipeItemWidget> _recipeItemBase;
    ListObjectPool<RecipeItemWidget> _recipes;
    bool _isFavorites = false;
};

// What the player can make, under titles, with a field to search for names. One entry is selected, or none.
class RecipeListWidget : public engine::Component {
public:
    using SelectInfo = RecipeSubListWidget::SelectInfo;

    engine::Signal<> RecipeSelected;  // also when it was before, or none is

    void SetRecipes(std::vector<RecipeSubList> subLists, bool resetPosition);  // selects nothing, and tells nobody
    bool SelectRecipe(const std::optional<SelectInfo>& info);                  // false, and none, when it is not shown
    const std::optional<SelectInfo>& SelectedRecipe() const { return _selected; }
    Crafting::CategoryItemPtr GetCategoryItem(const std::optional<SelectInfo>& info) const;  // null if not listed now
    Crafting::CategoryItemPtr SelectedItem() const { return GetCategoryItem(_selected); }
    void ScrollToRecipe(const SelectInfo& info, bool instant);
    RecipeItemWidget* FindRecipe(std::string_view id) const;  // null while it is not in view
    void ClearSearchText();

    void OnCreate() override;

    REFLECTED_COMPONENT(RecipeListWidget)

private:
    void RefreshRecipeItems(bool resetPosition);
    void RefreshSelection(const std::optional<SelectInfo>& info);
    void OnSearch();

    engine::Ref<engine::ui::TextInput> _inputFilter;
    engine::Ref<Selectable> _clearButton;
    engine::Ref<KInfiniteScrollView> _recipeScrollView;
    engine::Ref<RecipeSubListWidget> _recipeSubListWidgetBase;
    engine::Ref<engine::ui::Label> _recipeNoData;

    std::vector<RecipeSubList> _subLists;
    KInfiniteScrollView::View<RecipeSubList, RecipeSubListWidget>* _recipeView = nullptr;  // of the scroll view
    std::optional<SelectInfo> _selected;
    std::string _searchText;  // what is listed; the field may hold more by now
};
