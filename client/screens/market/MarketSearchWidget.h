/*
 * Declares the panel where a buyer edits the conditions of a market search: text, tags, a price
 * range and a level range. Open takes the SearchOption by reference and the widget has only a bare
 * pointer for it, so the owner keeps the object and must keep it alive while the panel works on
 * it. Two signals lead back to the owner, one about visibility and one about searching.
 */
#pragma once

#include <array>
#include <functional>
#include <set>
#include <string>

#include "engine/events/Signal.h"
#include "engine/objects/SceneObject.h"
#include "uikit/ListObjectPool.h"

namespace Logic::Market {
class SearchOption;
}
namespace engine::ui {
class Label;
class TextInput;
class Widget;
}
class AnimationWidget;
class KWidgetScrollView;
class SelectableButton;
class SelectableWidget;
class VerticalLayoutWidget;

namespace UI::Market {

// Where a buyer says what he is looking for. It changes the conditions that it was opened with; the search itself is up
// to its owner.
class MarketSearchWidget : public engine::Component {
public:
    using SearchOption = Logic::Market::SearchOption;

    engine::Signal<bool> Enabled;  // whether it can be seen
    // Carries no conditions, so a listener has to read them from the option that it passed to
    // Open.
    engine::Signal<> SearchClicked;

    void Open(SearchOption& option);
    void Close();
    bool IsOpen() const { return _isOpen; }
    void Refresh();

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(MarketSearchWidget)

private:
    void Init();
    void FitToScreen();
    void SetToggleAsSelected(const SelectableWidget* field);
    void FillFilters();
    void OnClickTagWidget();
    void ApplySelectedTag(const std::set<std::string>& tags);
    void OnTextSelected(bool isSelected);
    void OnClickPriceWidget(SelectableWidget& field);
    // Serves both ends of the price range; isMin tells which end the value belongs to.
    void OnPriceInputConfirmed(bool isMin, std::int64_t value);
    void InitLevelButtons();
    void OnClickLevelTermButton(int step);
    void OnClickLevelClearButton();
    void OnClicked(const engine::SceneObject* clicked);
    void OnClickClearButton();

    engine::Ref<engine::ui::Label> _searchStatueLabel;
    engine::Ref<engine::ui::Label> _textCaption;
    engine::Ref<SelectableWidget> _textSearchWidget;
    engine::Ref<engine::ui::TextInput> _textInput;
    engine::Ref<SelectableWidget> _tagFieldWidget;
    engine::Ref<VerticalLayoutWidget> _tagHolder;
    engine::Ref<SelectableWidget> _minPriceWidget, _maxPriceWidget;
    engine::Ref<engine::ui::Label> _minPriceLabel, _maxPriceLabel;
    engine::Ref<engine::SceneObject> _levelContainer;
    engine::Ref<SelectableWidget> _minLevelWidget, _maxLevelWidget;
    engine::Ref<engine::ui::Label> _minLevelLabel, _maxLevelLabel;
    engine::Ref<engine::ui::Widget> _levelButtonContainer;
    engine::Ref<SelectableButton> _baseLevelButton;
    engine::Ref<SelectableButton> _clearButton;
    engine::Ref<SelectableButton> _searchButton;
    engine::Ref<KWidgetScrollView> _searchListScrollView;
    engine::Ref<AnimationWidget> _animWidget;
    engine::Ref<engine::ui::Widget> _plate;  // all of it lies on that

    ListObjectPool<SelectableButton> _levelButtons;         // the first one clears
    // The six slots match the six SelectableWidget references above: text, tags, two prices and
    // two levels. They start out null, and one more such field would need a larger array.
    std::array<SelectableWidget*, 6> _selectableWidgets{};  // of which one at a time is edited
    // Not owned; null until there is an option to edit.
    SearchOption* _searchOption = nullptr;
    bool _isInit = false;
    bool _isOpen = false;
};
}
