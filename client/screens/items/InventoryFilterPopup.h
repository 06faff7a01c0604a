#pragma once

#include <functional>
#include <set>
#include <string>

#include "items/info/TagSelectPopup.h"
#include "market/Category.h"
#include "uikit/ListObjectPool.h"

// One shelf of the market, as what items can be filtered by.
class InventoryCategoryWidget : public SelectableWidget {
public:
    using Category = Logic::Market::Category;

    void Set(const Category::Main& data, bool isSelected);
    const std::string& Id() const { return _id; }

    REFLECTED_COMPONENT(InventoryCategoryWidget)

private:
    engine::Ref<engine::ui::Label> _text;
    std::string _id;
};

// Lets the player choose which categories of items he wants to see, or leads on to the choice of tags.
class InventoryFilterPopup : public TooltipBase {
public:
    using Ids = std::set<std::string>;
    using OnApply = std::function<void(const Ids&)>;

    void Set(Ids selectedCategories, OnApply applyCategoryFilter);
    void SetTagSelector(Ids selectedTags, OnApply applyTag, Ids existingTags);

    bool DragLock() const override { return true; }

    REFLECTED_COMPONENT(InventoryFilterPopup)

protected:
    void OnAwake() override;
    void FillData() override;
    void UpdateLayout() override;

private:
    engine::Ref<SelectableButton> _confirmButton;
    engine::Ref<SelectableButton> _closeButton;
    engine::Ref<SelectableButton> _swapToTagSelectorButton;
    engine::Ref<InventoryCategoryWidget> _categoryBase;
    ListObjectPool<InventoryCategoryWidget> _categories;

    Ids _selectedCategories;
    OnApply _applyCategoryFilter;
    std::function<void()> _openTagSelector;
};
