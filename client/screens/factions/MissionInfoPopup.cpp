/*
 * Shows one mission in a popup and lets the player start or stop it. Show copies the mission,
 * fills the labels, prepares the action button, reveals the popup and lays it out last; Hide
 * signals Closed at once and lets the object fade. Whether the popup counts as open is told by
 * _visible and not by the active state of its object, which lasts until the fade ends. Accepting
 * takes the entity and tile from the parent MissionGroup, while stopping needs the mission's id
 * and a yes from the player.
 */
#include "factions/MissionInfoPopup.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/LayerHelper.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/Tweens.h"
#include "factions/Faction.h"
#include "factions/FactionSystem.h"
#include "factions/MissionGroup.h"
#include "factions/TimeLeft.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/BlurController.h"
#include "uikit/IconMap.h"
#include "uikit/MessageBox.h"
#include "uikit/SelectableButton.h"

using engine::Concat;
using engine::ui::Widget;
using L10N::T;

namespace UI::Faction {

REFLECT_COMPONENT(MissionInfoPopup, engine::Component,
                  FIELDS(_container, _titleLabel, _missionLabel, _timerLabel, _descriptionLabel, _rewardLabel,
                         _separators, _confirmButton, _cancelButton),
                  CALLS(Hide))

namespace {
// BlurOn and BlurOff must be given the same key.
constexpr std::string_view BlurKey = "MissionInfo";
constexpr float FadeTime = 0.2f;
}

void MissionInfoPopup::OnCreate() {
    Object().SetLayerOfAll(Utils::LayerHelper::UIOverLayer);
    _parent = UIUtility::FindComponentInParent<MissionGroup>(&Object());
    // This button only dismisses the popup. Stopping a mission is done by the confirm button, in
    // its other role.
    engine::ui::EventListener::Get(_cancelButton->Object()).Clicked.Add(*this, [this](engine::SceneObject*) {
        Hide();
    });
}

void MissionInfoPopup::OnEnable() {
    // A popup that is switched off misses the changes of size; Show lays it out anew anyway.
    UIManager::ScreenResized.Add(*this, &MissionInfoPopup::UpdateLayout);
}

void MissionInfoPopup::OnDisable() {
    UIManager::ScreenResized.Remove(*this);
}

SelectableButton* MissionInfoPopup::ConfirmButton() const {
    return _confirmButton;
}

void MissionInfoPopup::Show(const Messages::Mission& mission, bool isAcceptable, bool isCancel) {
    // A copy, because the buttons use the mission after this call has returned.
    _mission = mission;
    _titleLabel->SetText(
        Concat("[icon=", IconMap::Get(mission.Faction), ":1.3]  ", Logic::Faction::Faction::NameOf(mission.Faction)));
    _missionLabel->SetText(mission.Subject);
    // UpdateLayout reads this active state to place the description and to show or hide the
    // separators.
    _descriptionLabel->Object().SetActive(!mission.Description.empty());
    _descriptionLabel->SetText(mission.Description);
    _rewardLabel->SetText(Concat(T::_("임무 성공 보상 "), FactionSystem::MissionRewardToString(mission)));
    _confirmButton->Object().SetActive(isAcceptable);
    if (isAcceptable) {
        _confirmButton->SetStyle(isCancel ? PresetButton::Style::Border : PresetButton::Style::Solid);
        _confirmButton->SetText(std::string(isCancel ? T::_("임무 중단") : T::_("임무 시작")));
        // Set and not Add: Show runs again for other missions, and the button must do one thing
        // for the current one.
        _confirmButton->Clicked.Set([this, isCancel] { isCancel ? OnCancel() : OnConfirm(); });
    }
    // UpdateTimer decides whether the timer is active, and UpdateLayout stacks just the active
    // parts, so the layout comes last.
    Show();
    UpdateTimer();
    UpdateLayout();
}

void MissionInfoPopup::Show() {
    // When the popup is already open, a new mission changes its contents without a second fade or
    // blur.
    if (std::exchange(_visible, true))
        return;
    Object().SetActive(true);
    BlurController::BlurOn(BlurKey, BlurController::Mask::UI);
    SetAlpha(1, false);
}

void MissionInfoPopup::Hide() {
    // A second Hide does nothing, so Closed is signalled once for each time the popup was shown.
    if (!std::exchange(_visible, false))
        return;
    BlurController::BlurOff(BlurKey);
    SetAlpha(0, true);
    Closed();
}

void MissionInfoPopup::SetAlpha(float alpha, bool isLeaving) {
    auto& fade = engine::ui::TweenAlpha::Begin(Object(), FadeTime, alpha);
    // Coming in runs from 0 to 1, leaving from 1 to 0.
    fade.From = 1 - alpha;
    if (isLeaving)
        fade.Finished.Add(*this, [this] {
            // Show may have been called again during the fade; then the object has to stay active.
            if (!_visible)
                Object().SetActive(false);
        });
}

void MissionInfoPopup::OnConfirm() {
    FactionSystem::Instance().AcceptMission(_parent->EntityId, _parent->Tile, _mission.Id);
    Hide();
}

void MissionInfoPopup::OnCancel() {
    // The id is captured on its own, so the answer concerns the mission that was asked about even
    // if _mission has changed since. On a no, the popup stays open.
    UIManager::MessageBox()->Show(T::_("진행 중인 임무를 중단합니다."), [this, id = _mission.Id](bool isOk) {
        if (!isOk)
            return;
        FactionSystem::Instance().CancelMission(id);
        Hide();
    });
}

void MissionInfoPopup::UpdateTimer() {
    constexpr std::string_view format = "[icon=icon_timer2:1.1] {0}";
    _timerLabel->Object().SetActive(_mission.TimeLimit.has_value());
    if (!_mission.TimeLimit)
        return;
    // A running mission counts towards its end: started at 1000 with a limit of 600, it ends at
    // 1600. One that has not started shows its whole limit as a fixed text.
    if (_mission.StartedAt)
        TimeLeft(std::string(format), *_mission.StartedAt + *_mission.TimeLimit).ShowIn(*_timerLabel);
    else
        SyncString(T::Format(format, L10N::TimedeltaFormatter::FormatTimedelta(*_mission.TimeLimit, 2, "sec")))
            .ShowIn(*_timerLabel);
}

// One below the other, and all of it in the middle of the screen.
void MissionInfoPopup::UpdateLayout() {
    constexpr int SeparatorWidth = 850, DescriptionWidth = 750, Margin = 26;
    const int screen = UIManager::SafeWidth();
    for (Widget* separator : _separators)
        if (separator) {
            // Both widths reach their caps at a safe width of 900. At 800 the separators get 750
            // and the description 650.
            separator->SetWidth(std::min(screen - 50, SeparatorWidth));
            separator->Object().SetActive(_descriptionLabel->Object().OwnActive());
        }
    _descriptionLabel->SetWidth(std::min(screen - 150, DescriptionWidth));
    Widget* const parts[] = {_titleLabel,       _missionLabel,
                             _timerLabel,       _separators.empty() ? nullptr : _separators.front().Get(),
                             _descriptionLabel, _separators.empty() ? nullptr : _separators.back().Get(),
                             _rewardLabel,      _confirmButton->Widget()};
    std::vector<Widget*> shown;
    for (Widget* part : parts)
        if (part && part->Object().OwnActive()) {
            // The height follows the printed text, so this comes after the description got its
            // width, on which its line breaks depend. Rounding up keeps the last line whole.
            if (auto* label = dynamic_cast<engine::ui::Label*>(part))
                label->SetHeight(static_cast<int>(std::ceil(label->PrintedSize().y)));
            shown.push_back(part);
        }
    // The parts are stacked downwards from 0, so raising the container by half their length
    // centres them: a length of 400 gives 200, and they reach from 200 down to -200.
    const float length = UIUtility::WidgetsReposition(shown, engine::Vec3(0), {0, -1, 0}, Margin);
    _container->Place().SetLocalPosition({0, length / 2, 0});
}
}
