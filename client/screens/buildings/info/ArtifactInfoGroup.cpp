/*
 * Shows a panel about the building that the player selects and moves between its four views. A
 * selected target leads to `Show`, and `SetPhase` changes the view, which `OnFrame` then fades in
 * three steps while the frame changes its height. While the main view is scrolled, its head folds
 * away before the list moves. Edited rights are collected in the views and sent by
 * `CheckRightsChanged` when the player returns to the main view, turns to another building or
 * closes the panel.
 */
#include "buildings/info/ArtifactInfoGroup.h"

#include <algorithm>
#include <cmath>

#include "buildings/info/ArtifactInfoManageRights.h"
#include "buildings/info/ArtifactInfoRights.h"
#include "buildings/info/ArtifactInventoryAccessWidget.h"
#include "buildings/info/ArtifactStatsInfo.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TouchHandler.h"
#include "estates/EstateSystem.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/icons/ItemGradeViewer.h"
#include "items/info/ItemTagInfo.h"
#include "social/hud/PartyHudGroup.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/labels/KeyValueLabel.h"
#include "uikit/scroll/KScrollView.h"

REFLECT_COMPONENT(ArtifactInfoGroup, UIBase,
                  FIELDS(_container, _mainWidget, _titleLabel, _subTitleLabel, _scrollView, _textLabelBase, _separator,
                         _tagInfoWidget, _gradeViewer, _rightsWidget, _manageRights, _inventoryAccess, _statsInfo,
                         _headHeight),
                  CALLS())

using engine::ui::EventListener;
using engine::ui::Widget;

void ArtifactInfoGroup::OnFirstFrame() {
    _textLabels.SetBaseObject(&_textLabelBase->Object());
    _textLabels.Init([this](KeyValueLabel& line) {
        // The line is looked up at the click, since its action is stored by its place in the list
        // and not with the label.
        EventListener::Get(line.Object()).Clicked.Add(*this, [this, &line](engine::SceneObject*) {
            for (int i = 0; i < _textLabels.Count(); ++i)
                if (_textLabels[i] == &line && _onClickTextLabels[static_cast<std::size_t>(i)])
                    return _onClickTextLabels[static_cast<std::size_t>(i)]();
        });
    });
    _separators.SetBaseObject(&_separator->Object());
    _separators.Init();
    _rightsWidget->ManageButtonClicked.Add(*this, [this] { SetPhase(Phase::ManageRights, false); });
    _rightsWidget->Resized.Add(*this, [this] {
        if (!_isFillData)
            RefreshLayout();
    });
    _manageRights->Closed.Add(*this, [this] { SetPhase(Phase::Main, false); });
    _manageRights->InventoryAccessEdited.Add(*this, [this](ArtifactInfoManageRightsNode& group) {
        // The count is there: `ArtifactInfoManageRights` raises this event only for rows that have
        // one.
        _inventoryAccess->Set(group.Text(), *group.InventoryAccessCount(),
                              [node = engine::Ref<ArtifactInfoManageRightsNode>(&group)](int count) {
                                  // The row may be gone by the time the count comes back.
                                  if (node)
                                      node->ChangeInventoryAccessCount(count);
                              });
        SetPhase(Phase::InventoryAccess, false);
    });
    _inventoryAccess->Closed.Add(*this, [this] { SetPhase(Phase::ManageRights, false); });
    _statsInfo->Closed.Add(*this, [this] { SetPhase(Phase::Main, false); });
    // Taken before `RefreshLayout` first changes them. `HeightOf` needs the heights as designed,
    // or a view once cut to a small screen would never grow again.
    for (const Phase phase : {Phase::ManageRights, Phase::InventoryAccess, Phase::StatsInfo})
        _ownHeights[static_cast<std::size_t>(phase)] = ViewOf(phase).Height();
    const auto showParty = [](bool isShown) {  // it lies where this is told
        if (auto* party = UIManager::FindScript<PartyHudGroup>())
            party->SetVisible(isShown, "ArtifactInfo", 0);
    };
    OnOpenSucceed.Add(*this, [this, showParty] {
        showParty(false);
        SetPhase(Phase::Main, true);
    });
    OnCloseSucceed.Add(*this, [this, showParty] {
        showParty(true);
        // Closing also ends the editing, so changes that are still pending go out now.
        CheckRightsChanged();
        _fadeSince = -1;
    });
    // A target that is no building closes the panel, as does none at all.
    InteractionSystem::Instance().InteractionTargetSelected.Add(*this, [this](const InteractionObject* target) {
        if (auto* artifact = target ? dynamic_cast<::Artifact*>(target->ImmovableTarget()) : nullptr)
            Show(*artifact);
        else if (IsOpened())
            Close();
    });
    SetChildrenActive(false);
}

void ArtifactInfoGroup::Show(::Artifact& artifact) {
    // This and the next call must come before `_artifact` is replaced, because pending rights are
    // sent to the building it refers to. If the change of view has already sent them, the second
    // call finds nothing left to send.
    if (IsOpened() && artifact.EntityId != _artifact.Id())
        SetPhase(Phase::Main, true);
    CheckRightsChanged();
    _artifact = &artifact;
    _access = artifact.ArtifactState.Access;
    // The names belong to the building shown before.
    _helperNames.reset();
    _residentNames.reset();
    Open();
    Refresh();
}

// --- Its views

Widget& ArtifactInfoGroup::ViewOf(Phase phase) const {
    switch (phase) {
        case Phase::ManageRights:
            return *_manageRights->Object().Get<Widget>();
        case Phase::InventoryAccess:
            return *_inventoryAccess->Object().Get<Widget>();
        case Phase::StatsInfo:
            return *_statsInfo->Object().Get<Widget>();
        case Phase::Main:
            break;
    }
    return *_mainWidget;
}

void ArtifactInfoGroup::SetPhase(Phase phase, bool instant) {
    if (phase == _phase)
        return;
    _previousPhase = std::exchange(_phase, phase);
    _fadeSince = instant ? -1 : engine::Time::Now;
    RefreshLayout();
    // Before the check below, so that a count just entered can still reach its row and be sent
    // with the other rights. The check cannot see to it itself, as `_phase` is no longer that of
    // the inventory view.
    if (_previousPhase == Phase::InventoryAccess)
        _inventoryAccess->InvokeChanged();
    if (_phase == Phase::Main)
        CheckRightsChanged();
}

// On an upright screen it ends above the menu of what can be done with the building.
int ArtifactInfoGroup::PortraitEnd() {
    // On a screen 1280 high the panel ends at 640 - 190 = 450.
    constexpr int AboveMenu = 190;
    return UIManager::ScreenHeight() / 2 - AboveMenu;
}

int ArtifactInfoGroup::HeightOf(Phase phase) const {
    const int room = UIManager::IsPortrait ? PortraitEnd() - HighestTop : MaxHeight;
    const int wished = phase == Phase::Main ? static_cast<int>(std::ceil(_scrollView->ContentsLength())) + _headHeight
                                            : _ownHeights[static_cast<std::size_t>(phase)];
    // With a head of 96, contents of 450 wish for 546 and get 500. Upright, on a screen 1280 high,
    // the room is 450 - 156, so they get 294.
    return std::min({MaxHeight, room, wished});
}

void ArtifactInfoGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    if (IsOpened())
        RefreshLayout();
}

void ArtifactInfoGroup::RefreshLayout() {
    // The head is unfolded and the list laid out first, since `HeightOf` reads the length of the
    // contents.
    SetFoldedHeight(0);
    _scrollView->UpdateLayout(true);
    ViewOf(_phase).SetHeight(HeightOf(_phase));
    // The list is reset in its final size. `UpdateFade` then sets the frame to the height that a
    // running fade has reached.
    SetHeight(ViewOf(_phase).Height());
    _scrollView->ResetPosition();
    UpdateFade();
}

// Below what is told of the player. A tall one begins as much higher as it needs to end above the menu button.
void ArtifactInfoGroup::SetHeight(int height) {
    constexpr int Foot = 120;
    _container->SetHeight(height);
    const int end = UIManager::IsPortrait ? PortraitEnd() : UIManager::ScreenHeight() - Foot;
    const int highest = UIManager::IsPortrait ? HighestTop : 0;
    // On a wide screen 720 high the end is 600: a height of 300 begins at the usual 262, one of
    // 500 has to begin at 100. The distance from the top is entered as a negative number.
    _container->Anchor.Top.Absolute = -std::min(Top, std::max(highest, end - height));
}

float ArtifactInfoGroup::RightEdge() const {
    return UIUtility::ToRootPosition(_container->Object(), {_container->LocalRect().Right(), 0, 0}).x;
}

// The old view goes, the frame takes the new size, the new view comes.
void ArtifactInfoGroup::UpdateFade() {
    constexpr float FadeTime = 0.1f;
    // Counts the three parts of the fade, 0.1 s each; 3 means that it is over, or that there was
    // none. After 0.15 s it is 1.5: both views are invisible and the frame is halfway, at 400
    // between 500 and 300.
    const float step = _fadeSince < 0 ? 3 : (engine::Time::Now - _fadeSince) / FadeTime;
    for (const Phase phase : {Phase::Main, Phase::ManageRights, Phase::InventoryAccess, Phase::StatsInfo}) {
        Widget& view = ViewOf(phase);
        // The current view is tested first, as both phases are the same until the first change.
        const float alpha = phase == _phase           ? std::clamp(step - 2, 0.0f, 1.0f)
                            : phase == _previousPhase ? std::clamp(1 - step, 0.0f, 1.0f)
                                                      : 0;
        view.SetAlpha(alpha);
        view.Object().SetActive(alpha > 0 || phase == _phase);
    }
    const auto from = static_cast<float>(ViewOf(_previousPhase).Height());
    const auto to = static_cast<float>(ViewOf(_phase).Height());
    SetHeight(static_cast<int>(std::lerp(from, to, std::clamp(step - 1, 0.0f, 1.0f))));
    if (step >= 3)
        _fadeSince = -1;
}

void ArtifactInfoGroup::OnFrame() {
    if (!IsOpened())
        return;
    if (_fadeSince >= 0)
        UpdateFade();
    if (_phase == Phase::Main && _subTitleLabel->Object().IsActive())
        FoldHead();
}

// What the player scrolls goes to the head first: it folds down to the title, and the list moves only then.
void ArtifactInfoGroup::FoldHead() {
    const float offset = _scrollView->CurrentOffset();
    // What can still be folded, or unfolded if negative. With 40 of 52 folded, an offset of 20
    // folds the last 12; with 4 folded, an offset of -10 unfolds only those 4.
    const auto left = static_cast<float>(offset > 0 ? SubTitleHeight - _foldedHeight : -_foldedHeight);
    if (offset == 0 || left == 0)
        return;
    const float change = offset > 0 ? std::min(offset, left) : std::max(offset, left);
    // Rounded away from zero, so that even a scroll of 0.3 moves the head by a unit. It cannot
    // overshoot, since the limit is a whole number.
    SetFoldedHeight(_foldedHeight + static_cast<int>(change > 0 ? std::ceil(change) : std::floor(change)));
    // Kept over the new layout and the move to the start, so that a flick carries on into the
    // list.
    const engine::Vec3 momentum = _scrollView->ScrollView()->Momentum;
    _scrollView->UpdateLayout(true);
    _scrollView->MoveTo(0, true);
    _scrollView->ScrollView()->Momentum = momentum;
}

void ArtifactInfoGroup::SetFoldedHeight(int height) {
    engine::ui::Panel& list = *_scrollView->Panel();
    // Moves the top only by the difference: from 20 to 52 adds 32, and the same height again adds
    // nothing.
    list.Anchor.Top.Absolute += height - std::exchange(_foldedHeight, height);
    list.UpdateAnchors();
    _subTitleLabel->SetAlpha(1 - static_cast<float>(height) / SubTitleHeight);
}

void ArtifactInfoGroup::CheckRightsChanged() {
    if (_phase == Phase::InventoryAccess)
        _inventoryAccess->InvokeChanged();
    // Rows that do not belong to the shown building are not asked, or their rights would go to the
    // wrong one.
    const auto access = _areRightsManaged ? _manageRights->GetChangedAccess() : std::nullopt;
    if (!_artifact || !access)
        return;
    _areRightsManaged = false;  // the answer fills them anew
    EstateSystem::SetArtifactAccess(*_artifact, *access, [this, artifact = _artifact, access](bool isSuccess) {
        // The answer may come when another building is shown, whose rights it must not replace.
        if (artifact.Id() != _artifact.Id())
            return;
        if (isSuccess)
            _access = access;
        if (IsOpened())
            Refresh();  // those that were refused show what holds again
    });
}
