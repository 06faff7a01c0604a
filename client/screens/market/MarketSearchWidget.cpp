/*
 * Edits a SearchOption that belongs to the caller. Open keeps a pointer to it, the fields and
 * popups write straight into it, and Refresh draws the fields from it again, so the option must
 * outlive the panel's use of it. The search button only signals that the search should start;
 * closing the panel otherwise doesn't undo what was set. At most one field is marked as selected
 * through SetToggleAsSelected, and the level buttons read that mark to learn which bound they
 * change.
 */
#include "market/MarketSearchWidget.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/TouchRouter.h"
#include "gamedata/Prototypes.h"
#include "items/Inventory.h"
#include "items/NumberInputPopup.h"
#include "items/TagFilter.h"
#include "items/info/ItemTagWidget.h"
#include "items/info/TagSelectPopup.h"
#include "market/Commodity.h"
#include "market/SearchOption.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/AnimationWidget.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/VerticalLayoutWidget.h"
#include "uikit/scroll/KScrollView.h"

using engine::ui::TouchRouter;
using L10N::T;
using Logic::Item::Inventory;
using Logic::Item::SingularTagFilter;
using Logic::Item::TagFilterBase;

namespace UI::Market {

REFLECT_COMPONENT(MarketSearchWidget, engine::Component,
                  FIELDS(_searchStatueLabel, _textCaption, _textSearchWidget, _textInput, _tagFieldWidget, _tagHolder,
                         _minPriceWidget, _maxPriceWidget, _minPriceLabel, _maxPriceLabel, _levelContainer,
                         _minLevelWidget, _maxLevelWidget, _minLevelLabel, _maxLevelLabel, _levelButtonContainer,
                         _baseLevelButton, _clearButton, _searchButton, _searchListScrollView, _animWidget, _plate),
                  CALLS())

namespace {
// Amounts to add, not levels to jump to: from an unset bound, 10 and then 5 give 15.
constexpr int LevelTerms[] = {1, 5, 10, 60};

// A range whose ends have crossed follows the one that was set.
template <class Range>
void KeepInOrder(Range& range, bool isMinSet) {
    // A missing bound is open and can't be crossed. If the minimum is set to 50 while the maximum
    // is 30, the maximum becomes 50; if the maximum is set to 30 while the minimum is 50, the
    // minimum becomes 30.
    if (range.Min && range.Max && *range.Max < *range.Min)
        (isMinSet ? range.Max : range.Min) = isMinSet ? range.Min : range.Max;
}
}

void MarketSearchWidget::Init() {
    // Open calls this every time, and a second run would add each click handler again.
    if (std::exchange(_isInit, true))
        return;
    _selectableWidgets = {_textSearchWidget, _tagFieldWidget, _minPriceWidget,
                          _maxPriceWidget,   _minLevelWidget, _maxLevelWidget};
    _animWidget->SetAlpha(0, false);
    InitLevelButtons();
    _textInput->SetPlaceholder(T::_("아이템 이름을 입력하세요"));
    _textInput->Selected.Add(*this, &MarketSearchWidget::OnTextSelected);
    _tagFieldWidget->Clicked.Add(*this, &MarketSearchWidget::OnClickTagWidget);
    for (SelectableWidget* field : {_minPriceWidget.Get(), _maxPriceWidget.Get()})
        field->Clicked.Add(*this, [this, field] { OnClickPriceWidget(*field); });
    // Level fields open no popup: being selected is what directs the level buttons to them.
    for (SelectableWidget* field : {_minLevelWidget.Get(), _maxLevelWidget.Get()})
        field->Clicked.Add(*this, [this, field] { SetToggleAsSelected(field); });
    _clearButton->Clicked.Add(*this, &MarketSearchWidget::OnClickClearButton);
    _searchButton->Clicked.Add(*this, [this] {
        // Comes before the signal because typed text reaches SearchKeyword only when the input
        // loses its selection, in OnTextSelected.
        _textInput->SetIsSelected(false);
        SearchClicked();
        Close();
    });
}

void MarketSearchWidget::Open(SearchOption& option) {
    Init();  // hides the panel
    // Must be set before the object is activated, because OnEnable turns the object off again
    // while the panel doesn't count as open.
    _isOpen = true;
    _searchOption = &option;
    Object().SetActive(true);
    _textCaption->SetText(option.MainCategory ? T::_("결과 내 검색") : T::_("이름"));
    _animWidget->SetAlpha(1);
    FitToScreen();
    Refresh();
    SetToggleAsSelected(nullptr);
    _searchListScrollView->ResetPosition();
}

// A card in the middle of a wide screen; an upright one leaves it a margin.
void MarketSearchWidget::FitToScreen() {
    constexpr int Widest = 760, Margin = 24;
    // Half the width goes to either side. A screen 1080 wide gives 380, from the limit of 760; one
    // 600 wide gives 276, from 600 less two margins.
    const int half = std::min(Widest, UIManager::ScreenWidth() - 2 * Margin) / 2;
    _plate->Anchor.Left.Absolute = -half;
    _plate->Anchor.Right.Absolute = half;
    UIUtility::UpdateAnchors(&Object());
}

void MarketSearchWidget::Close() {
    _isOpen = false;
    // The object stays active here, so the fade can be seen.
    _animWidget->SetAlpha(0);
}

void MarketSearchWidget::OnEnable() {
    UIManager::ScreenResized.Add(*this, &MarketSearchWidget::FitToScreen);
    TouchRouter::Clicked.Add(*this, [this](engine::SceneObject* clicked) { OnClicked(clicked); });
    Enabled(true);
    // Reached when the object is activated by something other than Open, such as its parent.
    if (!_isOpen)
        Object().SetActive(false);
}

void MarketSearchWidget::OnDisable() {
    UIManager::ScreenResized.Remove(*this);
    TouchRouter::Clicked.Remove(*this);
    Enabled(false);
    // Hidden at once, as nothing would be seen of a fade. Clearing _isOpen below keeps the panel
    // from coming back when its parent is shown again.
    if (_isInit && _animWidget)
        _animWidget->SetAlpha(0, false);
    _isOpen = false;
}

// Null clears every mark, since no widget in the list equals it.
void MarketSearchWidget::SetToggleAsSelected(const SelectableWidget* field) {
    for (SelectableWidget* widget : _selectableWidgets)
        widget->SetSelected(widget == field);
}

void MarketSearchWidget::Refresh() {
    const SearchOption& option = *_searchOption;
    _searchStatueLabel->SetText(option.MainCategory
                                    ? T::_("{0}/{1}", option.MainCategory->Name(),
                                           option.SubCategory ? option.SubCategory->Name() : T::_("전체"))
                                    : std::string(T::_("전체 검색")));
    _textInput->SetValue(option.SearchKeyword);
    // The text for an unset bound is only for show; the bound in the option stays empty.
    const auto price = [&](const std::optional<std::int64_t>& bound, std::string_view unset) {
        return bound ? Inventory::CurrencyFormat(*bound, option.Price.Currency) : std::string(unset);
    };
    _minPriceLabel->SetText(price(option.Price.Min, "1"));
    _maxPriceLabel->SetText(price(option.Price.Max, "∞"));
    _minLevelLabel->SetText(T::Format("{0:lv:}", option.Level.Min.value_or(1)));
    _maxLevelLabel->SetText(option.Level.Max ? T::Format("{0:lv:}", *option.Level.Max) : T::Format("{0:lv:}", "∞"));
    FillFilters();
}

// --- Names and tags

void MarketSearchWidget::OnTextSelected(bool isSelected) {
    // The input can report a change before the first Open, when there is no option to write to.
    if (!_searchOption)
        return;
    SetToggleAsSelected(isSelected ? _textSearchWidget.Get() : nullptr);
    // The keyword is taken over when the input is left, not with each letter.
    if (!isSelected) {
        _searchOption->SearchKeyword = _textInput->Value();
        Refresh();
    }
    _searchListScrollView->MoveTo(0, false);
}

void MarketSearchWidget::FillFilters() {
    // Pairs a chip's name with its own way of removal, so that the prototype, materials and tags
    // can share one list of chips.
    struct Entry {
        std::string Name;
        std::function<void()> Remove;
    };
    std::vector<Entry> entries;
    if (const auto variants = Yaml::PrototypeYaml::Get(_searchOption->Prototype); variants && !variants->empty())
        entries.push_back({variants->front().Name, [this] { _searchOption->Prototype.clear(); }});
    // Pointers to the option's own lists, so that removing a chip changes the option and not a
    // copy. Each handler also holds its filter by value, which keeps it alive while it is being
    // removed.
    for (SearchOption::Filters* filters : {&_searchOption->Materials, &_searchOption->Tags})
        for (const auto& filter : *filters)
            entries.push_back({filter->GetName(), [filters, filter] { filters->Remove(*filter); }});
    _tagHolder->SetGrids<ItemTagWidget>(entries, [this](const Entry& entry, ItemTagWidget& chip, int) {
        // The removal is copied into the chip's handler because the entries are gone once this
        // method returns.
        chip.Set(entry.Name, [this, remove = entry.Remove] {
            remove();
            FillFilters();
        });
    });
    _tagHolder->UpdateLayout();
    _searchListScrollView->Reposition(false, true);
}

void MarketSearchWidget::OnClickTagWidget() {
    auto* popup = UIManager::Popup() ? UIManager::Popup()->Tooltip<TagSelectPopup>() : nullptr;
    if (!popup || _tagFieldWidget->Suppressed())
        return;
    std::set<std::string> chosen;
    // The popup works with single tags by id, so other kinds of filter are not handed to it.
    for (const auto& filter : _searchOption->Tags)
        if (const auto* single = dynamic_cast<const SingularTagFilter*>(filter.get()))
            chosen.insert(single->Id);
    SetToggleAsSelected(_tagFieldWidget);
    // The popup can outlast this panel, so the result is dropped if the panel is gone.
    popup->Set(std::move(chosen), [self = engine::Ref(this)](const std::set<std::string>& tags) {
        if (self)
            self->ApplySelectedTag(tags);
    });
    popup->Show(engine::Vec2(0));
}

void MarketSearchWidget::ApplySelectedTag(const std::set<std::string>& tags) {
    // Takes out just the kind of filter that the popup was given and then adds its result. Other
    // filters stay, and an empty result leaves no single tags.
    _searchOption->Tags.RemoveIf(
        [](const TagFilterBase& filter) { return dynamic_cast<const SingularTagFilter*>(&filter) != nullptr; });
    for (const std::string& tag : tags)
        _searchOption->Tags.Add(std::make_shared<SingularTagFilter>(tag, 1));
    FillFilters();
    SetToggleAsSelected(nullptr);
}

// --- Prices

void MarketSearchWidget::OnClickPriceWidget(SelectableWidget& field) {
    auto* popup = UIManager::Popup() ? UIManager::Popup()->Tooltip<NumberInputPopup>() : nullptr;
    if (!popup)
        return;
    SetToggleAsSelected(&field);
    // Worked out now and handed on by value, so that the later answer knows its bound whatever is
    // selected by then.
    const bool isMin = &field == _minPriceWidget.Get();
    const auto& price = _searchOption->Price;
    popup->AddOnFinished([self = engine::Ref(this)] {
        if (self)
            self->SetToggleAsSelected(nullptr);
    });
    // An unset bound is offered as 0, and OnPriceInputConfirmed turns 0 back into unset, so
    // confirming without a change keeps it unset.
    popup->Show((isMin ? price.Min : price.Max).value_or(0), Inventory::Currency::TStone, T::_("가격 설정"),
                [self = engine::Ref(this), isMin](std::int64_t value) {
                    if (self)
                        self->OnPriceInputConfirmed(isMin, value);
                },
                Logic::Market::Commodity::HighestPrice);
}

void MarketSearchWidget::OnPriceInputConfirmed(bool isMin, std::int64_t value) {
    auto& price = _searchOption->Price;
    (isMin ? price.Min : price.Max) = value > 0 ? std::optional(value) : std::nullopt;
    // If 5000 is entered as the minimum while the maximum is 3000, the maximum becomes 5000 as
    // well.
    KeepInOrder(price, isMin);
    Refresh();
}

// --- Levels

void MarketSearchWidget::InitLevelButtons() {
    constexpr int Gap = 5;
    _levelButtons.SetBase(_baseLevelButton);
    _levelButtons.SetUseBase(true);
    _levelButtons.Init();
    // One button for each step and one in front that clears: 5 in all.
    const int count = static_cast<int>(std::size(LevelTerms)) + 1;
    _levelButtons.Set(count);
    for (int i = 0; i < count; ++i) {
        SelectableButton& button = *_levelButtons[i];
        if (i == 0) {
            button.SetIcon("market_icon_refresh_small");
            button.Clicked.Add(*this, &MarketSearchWidget::OnClickLevelClearButton);
        } else {
            // Button 0 clears, so button 1 takes the first step.
            const int step = LevelTerms[i - 1];
            button.SetText(engine::Concat(step));
            button.Clicked.Add(*this, [this, step] { OnClickLevelTermButton(step); });
        }
    }
    _levelButtonContainer->Changed.Add(*this, [this, count, width = 0](engine::ui::Widget* strip) mutable {
        // The handler remembers the last width in its own capture, so changes that leave the width
        // alone don't place the buttons again.
        if (std::exchange(width, strip->Width()) == strip->Width())
            return;
        // There is one gap fewer than there are buttons. With 5 buttons in a strip 520 wide this
        // is (520 - 25 + 5) / 5 = 100, and 5 times 100 plus 4 gaps of 5 fills the strip.
        const int buttonWidth = (strip->Width() - Gap * count + Gap) / count;
        std::vector<engine::ui::Widget*> buttons;
        for (SelectableButton* button : _levelButtons) {
            button->SetDimensions(buttonWidth, button->Widget()->Height());
            buttons.push_back(button->Widget());
        }
        UIUtility::WidgetsReposition(buttons, *strip, {1, 0, 0}, Gap);
    });
}

void MarketSearchWidget::OnClickLevelTermButton(int step) {
    auto& level = _searchOption->Level;
    // Unless the maximum is selected, the step goes to the minimum, which is then marked so that
    // further steps visibly go there too.
    const bool isMax = _maxLevelWidget->Selected();
    if (!isMax)
        SetToggleAsSelected(_minLevelWidget);
    auto& bound = isMax ? level.Max : level.Min;
    // Counts from 0 although an unset minimum is shown as 1, so the first press of 10 gives 10 and
    // not 11.
    bound = bound.value_or(0) + step;
    KeepInOrder(level, !isMax);
    Refresh();
}

void MarketSearchWidget::OnClickLevelClearButton() {
    // Clears the selected bound only, or both if neither is selected.
    const bool isMin = _minLevelWidget->Selected(), isMax = _maxLevelWidget->Selected();
    if (!isMin)
        _searchOption->Level.Max.reset();
    if (!isMax)
        _searchOption->Level.Min.reset();
    Refresh();
}

// Whoever touches something else has set the level.
void MarketSearchWidget::OnClicked(const engine::SceneObject* clicked) {
    // Hears of clicks all over the interface. One within the level area must keep the selection,
    // or the level buttons would lose their bound; a null object counts as outside.
    if (!_isInit || (!_minLevelWidget->Selected() && !_maxLevelWidget->Selected()) ||
        (clicked && clicked->IsBelow(*_levelContainer)))
        return;
    // Only the level fields are cleared, so another field selected by the same touch keeps its
    // mark.
    _minLevelWidget->SetSelected(false);
    _maxLevelWidget->SetSelected(false);
    Refresh();
}

// Tags and materials stay: they are taken back one by one.
void MarketSearchWidget::OnClickClearButton() {
    // Everything not moved over, categories included, falls back to its default. The result is
    // assigned to the existing object because the caller and the chips' handlers point to it.
    SearchOption kept;
    kept.Tags = std::move(_searchOption->Tags);
    kept.Materials = std::move(_searchOption->Materials);
    *_searchOption = std::move(kept);
    Refresh();
}
}
