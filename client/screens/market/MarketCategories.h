#pragma once

#include <string>

#include "engine/events/Signal.h"
#include "engine/objects/SceneObject.h"
#include "market/Category.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
class Sprite;
}
class KGridScrollView;
class KScrollView;

namespace UI::Market {

using Logic::Market::Category;

// A shelf of the market that can be chosen: a picture, where there is one, and a name.
class CategoryNodeWidget : public SelectableWidget {
public:
    void Set(std::string_view name, std::string_view icon = {});

    REFLECTED_COMPONENT(CategoryNodeWidget)

protected:
    void OnInit() override { ClickSound = UISound::ClickType::ButtonMedium; }

private:
    engine::Ref<engine::ui::Label> _name;
    engine::Ref<engine::ui::Sprite> _icon;
};

// The main categories in a grid, behind one entry for all of them and one for a search.
class MarketCategoriesWidget : public engine::Component {
public:
    engine::Signal<const Category::Main*> MainCategorySelected;  // null for all of them
    engine::Signal<> SearchSelected;

    void Init();  // once there are categories
    void SelectCategory(const Category::Main* category);

    void OnEnable() override { Init(); }

    REFLECTED_COMPONENT(MarketCategoriesWidget)

private:
    void OnClickCategory(int node);

    engine::Ref<KGridScrollView> _categories;
    std::string _viewAllText;
    std::string _viewAllIcon;
    std::string _searchText;
    std::string _searchIcon;
    bool _isInit = false;
};

// What a main category is parted into, behind an entry for all of it.
class MarketSubCatecoriesWidget : public engine::Component {
public:
    engine::Signal<const Category::Sub*> SubCategorySelected;  // null for all of them

    void SetCategory(const Category::Main* main) { SetCategory(main, false, nullptr); }
    void SetCategory(const Category::Main* main, const Category::Sub* current) { SetCategory(main, true, current); }
    void Deactivate();
    void TakeRoom(bool isChosen);
    engine::ui::Widget* Widget() const;

    REFLECTED_COMPONENT(MarketSubCatecoriesWidget)

private:
    void SetCategory(const Category::Main* main, bool isSelected, const Category::Sub* current);
    void AddNode(std::string_view name, bool isSelected, const Category::Sub* category);

    engine::Ref<engine::SceneObject> _titleWidget;
    engine::Ref<engine::ui::Label> _titleText;
    engine::Ref<KScrollView> _scrollView;
    engine::Ref<engine::SceneObject> _noData;
};
}
