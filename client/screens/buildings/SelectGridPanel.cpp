/*
 * Asks the player to confirm a building site while BuildLocator moves the preview. Show subscribes
 * to the locator and starts its building mode; each reported position then refreshes the confirm
 * button and moves the buttons. A click leaves through ConfirmedBlueprint or Canceled, and neither
 * hides the panel, so whoever listens has to do that. Hide ends the building mode, while the
 * subscription is dropped in OnDisable.
 */
#include "buildings/SelectGridPanel.h"

#include <algorithm>

#include "buildings/Blueprint.h"
#include "buildings/BuildLocator.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "render/MainCamera.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "uikit/SelectableWidget.h"

REFLECT_COMPONENT(SelectGridPanel, engine::Component,
                  FIELDS(_commentWidget, _commentLabel, _buttonContainer, _confirmGridSelectionButton,
                         _cancelGridSelectionButton, _rotatePreviewButton),
                  CALLS())

using engine::Vec3;
using L10N::T;
using State = BuildLocator::BuildGridState;

namespace {
// Suppressing a button doesn't replace the check in its handler: Confirm and the rotate action
// both ask Suppressed() before they act.
void Enable(SelectableWidget& button, bool isEnabled) {
    constexpr float Faint = 0.5f;
    button.Widget()->SetAlpha(isEnabled ? 1 : Faint);
    button.SetSuppressed(!isEnabled);
}
}

void SelectGridPanel::OnCreate() {
    const auto bind = [this](SelectableWidget& button, auto action) {
        button.SetClickSound(UISound::ClickType::InteractionMenuDefault);
        button.Clicked.Add(*this, action);
    };
    bind(*_confirmGridSelectionButton, [this] { Confirm(); });
    bind(*_cancelGridSelectionButton, [this] { Canceled(); });
    bind(*_rotatePreviewButton, [this] {
        if (!_rotatePreviewButton->Suppressed())
            BuildLocator::Instance()->RotatePreview();
    });
}

void SelectGridPanel::Show(const BlueprintPtr& blueprint, const Point2& size) {
    Object().SetActive(true);
    _blueprint = blueprint;
    SetComment(
        T::_("[size=32]건설 부지를 선택하세요.[/size]\n[D9D9DB]건물이 온전히 사유지 안에 있어야 보호를 받습니다.[-]"));
    Enable(*_rotatePreviewButton, blueprint && blueprint->CanRotate());
    BuildLocator& locator = *BuildLocator::Instance();
    // Removing first keeps one subscription when Show is called again without a Hide between. Both
    // steps come before SetArtifactBuildingMode, so a position reported during that call isn't
    // missed.
    locator.PreviewPositionUpdated.Remove(*this);
    locator.PreviewPositionUpdated.Add(*this,
                                       [this](const Vec3& position, const Point2&) { OnPreviewMoved(position); });
    locator.SetArtifactBuildingMode(blueprint, size);
}

void SelectGridPanel::Hide() {
    Object().SetActive(false);
    // HasInstance keeps a panel that goes away during shutdown from asking for a locator that is
    // already gone.
    if (BuildLocator::HasInstance())
        BuildLocator::Instance()->ResetBuildingMode();
}

void SelectGridPanel::OnDisable() {
    if (BuildLocator::HasInstance())
        BuildLocator::Instance()->PreviewPositionUpdated.Remove(*this);
}

void SelectGridPanel::SetComment(std::string_view text) {
    _commentWidget->Object().SetActive(!text.empty());
    _commentLabel->SetText(text);
}

void SelectGridPanel::OnPreviewMoved(const Vec3& position) {
    _preview = position;
    // One invalid tile under the building is enough to block confirming, because the lowest state
    // of the area decides.
    Enable(*_confirmGridSelectionButton, BuildLocator::Instance()->MinState() != State::Invalid);
    PlaceButtons();
}

// Also while the view moves, and after the device was turned.
void SelectGridPanel::PlaceButtons() {
    constexpr Vec3 Beside(-20, 0, -20);
    constexpr float Side = 160, Bottom = 120, Top = 60;
    // Half sizes, since the interface has its origin in the middle of the screen. At 1280 x 720 in
    // landscape, x stays within -480 to 480 and y within -240 to 300. The screen must be at least
    // 320 wide and 180 plus the menu high, or the bounds given to clamp would cross.
    const float width = static_cast<float>(UIManager::ScreenWidth()) / 2;
    const float height = static_cast<float>(UIManager::ScreenHeight()) / 2;
    Vec3 place = MainCamera::WorldToUIPos(_preview + Beside);
    place.x = std::clamp(place.x, Side - width, width - Side);
    const auto menus = static_cast<float>(UIManager::IsPortrait ? UIManager::BottomMenuHeight : 0);
    place.y = std::clamp(place.y, Bottom + menus - height, height - Top);
    _buttonContainer->Place().SetLocalPosition(place);
}

void SelectGridPanel::Confirm() {
    const BuildLocator& locator = *BuildLocator::Instance();
    if (_confirmGridSelectionButton->Suppressed())
        return;
    if (locator.IsAreaInAndOut())
        return UIManager::SystemMsg(T::_("실내외 경계에는 설치할 수 없습니다."), 3);
    // The question below is asked just when the area has estate tiles and others too. Wholly
    // inside or wholly outside, the blueprint is confirmed at once.
    if (locator.MaxState() != State::Estate || locator.MinState() == State::Estate)
        return ConfirmedBlueprint(_blueprint);
    UIManager::MessageBox()->Show(
        T::_("<alert>주의</alert>\n건물의 일부가 사유지 밖으로 나가므로 완전한 권리를 보호받을 수 없게 됩니다.\n이대로 "
             "진행하시겠습니까?"),
        [this](bool isOk) {
            if (isOk)
                ConfirmedBlueprint(_blueprint);
        });
}
