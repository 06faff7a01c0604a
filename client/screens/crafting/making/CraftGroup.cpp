/*
 * Lets one slot container, either a craft's or a building's, be filled and started from the same
 * window, and reports how crafts go. The two Open overloads bind a container and then open and
 * refresh the window. From then on the widgets and the button work on that container through
 * _slots, and its signals lead back to redraws and new estimates. Estimates arrive later by
 * callback and are dropped unless they answer the newest request. The handlers for the course of a
 * craft hang on CraftSystem instead, and most of what they need comes from LastCraftData or from
 * the signal itself, so they do not depend on what is bound.
 */
#include "crafting/making/CraftGroup.h"

#include "buildings/Artifact.h"
#include "buildings/BuildSlotContainer.h"
#include "crafting/CraftSlotContainer.h"
#include "crafting/CraftSystem.h"
#include "crafting/making/ExpectResultWidget.h"
#include "crafting/making/ItemWindowProgressGauge.h"
#include "crafting/making/MaterialSelectWidget.h"
#include "crafting/making/RecipeStepSelectWidget.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "hud/alarms/AlarmGroup.h"
#include "items/IconMoveEffectGroup.h"
#include "items/InventorySystem.h"
#include "items/ItemUtil.h"
#include "items/icons/ItemIcon.h"
#include "messages/items/Craft.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/animation/MotionMap.h"
#include "player/fights/DeathActionDescriptor.h"
#include "player/movement/LocalMotionUpdater.h"
#include "player/riding/VehicleBase.h"
#include "render/MainCamera.h"
#include "render/particles/ParticleManager.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "timers/TimerSystem.h"
#include "ui/UIManager.h"
#include "ui/UITitleWidget.h"
#include "ui/UIUtility.h"
#include "uikit/MessageBox.h"
#include "uikit/RectLayout.h"
#include "uikit/SelectableButton.h"

REFLECT_COMPONENT(CraftGroup, UIBase,
                  FIELDS(_titleWidget, _stepSelect, _materialSelect, _expectResult, _button, _craftWarning, _areas,
                         _entrustedCraftParticle, _entrustedCraftSound),
                  CALLS())

using BuildState = BuildSlotContainer::BuildState;
using CraftState = CraftSlotContainer::CraftState;
using L10N::T;
using Logic::Item::SafeLevel;
using UI::Alarm::RewardEffectType;

namespace {

constexpr std::string_view WaterKey = "Build";  // rivers don't carry the player away while he looks at this

engine::Vec3 PlaceInInterface(const engine::Vec3& position) {
    return MainCamera::WorldToUIPos(position);
}
}

// Connects what lasts as long as the group itself. The signals of a slot container are connected
// in Bind instead, because the container changes from one opening to the next.
void CraftGroup::OnFirstFrame() {
    OnOpenSucceed.Add(*this, [this] { _materialSelect->ResetpositionItemList(); });
    _materialSelect->ItemSelectionUpdated.Add(*this, &CraftGroup::OnSelectionUpdated);
    _button->Clicked.Add(*this, &CraftGroup::OnButton);
    auto& crafts = CraftSystem::Instance();
    crafts.CraftingStarted.Add(*this, &CraftGroup::OnCraftingStarted);
    crafts.CraftingEnded.Add(*this, &CraftGroup::OnCraftingEnded);
    crafts.EntrustedCraftStarted.Add(*this, &CraftGroup::OnEntrustedCraftStarted);
    crafts.CraftSucceed.Add(*this, &CraftGroup::OnCraftSucceed);
    crafts.CraftFailed.Add(*this, &CraftGroup::OnCraftFailed);
}

// --- Opening

bool CraftGroup::Open(const Crafting::RecipePtr& recipe, Artifact* workbench, bool quickFill) {
    // Refused before the shared container is touched, so an earlier craft and its binding stay as
    // they were.
    if (recipe->HasRequiredWorkbench() && !workbench)
        return false;
    CraftSlotContainer& slots = CraftSystem::Instance().SlotContainer();
    // The container must have its recipe before Bind, because ExpectResultWidget::Set reads the
    // recipe, the quantity and the largest quantity from it at once.
    slots.Set(recipe, workbench, InventorySystem::Instance().PlayerInventory());
    if (quickFill)
        slots.QuickFill();
    Bind(&slots, nullptr);
    // Drops the callbacks of an earlier building together with whatever they captured.
    _construction = {};
    Open();
    // Called by hand after opening, because the handlers for material and quantity changes that
    // Bind connects do nothing while the window is closed.
    Refresh();
    return true;
}

// Only a pointer to the site is kept, and the next Bind still uses it to take the handlers off, so
// the site has to live until then.
void CraftGroup::Open(BuildSlotContainer& site, Construction construction) {
    Bind(nullptr, &site);
    _construction = std::move(construction);
    Open();
    Refresh();
}

// Exactly one of the arguments is expected to be set; the other is null and decides which branch
// is taken everywhere else. The binding outlasts the closing of the window.
void CraftGroup::Bind(CraftSlotContainer* craft, BuildSlotContainer* build) {
    // The craft container is the same object each time, so without this a second craft would have
    // its handlers connected twice.
    if (_slots) {
        _slots->SlotChanged.Remove(*this);
        _slots->SlotMaterialUpdated.Remove(*this);
        _slots->QuantityChanged.Remove(*this);
    }
    _craft = craft;
    _build = build;
    // The cast gives both branches a common type, since pointers to the two containers do not
    // convert to each other.
    _slots = craft ? static_cast<SlotContainer*>(craft) : build;
    // The container can still change while the window is closed, and there is nothing to redraw
    // then; the next Open refreshes anyway.
    const auto refresh = [this] {
        if (IsOpened())
            Refresh();
    };
    _slots->SlotChanged.Add(*this, &CraftGroup::OnSlotChanged);
    _slots->SlotMaterialUpdated.Add(*this, refresh);
    _slots->QuantityChanged.Add(*this, refresh);
    _stepSelect->Set(_slots);
    _materialSelect->Set(_slots);
    _craftWarning->SetActive(craft != nullptr);
    _titleWidget->SetTitle(craft ? T::_("제작") : T::_("건설"));
    // The overload chosen here also decides which kind of estimate the widget takes: it ignores a
    // craft estimate while a building is set, and the other way round.
    if (craft)
        _expectResult->Set(*craft);
    else
        _expectResult->Set(*build);
}

bool CraftGroup::TryOpen() {
    if (!_slots)  // nobody has said what to make
        return false;
    // TryClose takes the same key out again. Without a player controller there is no set to
    // register in, and the window goes on opening.
    if (auto* player = PlayerController::Instance())
        player->WaterFlowRegisterSet.emplace(WaterKey);
    return UIBase::TryOpen();
}

bool CraftGroup::TryClose() {
    if (auto* player = PlayerController::Instance())
        player->WaterFlowRegisterSet.erase(std::string(WaterKey));
    return UIBase::TryClose();
}

// The layout depends on the size of the screen. A closed window can wait, because both Open
// overloads refresh it.
void CraftGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    if (IsOpened())
        Refresh();
}

// --- What is shown

void CraftGroup::Refresh() {
    // Layout and anchors come first, so that the widgets fill areas that already have their size.
    // ExpectResultWidget, for one, breaks its tags into lines by the width of its panel.
    _areas->UpdateLayout();
    UIUtility::UpdateAnchors(&_areas->Object());
    _stepSelect->Refresh();
    _materialSelect->Refresh();
    RefreshButton();
    RequestEstimateResult();
}

// An answer that comes when the player has changed his mind counts no more.
void CraftGroup::RequestEstimateResult() {
    // The number goes up with every call, even if no request follows. So when a slot has just been
    // emptied, an answer still on its way cannot fill the cleared result. For example, with
    // requests 4 and 5 both open, _estimates is 5, so answer 4 is dropped and answer 5 is shown.
    // It also keeps a craft's answer out after a building was bound. The reference is tested
    // first, as the group may be gone by the time the answer comes.
    const auto isCurrent = [self = engine::Ref<CraftGroup>(this), number = ++_estimates] {
        return self && self->_estimates == number;
    };
    if (_craft) {
        // Clears the old estimate first, so the widget shows question marks until the answer
        // comes, or for as long as the container is not ready to ask.
        _expectResult->SetCraftEstimation(nullptr);
        if (_craft->ReadyToRequestEstimation())
            _craft->GetEstimation([this, isCurrent](const Messages::CraftEstimation* estimation) {
                if (isCurrent())
                    _expectResult->SetCraftEstimation(estimation);
            });
    } else if (_build) {
        _expectResult->SetBuildEstimation(nullptr);
        // A building that the server cannot estimate stays at the question marks.
        if (_construction.IsEstimated && _build->ReadyToRequestEstimation())
            _build->GetEstimation([this, isCurrent](const Messages::BuildEstimation* estimation) {
                if (isCurrent())
                    _expectResult->SetBuildEstimation(estimation);
            });
    }
}

// Redraws only what a choice of material touches. The material list raised the signal itself and
// is left alone.
void CraftGroup::OnSelectionUpdated() {
    if (const SlotPtr& slot = _slots->CurrentSlot)
        _stepSelect->RefreshSlot(slot->Index);
    _stepSelect->RefreshProgressPercentage();
    RefreshButton();
    RequestEstimateResult();
}

// Both the slot that was left and the one that is now current change their looks. No estimate is
// requested here, so an answer that is still on its way stays valid.
void CraftGroup::OnSlotChanged(int previous) {
    _stepSelect->RefreshSlot(previous);
    if (const SlotPtr& slot = _slots->CurrentSlot)
        _stepSelect->RefreshSlot(slot->Index);
    _materialSelect->Refresh();
    _materialSelect->ResetpositionItemList();
}

void CraftGroup::RefreshButton() {
    if (_craft)
        RefreshCraftButton();
    else if (_build)
        RefreshBuildButton();
}

void CraftGroup::RefreshCraftButton() {
    // Gives the button one of three looks: fill the slots, begin, or suppressed. With all
    // materials chosen it is still suppressed while another craft runs, which is why
    // OnCraftingEnded refreshes it. OnCraftButton checks the state again and does not rely on
    // these looks.
    const bool fills = _craft->State == CraftState::CanQuickFill;
    const bool isReady = _craft->State == CraftState::ReadyToCraft && !CraftSystem::Instance().IsCrafting();
    _button->SetText(fills ? T::_("자동 채우기") : T::_("제작"));
    _button->SetClickSound(fills ? UISound::ClickType::AutoFill : UISound::ClickType::ButtonHighlight);
    _button->SetSuppressed(!fills && !isReady);
    _button->SetEffect(isReady ? PresetButton::Effect::Emphasis : PresetButton::Effect::None);
}

void CraftGroup::RefreshBuildButton() {
    const BuildState state = _build->State;
    const bool fills = state == BuildState::CanQuickFill;
    // A blueprint that is not available holds back building only. In ReadyToPutMaterials the
    // button stays usable whatever the blueprint says, while in ReadyToBuild it is suppressed
    // without an available one.
    const bool builds = state == BuildState::ReadyToPutMaterialsAndBuild || state == BuildState::ReadyToBuild;
    const bool isAvailable = _build->Blueprint() && _build->Blueprint()->Available;
    _button->SetText(fills ? T::_("자동 채우기") : builds ? T::_("건설") : T::_("재료 넣기"));
    _button->SetClickSound(fills ? UISound::ClickType::AutoFill : UISound::ClickType::ButtonHighlight);
    _button->SetSuppressed(state == BuildState::MaterialsNotReady || (builds && !isAvailable));
    _button->SetEffect(builds && isAvailable ? PresetButton::Effect::Emphasis : PresetButton::Effect::None);
}

// --- The button

void CraftGroup::OnButton() {
    if (_craft)
        OnCraftButton();
    else if (_build)
        OnBuildButton();
}

// Each state but ReadyToCraft is dealt with inside the switch and returns, so the code below it
// runs only with tool and materials chosen. In CanQuickFill a press just fills the slots; crafting
// takes another press.
void CraftGroup::OnCraftButton() {
    SoundManager::PlayEvent("ui_button_craft");
    switch (_craft->State) {
        case CraftState::CanQuickFill:
            _craft->QuickFill();
            return Refresh();
        case CraftState::ToolNotReady:
            return UIManager::SystemMsg(T::_("도구가 선택되지 않았습니다."), 3);
        case CraftState::MaterialsNotReady:
            return UIManager::SystemMsg(T::_("재료가 선택되지 않았습니다."), 3);
        case CraftState::ReadyToCraft:
            break;
    }
    // Checked before the question, so that the player does not confirm a craft that could not
    // begin.
    if (CraftSystem::Instance().IsCrafting())
        return;
    // Without an item, or with one at SafeLevel::None, the craft begins unasked. Of the other
    // levels Locked has its own text, and whatever remains is worded as needed for a quest.
    const auto safest = _craft->GetSafestItem();
    if (!safest || safest->SafeLevel == SafeLevel::None)
        return Craft();
    const std::string_view question =
        safest->SafeLevel == SafeLevel::Locked
            ? T::N_("<em>잠금</em> 설정된 <em>{0}</em>{0:-이} 포함되어 있습니다. 정말로 제작하시겠습니까?")
            : T::N_("<em>임무</em> 수행에 필요한 <em>{0}</em>{0:-이} 포함되어 있습니다. 정말로 제작하시겠습니까?");
    UIManager::MessageBox()->Show(T::_(question, safest->Name), [this](bool isOk) {
        if (isOk)
            Craft();
    });
}

// The craft starts from the callback of the dismount request, not right after it. That callback
// captures nothing, so it does not need this window, which has been told to close by then.
void CraftGroup::Craft() {
    CloseAllUI();
    VehicleBase::RequestUnmountIfRiding(true, [] { CraftSystem::Instance().Craft(); });
}

void CraftGroup::OnBuildButton() {
    // Makes the action for a press: call(true, false) only puts materials in, call(false, true)
    // only builds, and call(true, true) puts them in before it builds.
    const auto call = [this](bool puts, bool builds) {
        // The construction is copied into the action, because the action may run only after a
        // question is answered, and by then _construction may have been replaced. Empty callbacks
        // are skipped below, since calling an empty std::function throws.
        return [puts, builds, construction = _construction] {
            CloseAllUI();
            if (puts && construction.PutMaterials)
                construction.PutMaterials();
            if (builds && construction.Build)
                construction.Build();
        };
    };
    switch (_build->State) {
        case BuildState::CanQuickFill:
            _build->QuickFill();
            return Refresh();
        case BuildState::MaterialsNotReady:
            return UIManager::SystemMsg(T::_("재료가 선택되지 않았습니다."), 3);
        case BuildState::ReadyToPutMaterials:
            // The message comes after put(), which closes the windows first.
            return ConfirmConstruction(T::_("재료를 넣으시겠습니까?"), [put = call(true, false)] {
                put();
                UIManager::SystemMsg(T::_("재료의 일부를 건설 부지에 넣었습니다."), 3);
            });
        case BuildState::ReadyToPutMaterialsAndBuild:
        case BuildState::ReadyToBuild:
            // Without an available blueprint the press does nothing. Otherwise the state decides
            // whether materials go in first: in ReadyToBuild the first argument is false.
            if (_build->Blueprint() && _build->Blueprint()->Available)
                ConfirmConstruction(T::_("정말로 건설하시겠습니까?"),
                                    call(_build->State == BuildState::ReadyToPutMaterialsAndBuild, true));
    }
}

// Only what the player would miss is worth a question.
void CraftGroup::ConfirmConstruction(std::string_view question, std::function<void()> action) {
    // With nothing locked or needed for a quest the action runs at once, and the question is never
    // shown.
    const auto safest = _slots->GetSafestItem();
    if (!safest || safest->SafeLevel == SafeLevel::None)
        return action();
    const std::string_view reason = safest->SafeLevel == SafeLevel::Locked
                                        ? T::N_("<em>잠금</em> 설정된 <em>{0}</em>{0:-이} 포함되어 있습니다.")
                                        : T::N_("<em>임무</em> 수행에 필요한 <em>{0}</em>{0:-이} 포함되어 있습니다.");
    // The question is joined into a new string right here, so a view of it is enough. The action
    // has to outlive this call and is therefore moved into the callback.
    UIManager::MessageBox()->Show(engine::Concat(T::_(reason, safest->Name), ' ', question),
                                  [action = std::move(action)](bool isOk) {
                                      if (isOk)
                                          action();
                                  });
}

// --- How it went

void CraftGroup::OnCraftingStarted() {
    // Read from LastCraftData and not from _craft, which may be null or refilled for something
    // else. Without a recipe or a timer there is nothing to show progress for.
    const auto& work = CraftSystem::Instance().LastCraftData();
    auto* timer = CraftSystem::Instance().CraftingTimer();
    if (!work.Recipe || !timer)
        return;
    if (auto* gauge = TimerSystem::Play<ItemWindowProgressGauge>(timer->Timer())) {
        Logic::Item::ItemDataList items;
        // The gauge takes one flat list: the materials of all slots, with the tool at the end if
        // there is one.
        for (const auto& [slot, materials] : work.Materials)
            items.insert(items.end(), materials.begin(), materials.end());
        if (work.Tool)
            items.push_back(work.Tool);
        gauge->Set(work.Recipe->Name, std::move(items));
    }
    PlayerController* player = PlayerController::Instance();
    if (player && work.Workbench)
        player->RotateToPosition(work.Workbench->InteractionPosition(), true);
    // An empty id stands for a craft without a workbench when the motion is looked up.
    const std::string workbench = work.Workbench ? work.Workbench->BlueprintId : std::string();
    const auto motion =
        MotionInfo::MotionMap::Instance().GetCraftMotion(work.Recipe->Id, workbench, work.CreateMaterialsTags());
    const PlayerBehavior* avatar = PlayerBehavior::LocalPlayer;
    // Null if either the avatar or the motion updater is missing, so the block may use both
    // without further checks.
    if (auto* motions = avatar ? PlayerController::MotionUpdater() : nullptr) {
        // The motion is meant to last until OnCraftingEnded replaces it, so this time is only an
        // upper limit.
        constexpr float UntilItEnds = 3600;
        LocalMotionUpdater::MotionOptions options{.Time = UntilItEnds, .Equip = motion.Equip};
        // What the motion itself puts in the hand comes first. Only if it names nothing is the
        // tool shown, in its own colours.
        if (motion.Equip.empty() && work.Tool) {
            options.Equip = Logic::Item::Util::GetItemModel(*work.Tool, avatar->IsMale).value_or("");
            options.EquipColor = work.Tool->Colors;
        }
        // Remembered so that OnCraftingEnded can end this very motion.
        _motion = motion.Motion;
        motions->Motion(_motion, options);
    }
    if (auto* flights = avatar ? UIManager::FindScript<IconMoveEffectGroup>() : nullptr)
        flights->RegisterSlotContainer(work, PlaceInInterface(avatar->FloatingUIPosition()));
    DeathActionDescriptor::SetLastAction(DeathActionDescriptor::ActionType::Craft, work.Recipe->Name);
}

void CraftGroup::OnCraftingEnded() {
    // The exchange empties _motion while handing it over, so a second end, or the end of a craft
    // that started no motion here, leaves the player's motion alone.
    if (auto* motions = PlayerController::MotionUpdater(); motions && !_motion.empty())
        motions->RefreshMotion(std::exchange(_motion, {}), true, true);
    // RefreshCraftButton looks at IsCrafting, so the button has to be drawn again once the craft
    // is over.
    if (IsOpened())
        RefreshButton();
}

void CraftGroup::OnCraftSucceed(const Messages::Crafted& crafted) {
    auto* motions = PlayerController::MotionUpdater();
    if (motions && crafted.Result == Shared::Item::Result::GreatSuccess)
        motions->Motion("Craft_Success");
    SoundManager::PlayEvent("UI_Craft_Success_01");
    // The sound plays in any case, but the alarm needs an item to show.
    if (crafted.Items.empty())
        return;
    // The first item stands for all of them in name, level, quality and icon. The count is the
    // number of entries: three give "x3", while a single one is shown without a number.
    const Messages::Item& item = crafted.Items.front();
    const std::size_t count = crafted.Items.size();
    UI::Alarm::AlarmGroup::RewardAlarm(
        {.Main = count > 1 ? T::_("{1:lv:} <em>{0}</em> 제작 성공 <em>x{2}개</em>", item.Name, item.Level, count)
                           : T::_("{1:lv:} <em>{0}</em> 제작 성공", item.Name, item.Level),
         .Sub = Logic::Item::Util::ItemQualityString(item),
         .Icon = item.Icon,
         .Colors = ItemColor::Of(item)},
        RewardEffectType::Craft);
}

// There is no result to show, so the name and icon come from the recipe and the reason from the
// action info.
void CraftGroup::OnCraftFailed(const Crafting::Recipe& recipe, const Messages::ActionInfo& info) {
    if (auto* motions = PlayerController::MotionUpdater())
        motions->Motion("Craft_Fail");
    UI::Alarm::AlarmGroup::RewardAlarm({.Main = T::_("<em>{0}</em> 제작 실패", recipe.Name),
                                        .Sub = Logic::Item::Util::ActionInfoDetailString(info),
                                        .Icon = recipe.Icon},
                                       RewardEffectType::CraftFail);
}

void CraftGroup::OnEntrustedCraftStarted() {
    UIManager::SystemMsg(T::_("제작을 시작했습니다."), 3);
    const Artifact* workbench = CraftSystem::Instance().LastCraftData().Workbench;
    // The message is shown either way, but the particle and its sound need a workbench, because
    // the particle is placed at its centre.
    if (!workbench)
        return;
    ParticleManager::Emit(_entrustedCraftParticle, {.Position = workbench->Center()});
    SoundManager::PlayEvent(_entrustedCraftSound);
}

// --- For the guide

engine::SceneObject* CraftGroup::GetSelectableItemTranform() const {
    // No icon gives null and not the address of an object, so callers have to check.
    const ItemIcon* icon = _materialSelect->GetFirstSelectableEnabledItemOrNull();
    return icon ? &icon->Object() : nullptr;
}

engine::SceneObject* CraftGroup::GetNextRecipeSlotTransfrom() const {
    const RecipeSlotWidget* step = _stepSelect->GetNextRecipeSlotWidget();
    return step ? &step->Object() : nullptr;
}

engine::SceneObject* CraftGroup::GetButtonTransform() const {
    return &_button->Object();
}
