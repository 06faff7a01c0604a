#pragma once

#include <string_view>
#include <vector>

#include "engine/objects/Component.h"
#include "items/CategoryItem.h"

namespace UI::Control {
class IconTabList;
}

// The categories of what can be made, behind a first entry for all of them.
class CategoryListWidget : public engine::Component {
public:
    using CategoryPtr = Crafting::CategoryPtr;

    engine::Signal<> CategorySelected;  // also when it was selected already

    void ResetCategories(std::vector<CategoryPtr> categories);
    bool SelectCategory(std::string_view id);  // empty for all; false when there is no such entry
    const CategoryPtr& SelectedCategory() const { return _selected; }  // null for all
    void Reveal(std::string_view id);
    engine::SceneObject* FindCategory(std::string_view id) const;  // its entry; null for none

    void OnFirstFrame() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(CategoryListWidget)

private:
    int IndexOf(std::string_view id) const;
    void Select(int index);
    void RefreshMarks();

    engine::Ref<UI::Control::IconTabList> _tabs;
    std::vector<CategoryPtr> _categories;  // null for the first one
    CategoryPtr _selected;
};
