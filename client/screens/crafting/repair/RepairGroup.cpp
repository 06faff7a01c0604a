/*
 * Runs a repair from choosing the target to the timer and motion of the work. Both Open overloads
 * check the target, store it in RepairSystem and fill the window; kits or gems then decide whether
 * the apply button is usable. OnApply leads through the questions and dismounting to SendRepair,
 * and the signals of RepairSystem bring the answer back. _waitForRepairing links the two ends:
 * SendRepair sets it, a failure or a step of the player clears it, and StartTimer begins the work
 * only if it is still set.
 */
#include "crafting/repair/RepairGroup.h"

#include <algorithm>

#include "buildings/Artifact.h"
#include "buildings/Blueprint.h"
#include "crafting/RepairSystem.h"
#include "crafting/browser/RecipeSelectorGroup.h"
#include "crafting/repair/RepairKitsWidget.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "gamedata/Constants.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/InventorySystem.h"
#include "items/LockQuestion.h"
#include "market/MarketGroup.h"
#include "player/PlayerController.h"
#include "player/animation/MotionMap.h"
#include "player/movement/LocalMotionUpdater.h"
#include "player/riding/VehicleBase.h"
#include "text/T.h"
#include "timers/TimerSystem.h"
#include "timers/gauges/IconProgressGauge.h"
#include "ui/UIManager.h"
#include "ui/UITitleWidget.h"
#include "ui/UIUtility.h"
#include "uikit/IconMap.h"
#include "uikit/ItemIconTex.h"
#include "uikit/LoadingRingWidget.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/RectLayout.h"
#include "uikit/SelectableButton.h"
#include "uikit/TweenerPlayer.h"

REFLECT_COMPONENT(RepairResultWidget, engine::Component,
                  FIELDS(_itemIconTexture, _textName, _currentDurability, _deltaDurability, _newDurability,
                         _tweenerPlayer),
                  CALLS())
REFLECT_COMPONENT(RepairGroup, UIBase,
                  FIELDS(_titleWidget, _areas, _repairKitsWidget, _warpGemRadioButton, _labelWarpGemRepair,
                         _repairResultWidget, _applyButton),
                  CALLS())

using InteractionData::Interaction;
using L10N::T;
using Logic::Item::Inventory;
using Shared::Economy::Currency;

// --- What will come of it

void RepairResultWidget::Refresh(const Logic::Item::ItemData& item) {
    _itemIconTexture->SetIcon(item);
    _textName->SetText(T::Format("{0} {1:lv:}", item.Name, item.Level));
}

void RepairResultWidget::Refresh(const Artifact& building) {
    RecipeSystem::ShowIcon(*_itemIconTexture, *building.Blueprint);
    _textName->SetText(building.LocalizedName());
}

// Each repair makes it a little less durable than it was when it was new.
void RepairResultWidget::RefreshDurability(const Gauge& gauge, bool isArtifact) {
    const Yaml::Repair& rules = Yaml::Constants::Instance()->Repair;
    const float now = gauge.Get(), max = gauge.Max();
    // The outcome depends on the maximum alone; how worn the thing is now only changes the gain
    // that is shown.
    const float repaired = (isArtifact ? rules.Artifact : rules.Item).DurabilityResult.GetFailureDurability(max);
    _currentDurability->SetText(T::Format("{0:0.#} / {1:0.#}", now, max));
    // With 40 of 100 now and 95 after the repair, this reads +55 / -5 and the new value 95 / 95.
    // The gain stops at 0, for something at 98 would otherwise show -3.
    _deltaDurability->SetText(
        T::Format("[95BE3C]+{0:0.#}[-] / [DD5C56]-{1:0.#}[-]", std::max(0.0f, repaired - now), max - repaired));
    _newDurability->SetText(T::Format("{0:0.#} / {1:0.#}", repaired, repaired));
}

void RepairResultWidget::SetShowResult(bool isShown) {
    // The exchange runs only when isShown is true, so the next line is needed to store a false.
    // The tween plays on the change from hidden to shown, and repeated calls with true don't
    // restart it.
    const bool isNew = isShown && !std::exchange(_showResult, isShown);
    _showResult = isShown;
    _tweenerPlayer->Object().SetActive(isShown);
    if (isNew)
        _tweenerPlayer->Play();
}

// --- The window

void RepairGroup::OnFirstFrame() {
    _titleWidget->SetTitle(T::_("수리"));
    // Kits and gems exclude each other. SetByGems clears the kits, which comes back here with an
    // empty selection; without the test, that would switch the gems off again at once.
    _repairKitsWidget->RepairValueChanged.Add(*this, [this] {
        if (!_repairKitsWidget->SelectedItems().empty())
            _warpGemRadioButton->SetSelected(false);
        RefreshButton();
    });
    _repairKitsWidget->JumpToRecipeUIButtonClicked.Add(*this, [](const std::string& recipeId) {
        CloseAllUI();
        RecipeSelectorGroup::OpenRecipeSelectorOrSkillUI(RecipeSystem::RecipeType::Crafting, recipeId);
    });
    _repairKitsWidget->JumpToMarketUIButtonClicked.Add(*this, [](const std::string& tag) {
        CloseAllUI();
        if (auto* market = UIManager::FindScript<UI::Market::MarketGroup>())
            market->OpenAndSearch(Logic::Item::OrTagFilter(tag, 0), {}, 0);
    });
    // A second click on the selected button takes the choice of gems back.
    _warpGemRadioButton->Clicked.Add(*this, [this] { SetByGems(!_warpGemRadioButton->Selected()); });
    _applyButton->Clicked.Add(*this, &RepairGroup::OnApply);
    // The handler keeps a Ref and tests it before use, since it isn't registered with this window
    // as its owner like the signals around it.
    InteractionSystem::Instance().AddInteractionHandler(
        Interaction::RepairArtifact, [self = engine::Ref<RepairGroup>(this)](const InteractionObject& target) {
            if (auto* building = dynamic_cast<Artifact*>(target.ImmovableTarget()); self && building)
                self->Open(*building);
        });
    // Walking off gives up the wait, so an answer that arrives later starts neither timer nor
    // motion.
    if (auto* player = PlayerController::Instance())
        player->MoveStarted.Add(*this, [this] { _waitForRepairing = false; });
    ListenToRepairs();
}

void RepairGroup::ListenToRepairs() {
    auto& repairs = RepairSystem::Instance();
    // Hides the popup's ring only while it is attached to a position in the world, as SendRepair
    // does for buildings. A ring that is shown in another mode is left alone.
    const auto hideRing = [] {
        auto* ring = UIManager::Popup() ? UIManager::Popup()->LoadingRing() : nullptr;
        if (ring && ring->AttachMode() == LoadingRingWidget::Mode::ClientPosition)
            ring->Hide();
    };
    // The window stays open for an item until the answer is there, so it is closed here. For a
    // building, ApplyRepair has closed it already.
    repairs.RepairItemSucceeded.Add(*this, [this](float duration) {
        _applyButton->ShowLoadingRing(false);
        CloseAllUI();
        StartTimer(duration);
    });
    // SendRepair suppressed the button, and RefreshButton makes it usable again if the choice
    // still pays for the repair.
    repairs.RepairItemFailed.Add(*this, [this] {
        _applyButton->ShowLoadingRing(false);
        _waitForRepairing = false;
        RefreshButton();
    });
    repairs.RepairArtifactSucceeded.Add(*this, [this, hideRing](float duration) {
        hideRing();
        StartTimer(duration);
    });
    repairs.RepairArtifactFailed.Add(*this, [this, hideRing] {
        hideRing();
        _waitForRepairing = false;
    });
}

void RepairGroup::Open(const ItemPtr& item) {
    if (!item->IsRepairable())
        return;
    const float limit = Yaml::Constants::Instance()->Repair.Item.LimitDurability;
    // The limit itself is still allowed: with a limit of 10, a maximum of 10 passes and 9.5 is
    // refused. An item without a gauge skips this test.
    if (item->Durability && limit > item->Durability->Max())
        return UIManager::MessageBox()->Show(
            T::_("해당 아이템은 <em>전체 내구도가 {0} 미만</em>으로 떨어져,\n더 이상 수리할 수 없습니다.", limit),
            MessageBox::OnOk());
    // The target has to be set before OpenFor, because TryOpen refuses to open without one and
    // RefreshDurability reads its gauge from there.
    RepairSystem::Instance().SetTargetItem(item);
    _repairResultWidget->Refresh(*item);
    OpenFor(item->RepairRequirement->TagId, item->RepairRequirement->RepairPerformance);
}

// A repair requirement of 0 marks a building that can't be repaired, and the call ends without a
// message. Otherwise the value needed from the kits follows from that requirement and the
// building's level.
void RepairGroup::Open(Artifact& building) {
    if (!building.Blueprint || building.Blueprint->RepairRequirement == 0)
        return;
    const Yaml::Repair& rules = Yaml::Constants::Instance()->Repair;
    if (building.Durability() && rules.Artifact.LimitDurability > building.Durability()->Max())
        return UIManager::MessageBox()->Show(
            T::_("해당 건축물은 <em>전체 내구도가 {0} 미만</em>으로 떨어져,\n더 이상 수리할 수 없습니다.",
                 rules.Artifact.LimitDurability),
            MessageBox::OnOk());
    RepairSystem::Instance().SetTargetArtifact(&building);
    _repairResultWidget->Refresh(building);
    OpenFor(RepairKitsWidget::TagIdForArtifactRepairKit,
            rules.GetRepairRequirementPerformance(building.Blueprint->RepairRequirement, building.ArtifactState.Level));
}

// A gem repairs as much as a kit of that worth.
void RepairGroup::OpenFor(std::string_view kitTag, int requiredValue) {
    // The tag and the required value come first: the kit list that is loaded after Open is
    // filtered by this tag, and its total is compared with this value.
    _repairKitsWidget->Refresh(kitTag, requiredValue);
    _warpGemRadioButton->SetSelected(false);
    _labelWarpGemRepair->SetText(T::_("{0:으로} 수리", Inventory::CurrencyFormat(requiredValue, Currency::Gem)));
    Open();
    _repairKitsWidget->RefreshRepairKitItemList();
    RefreshDurability();
    RefreshButton();
}

// The target is tested before the base class opens anything. The bag is listened to only from here
// until TryClose, so that the kit list follows it while the window is open.
bool RepairGroup::TryOpen() {
    if (RepairSystem::Instance().TargetType() == RepairSystem::Type::Invalid || !UIBase::TryOpen())
        return false;
    InventorySystem::Instance().PlayerInventoryUpdated.Add(*this,
                                                           [this] { _repairKitsWidget->RefreshRepairKitItemList(); });
    _areas->UpdateLayout();
    UIUtility::UpdateAnchors(&_areas->Object());
    return true;
}

bool RepairGroup::TryClose() {
    InventorySystem::Instance().PlayerInventoryUpdated.Remove(*this);
    // Stops the periodic refresh in OnFrame until the next RefreshDurability.
    _refreshDurabilityAt = 0;
    return UIBase::TryClose();
}

void RepairGroup::RefreshDurability() {
    constexpr float Period = 60;
    const auto& repairs = RepairSystem::Instance();
    const GaugePtr durability = repairs.Durability();
    if (durability)
        _repairResultWidget->RefreshDurability(*durability, repairs.TargetArtifact());
    // Plans its own next call, as the gauge may change while the window is open: a refresh at 100
    // is due again at 160. Without a gauge, or once it is down to 0, no further one is planned.
    _refreshDurabilityAt = durability && durability->Get() > 0 ? engine::Time::Now + Period : 0;
}

void RepairGroup::OnFrame() {
    if (_refreshDurabilityAt > 0 && engine::Time::Now >= _refreshDurabilityAt)
        RefreshDurability();
}

void RepairGroup::SetByGems(bool isOn) {
    // Selected before the kits are cleared, because clearing them already calls RefreshButton
    // through RepairValueChanged, and that must find the gems chosen.
    _warpGemRadioButton->SetSelected(isOn);
    if (isOn)
        _repairKitsWidget->ClearSelectedItems();
    RefreshButton();
}

void RepairGroup::RefreshButton() {
    // Either enough kits or the gems will do. The same answer enables the button and shows the
    // result, so the player sees the outcome only of a repair that he can apply.
    const bool isPayable = !_repairKitsWidget->IsInsufficient() || _warpGemRadioButton->Selected();
    _applyButton->SetText(T::_("수리"));
    _applyButton->SetSuppressed(!isPayable);
    _repairResultWidget->SetShowResult(isPayable);
}

// --- The work

void RepairGroup::OnApply() {
    // This also stops a second tap while an item waits for its answer, since SendRepair suppresses
    // the button.
    if (_applyButton->Suppressed())
        return;
    // An empty list of kits stands for payment with gems. This way skips both the question about
    // locked items and the one about buildings, which warns of losing kits.
    if (_warpGemRadioButton->Selected())
        return ApplyRepair({});
    const auto withKits = [this] {
        LockQuestion::ShowLockConfirm(_repairKitsWidget->SelectedItems(),
                                      [this](std::vector<std::string> ids) { ApplyRepair(std::move(ids)); });
    };
    // Items go straight to the question about locked kits; for a building, the warning has to be
    // accepted first.
    if (!RepairSystem::Instance().TargetArtifact())
        return withKits();
    UIManager::MessageBox()->Show(T::_("수리하시겠습니까?"),
                                  T::_("[icon=icon_make_alert] 수리 중 공격을 받으면 건축물의 수리가 취소되고, 사용된 "
                                       "수리키트는 회수할 수 없습니다."),
                                  [withKits](bool isOk) {
                                      if (isOk)
                                          withKits();
                                  });
}

void RepairGroup::ApplyRepair(std::vector<std::string> kitItemIds) {
    if (RepairSystem::Instance().TargetArtifact())
        CloseAllUI();  // first: from a balloon, the next step begins with a question
    // The request is sent from a callback, by which time the window may be gone; hence the Ref and
    // the kit ids that the callback owns.
    VehicleBase::RequestUnmountIfRiding(true, [self = engine::Ref<RepairGroup>(this), kits = std::move(kitItemIds)] {
        if (self)
            self->SendRepair(kits);
    });
}

void RepairGroup::SendRepair(const std::vector<std::string>& kitItemIds) {
    // Set before the message goes out, so that the answer finds it however soon it comes.
    _waitForRepairing = true;
    // The window is closed by now for a building, so the ring is placed at its centre; for an
    // item, the button is still there to carry it.
    if (const Artifact* building = RepairSystem::Instance().TargetArtifact()) {
        if (auto* ring = UIManager::Popup()->LoadingRing())
            ring->AttachToClientPosition(building->Center());
    } else {
        _applyButton->SetSuppressed(true);
        _applyButton->ShowLoadingRing(true);
    }
    RepairSystem::Instance().SendRepairMessage(kitItemIds);
}

void RepairGroup::StartTimer(float duration) {
    // Takes the flag and clears it in one step, so one request starts at most one timer.
    if (!std::exchange(_waitForRepairing, false))
        return;
    const auto motion = MotionInfo::MotionMap::Instance().GetBuildMotion("Repair", {});
    const auto timer = std::make_shared<TimerData::Timer>("Repair", duration, 0.0f, TimerData::InterruptCondition::All);
    if (auto* gauge = TimerSystem::Play<IconProgressGauge>(timer))
        gauge->SetIcon(IconMap::Get(Interaction::RepairArtifact));
    // The motion gets the same duration as the timer, so that the two run equally long.
    if (auto* motions = PlayerController::MotionUpdater())
        motions->Motion(motion.Motion, {.Time = duration, .Equip = motion.Equip});
}
