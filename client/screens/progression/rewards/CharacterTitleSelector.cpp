/*
 * Lets the player choose a character title and mark favorites. Set takes the current title's id
 * and a callback; clicks on rows change just the id held here, and the callback hears of it on
 * confirmation. Favorites work differently: they change at once and are saved when the popup
 * hides, confirmed or not. OnAwake creates the list view, so it has to run before Set.
 */
#include "progression/rewards/CharacterTitleSelector.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "progression/StatisticsSystem.h"
#include "progression/Title.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/BlurController.h"
#include "uikit/SelectableButton.h"

using engine::ui::EventListener;
using L10N::T;
using StatisticsData::Title;

REFLECT_COMPONENT(CharacterTitleSelectorItem, engine::ui::Widget,
                  FIELDS(_checkSprite, _textLabel, _button, _favoriteButton, _favoriteButtonMark), CALLS())
REFLECT_COMPONENT(CharacterTitleSelector, TooltipBase, FIELDS(_favoriteCountLabel, _scrollView, _confirmButton),
                  CALLS())

namespace {
// Turning the blur on and off must use the same key.
constexpr std::string_view BlurKey = "CharacterTitleSelector";
}

void CharacterTitleSelectorItem::OnCreate() {
    // The row changes nothing itself. It reports the click, and the selector updates its state and
    // redraws.
    EventListener::Get(*_button).Clicked.Add(*this, [this](engine::SceneObject*) { Clicked(*this); });
    EventListener::Get(*_favoriteButton).Clicked.Add(*this, [this](engine::SceneObject*) { FavoriteClicked(*this); });
}

// A null title makes the row for wearing no title: it shows a hint on how to earn one and has no
// favorite button.
void CharacterTitleSelectorItem::Set(const Title* targetTitle, bool isSelected, bool isFavorite) {
    TargetTitle = targetTitle;
    if (targetTitle)
        _textLabel->SetText(engine::Concat(targetTitle->Name(), "\n[size=4] [/size]\n[size=20][777163]",
                                           targetTitle->Description(),
                                           "[-][/size]\n[size=9] [/size]\n[size=22][FFFFFF7F]",
                                           T::_("{0:l:{}|, }", targetTitle->GetAbilityModifiersText())));
    else
        _textLabel->SetText(engine::Concat(T::_("칭호 없음"), "\n[size=4] [/size]\n[size=20][777163]",
                                           T::_("진로 가이드를 완료해 칭호를 획득해 보세요!")));
    constexpr int LowestRow = 120, Room = 40;
    // A text 100.2 high gives 101 + 40 = 141; one of 70 gives 110 and is raised to 120.
    SetHeight(std::max(LowestRow, static_cast<int>(std::ceil(_textLabel->PrintedSize().y)) + Room));
    UIUtility::UpdateAnchors(&Object());
    _favoriteButton->SetActive(targetTitle);
    _checkSprite->SetActive(isSelected);
    _favoriteButtonMark->SetActive(isFavorite);
}

void CharacterTitleSelector::OnAwake() {
    RaisePanels();
    _confirmButton->SetText(T::_("확인"));
    _confirmButton->Clicked.Add(*this, [this] {
        // The callback is optional. It receives an empty id when the player chose no title, and it
        // runs before the popup hides.
        if (_confirmed)
            _confirmed(_selectedTitleId);
        Hide();
    });
    _view = &_scrollView->Initialize<Title, CharacterTitleSelectorItem>(
        [this](CharacterTitleSelectorItem& item, const Title& title) {
            // The row without a title counts as selected when the id is empty, so the check mark
            // has a place then too.
            item.Set(title, title ? title->Id == _selectedTitleId : _selectedTitleId.empty(),
                     title && StatisticsData::Title::IsFavorite(title->Id));
        },
        [this](CharacterTitleSelectorItem& item) {
            // Handlers are added here and not in the drawing function above, which runs again on
            // redraws and would add them repeatedly.
            item.Clicked.Add(*this, [this](CharacterTitleSelectorItem& clicked) {
                _selectedTitleId = clicked.TargetTitle ? clicked.TargetTitle->Id : std::string();
                // Redraws the rows so that the check mark leaves the old choice as well as
                // reaching the new one.
                _view->Redraw();
            });
            item.FavoriteClicked.Add(*this, [this](CharacterTitleSelectorItem& clicked) { ToggleFavorite(clicked); });
        });
}

void CharacterTitleSelector::Set(std::string selectedTitleId, std::function<void(const std::string&)> confirmed) {
    _selectedTitleId = std::move(selectedTitleId);
    _confirmed = std::move(confirmed);
    // The leading null becomes the row for no title.
    std::vector<Title> titles{nullptr};
    for (const auto& title : StatisticsSystem::Instance().Titles())
        if (title->Enabled)
            titles.push_back(title.get());
    // Starts after the null so that this stays on top. Favorites move ahead and both groups keep
    // their order: A, B, C, D with B and D as favorites become B, D, A, C.
    std::stable_partition(titles.begin() + 1, titles.end(),
                          [](Title title) { return StatisticsData::Title::IsFavorite(title->Id); });
    _view->SetList(std::move(titles));
    UpdateFavoriteCount();
}

// The row stays where it is until the list is opened again.
void CharacterTitleSelector::ToggleFavorite(const CharacterTitleSelectorItem& item) {
    if (!item.TargetTitle)
        return;
    // A refusal to add is taken to mean that the title is a favorite already, so the same button
    // also removes it.
    if (!StatisticsData::Title::AddFavorite(item.TargetTitle->Id))
        StatisticsData::Title::RemoveFavorite(item.TargetTitle->Id);
    // Remembered for OnHide, so several changes are saved together.
    _favoriteChanged = true;
    _view->Redraw();
    UpdateFavoriteCount();
}

void CharacterTitleSelector::UpdateFavoriteCount() {
    _favoriteCountLabel->SetText(
        engine::Concat("[icon=craft_icon_star_enable_big] ", StatisticsData::Title::GetFavoriteCount()));
}

void CharacterTitleSelector::UpdateLayout() {
    const int safe = UIManager::SafeHeight();
    Place().SetLocalPosition(engine::Vec3(0));
    // Takes four fifths of the safe height but leaves at least 160 free. At 1000 that is min(800,
    // 840) = 800, at 700 it is min(560, 540) = 540; the two rules meet at 800.
    Widget().SetHeight(std::min(safe * 4 / 5, safe - 160));
    UIUtility::UpdateAnchors(&Object());
}

void CharacterTitleSelector::OnShow() {
    TooltipBase::OnShow();
    BlurController::BlurOn(BlurKey, BlurController::Mask::UI);
    _scrollView->ResetPosition();
}

void CharacterTitleSelector::OnHide() {
    TooltipBase::OnHide();
    BlurController::BlurOff(BlurKey);
    // Reads and clears the flag in one step, so hiding again without new changes saves nothing.
    if (std::exchange(_favoriteChanged, false))
        StatisticsData::Title::SaveFavorites();
}
