/*
 * Lets the player tick market categories in a two-column popup and hands the chosen ids to a
 * callback when he confirms. The choice is kept in a set of the popup's own, so closing it without
 * confirming leaves the caller's filter as it was. Set prepares an opening and clears the way to
 * the tag popup, which SetTagSelector may then add.
 */
#include "items/InventoryFilterPopup.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "market/MarketSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"

REFLECT_COMPONENT(InventoryCategoryWidget, SelectableWidget, FIELDS(_text), CALLS())
REFLECT_COMPONENT(InventoryFilterPopup, TooltipBase,
                  FIELDS(_confirmButton, _closeButton, _swapToTagSelectorButton, _categoryBase), CALLS())

void InventoryCategoryWidget::Set(const Category::Main& data, bool isSelected) {
    _id = data.Id;
    _text->SetText(data.Name());
    SetSelected(isSelected);
}

void InventoryFilterPopup::OnAwake() {
    _categories.SetBase(_categoryBase);
    _categories.Init([this](InventoryCategoryWidget& category) {
        category.Clicked.Add(*this, [this, &category] {
            // erase returns how many ids it removed, so 0 means that the category was not chosen
            // and the click chooses it.
            const bool isChosen = _selectedCategories.erase(category.Id()) == 0;
            if (isChosen)
                _selectedCategories.insert(category.Id());
            category.SetSelected(isChosen);
        });
    });
    _confirmButton->SetText(L10N::T::_("필터적용"));
    _confirmButton->Clicked.Add(*this, [this] {
        // The callback is copied first, so it stays alive even if the call leads to Set and
        // replaces the member.
        if (const OnApply apply = _applyCategoryFilter)
            apply(_selectedCategories);
        Hide();
    });
    _closeButton->SetText(L10N::T::_("해제"));
    _closeButton->Clicked.Add(*this, [this] { Hide(); });
    _swapToTagSelectorButton->Clicked.Add(*this, [this] {
        Hide();
        if (_openTagSelector)
            _openTagSelector();
    });
}

void InventoryFilterPopup::Set(Ids selectedCategories, OnApply applyCategoryFilter) {
    _selectedCategories = std::move(selectedCategories);
    _applyCategoryFilter = std::move(applyCategoryFilter);
    _openTagSelector = {};
}

// The sets are captured by value because the tag popup opens later, when the caller's own may be
// gone.
void InventoryFilterPopup::SetTagSelector(Ids selectedTags, OnApply applyTag, Ids existingTags) {
    _openTagSelector = [selectedTags = std::move(selectedTags), applyTag = std::move(applyTag),
                        existingTags = std::move(existingTags)] {
        auto* tags = UIManager::Popup()->Tooltip<TagSelectPopup>();
        if (!tags)
            return;
        tags->Set(selectedTags, applyTag, &existingTags);
        tags->Show();
    };
}

void InventoryFilterPopup::FillData() {
    const auto& shelves = MarketSystem::Instance().CategoryYamlData();
    _categories.BeginLoad();
    for (const auto& shelf : shelves)
        _categories.GetNext()->Set(shelf.MainCategory, _selectedCategories.contains(shelf.MainCategory.Id));
    _categories.EndLoad();
    // Hidden unless SetTagSelector was called after the last Set.
    _swapToTagSelectorButton->Object().SetActive(static_cast<bool>(_openTagSelector));
}

// Two columns, as high as they need to be.
void InventoryFilterPopup::UpdateLayout() {
    constexpr int Columns = 2, Gap = 12, Edge = 24, Buttons = 104;
    const int width = _categoryBase->Widget()->Width(), height = _categoryBase->Widget()->Height();
    // Rounds up, so 5 categories take 3 rows.
    const int rows = (_categories.Count() + Columns - 1) / Columns;
    Widget().SetDimensions(Columns * width + (Columns - 1) * Gap + 2 * Edge, rows * (height + Gap) + Edge + Buttons);
    // Positions count from the popup's centre. With widgets 200 wide the popup is 460 wide, so the
    // columns lie at -230 + 24 + 100 = -106 and at 106.
    const auto left = static_cast<float>(-Widget().Width() / 2 + Edge + width / 2);
    const auto top = static_cast<float>(Widget().Height() / 2 - Edge - height / 2);
    for (int i = 0; i < _categories.Count(); ++i)
        _categories[i]->Place().SetLocalPosition({left + static_cast<float>(i % Columns * (width + Gap)),
                                                  top - static_cast<float>(i / Columns * (height + Gap)), 0});
    UIUtility::UpdateAnchors(&Object());
}
