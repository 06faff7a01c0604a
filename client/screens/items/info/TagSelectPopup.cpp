/*
 * Lets the player pick tags from a searchable grid and hands the chosen set to a callback when the
 * popup hides. OnAwake collects the searchable tags and builds the grid; Set then brings the
 * earlier choice, the callback and an optional limit on what is offered. The grid and the row of
 * chips both show _selectedTags, so whatever changes that set has to refresh both. Confirming and
 * closing both end in OnHide, which gives the answer.
 */
#include "items/info/TagSelectPopup.h"

#include <algorithm>

#include "core/StringExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "gamedata/Tags.h"
#include "items/TagData.h"
#include "items/info/ItemTagWidget.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/RectLayout.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KScrollView.h"

REFLECT_COMPONENT(TagButtonWidget, SelectableWidget, FIELDS(_label), CALLS())
REFLECT_COMPONENT(TagSelectPopup, TooltipBase,
                  FIELDS(_layout, _selectedTagScroll, _entireTagScroll, _selectedTagWidget, _textInput,
                         _removeSearchLabelButton, _confirmButton, _closeButton),
                  CALLS())

using Logic::Item::TagData;

void TagButtonWidget::Set(std::string_view text, bool isChosen) {
    _label->SetText(text);
    SetSelected(isChosen);
}

void TagSelectPopup::OnAwake() {
    RaisePanels();
    InitTags();
    _tagScrollView = &_entireTagScroll->Initialize<std::string, TagButtonWidget>(
        [this](TagButtonWidget& button, const std::string& tag) {
            button.Set(NameOf(tag), _selectedTags.contains(tag));
        },
        [this](TagButtonWidget& button) {
            // The grid may show other tags in the same button later, so the tag is looked up by
            // the button's index at the moment of the click.
            button.Clicked.Add(*this, [this, &button] {
                const int index = _tagScrollView->IndexOf(button);
                if (index >= 0)
                    OnClickTagButton(_tagScrollView->Items()[static_cast<std::size_t>(index)]);
            });
        });
    // UpdateSelectedTagsWidget suppresses this button while nothing is chosen, so confirming needs
    // at least one tag.
    _confirmButton->Clicked.Add(*this, [this] {
        if (!_confirmButton->Suppressed())
            Hide();
    });
    // Closing drops the choice before hiding, so the callback receives an empty set and not the
    // one passed to Set.
    _closeButton->Clicked.Add(*this, [this] {
        _selectedTags.clear();
        Hide();
    });
    _textInput->SetPlaceholder(L10N::T::_("속성 검색"));
    _textInput->Submitted.Add(*this, &TagSelectPopup::Search);
    _removeSearchLabelButton->Clicked.Add(*this, &TagSelectPopup::EndSearch);
}

void TagSelectPopup::InitTags() {
    const auto& table = Yaml::TagYaml::Instance();
    if (!table)
        return;
    std::vector<std::pair<std::string, const Yaml::Tag*>> tags;
    for (const auto& [id, tag] : *table)
        if (tag.Visible && !tag.Unsearchable)
            tags.emplace_back(id, &tag);
    // Higher grades come first, and the id decides between equal ones, which keeps the order the
    // same each time.
    std::ranges::sort(tags, [](const auto& a, const auto& b) {
        return a.second->Grade != b.second->Grade ? a.second->Grade > b.second->Grade : a.first < b.first;
    });
    Tags names;
    for (const auto& [id, tag] : tags) {
        _entireTags.push_back(id);
        // If two ids share a name, the insert fails for the second. Only that one is marked and
        // gets the longer name from NameOf; the first keeps the short one.
        if (!names.insert(TagData::GetTagName(id)).second)
            _duplicatedNameTags.insert(id);
    }
}

std::string TagSelectPopup::NameOf(const std::string& tag) const {
    return _duplicatedNameTags.contains(tag) ? TagData::GetTagNameAndPurpose(tag) : TagData::GetTagName(tag);
}

// OnAwake must have run before this, since EndSearch fills the grid that is created there. A null
// tagsToShow offers all searchable tags; an empty set offers none.
void TagSelectPopup::Set(Tags searchOption, std::function<void(const Tags&)> hidePopupCalled, const Tags* tagsToShow) {
    _selectedTags = std::move(searchOption);
    _onOk = std::move(hidePopupCalled);
    _avaliableTags = _entireTags;
    if (tagsToShow)
        std::erase_if(_avaliableTags, [tagsToShow](const std::string& tag) { return !tagsToShow->contains(tag); });
    EndSearch();
}

void TagSelectPopup::OnHide() {
    TooltipBase::OnHide();
    // The callback is taken out before it is called, so it answers once for each Set, and a new
    // one that is set during the call is not lost.
    if (const auto onOk = std::exchange(_onOk, {}))
        onOk(_selectedTags);
}

void TagSelectPopup::UpdateTagsScroll(std::vector<std::string> list) {
    _tagScrollView->SetList(std::move(list));
    _entireTagScroll->ResetPosition();
}

// --- Searching by name

void TagSelectPopup::Search() {
    const std::string_view text = Utils::Extensions::Trim(_textInput->Value());
    if (text.empty())
        return;
    std::vector<std::string> found;
    // Only the plain name is searched, not the purpose that NameOf may add. The search starts from
    // the offered tags, not from the last result, so a second search doesn't narrow the first.
    for (const std::string& tag : _avaliableTags)
        if (Utils::Extensions::ContainsIgnoreCase(TagData::GetTagName(tag), text))
            found.push_back(tag);
    // The button that ends the search appears only if the search left something out.
    _removeSearchLabelButton->Object().SetActive(found.size() < _avaliableTags.size());
    UpdateTagsScroll(std::move(found));
}

void TagSelectPopup::EndSearch() {
    _textInput->SetIsSelected(false);
    _textInput->SetValue("");
    _removeSearchLabelButton->Object().SetActive(false);
    UpdateTagsScroll(_avaliableTags);
}

// --- The choice

void TagSelectPopup::OnClickTagButton(const std::string& tag) {
    // A click toggles: erase returns 0 if the tag was not chosen, and then it is added.
    if (_selectedTags.erase(tag) == 0)
        _selectedTags.insert(tag);
    _tagScrollView->Redraw();
    UpdateSelectedTagsWidget();
    _selectedTagScroll->MoveToVisibleArea(_selectedTagScroll->Nodes().Count() - 1, false);
}

void TagSelectPopup::UpdateSelectedTagsWidget() {
    constexpr int HeightWithTags = 76, HeightWithout = 14;
    auto& nodes = _selectedTagScroll->Nodes();
    nodes.BeginLoad();
    for (const std::string& tag : _selectedTags)
        nodes.GetNext()->Get<ItemTagWidget>()->Set(NameOf(tag), [this, tag] {
            _selectedTags.erase(tag);
            _tagScrollView->Redraw();
            UpdateSelectedTagsWidget();
        });
    nodes.EndLoad();
    _selectedTagWidget->SetHeight(_selectedTags.empty() ? HeightWithout : HeightWithTags);
    _confirmButton->SetSuppressed(_selectedTags.empty());
    UpdateLayout();
}

void TagSelectPopup::UpdateLayout() {
    static constexpr int Largest = 960;
    // Three quarters of the screen, at most 960: a length of 1000 gives 750, one of 1920 would
    // give 1440 and is cut to 960.
    const auto share = [](int length) { return static_cast<float>(std::min(length * 3 / 4, Largest)); };
    const engine::Vec2 size = _layout->UpdateLayout(share(UIManager::ScreenWidth()), share(UIManager::ScreenHeight()));
    Widget().SetDimensions(static_cast<int>(size.x), static_cast<int>(size.y));
    UIUtility::UpdateAnchors(&Object());
    _selectedTagScroll->Reposition();
}
