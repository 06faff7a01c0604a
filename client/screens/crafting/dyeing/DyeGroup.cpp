/*
 * Runs the workbench window where an item is dyed or bleached, with a preview of the outcome. Open
 * sets workbench and mode, and OnUpdateInventory fills both lists by that mode. A new target goes
 * to the result widget and then to the parts widget, whose SelectPartChanged leads to
 * RefreshDyeResult; a new dye or part leads there directly. That method recolours the preview and
 * asks for an estimate, and an answer counts only while its number is the latest. OnDyeApply
 * closes the window and sends the request after the lock question and the dismount.
 */
#include "crafting/dyeing/DyeGroup.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "buildings/Artifact.h"
#include "core/Enums.h"
#include "core/StringExtensions.h"
#include "crafting/CraftSystem.h"
#include "crafting/RecipeSystem.h"
#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/TouchHandler.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/InventorySystem.h"
#include "items/ItemUtil.h"
#include "items/LockQuestion.h"
#include "items/icons/ItemList.h"
#include "messages/items/Craft.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"
#include "player/riding/VehicleBase.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIModelRenderBuilder.h"
#include "ui/UITitleWidget.h"
#include "ui/UIUtility.h"
#include "uikit/ItemIconTex.h"
#include "uikit/MessageBox.h"
#include "uikit/RectLayout.h"
#include "uikit/SelectableButton.h"

REFLECT_COMPONENT(DyePartsWidget, engine::Component,
                  FIELDS(_noData, _partsContainer, _partButtonBase, _iconTexture, _defaultColor, _selectColor1,
                         _selectColor2, _blinkPeriod),
                  CALLS())
REFLECT_COMPONENT(DyeResultWidget, engine::Component,
                  FIELDS(_modelWidget, _modelTexture, _iconTexture, _nameLabel, _estimateLabel), CALLS())
REFLECT_COMPONENT(DyeGroup, UIBase,
                  FIELDS(_titleWidget, _areas, _dyesListTitle, _dyeTargetTitle, _targetItemList, _dyeItemList,
                         _dyePartsWidget, _dyeResultWidget, _applyButton, _bleachGuideMsgObj),
                  CALLS())

using CostumeType = CharacterCostume::CostumeType;
using InteractionData::Interaction;
using L10N::T;
using Logic::Item::ItemData;
using Shared::Item::ColorChannel;
using WeaponFramework = PlayerBehavior::WeaponFramework;

// --- The parts

void DyePartsWidget::OnCreate() {
    _partButtons.SetBase(_partButtonBase);
    _partButtons.SetUseBase(true);
    _partButtons.Init([this](SelectableButton& button) {
        // Set loads the buttons in channel order, so a button's index is its channel. Channels
        // that cannot be dyed have suppressed buttons, and clicks on those are ignored.
        button.Clicked.Add(*this, [this, &button] {
            if (!button.Suppressed())
                Select(_partButtons.IndexOf(&button));
        });
    });
}

// Keeps the selected part if the new item can be dyed there, otherwise takes its first dyeable
// channel. With part 2 selected, an item dyeable in 1 and 2 stays at 2, one dyeable in 0 and 1
// goes to 0, and one dyeable nowhere gives -1, which keeps the apply button suppressed. The item
// must not be null.
void DyePartsWidget::Set(const ItemPtr& item) {
    _item = item;
    _noData->SetActive(false);
    _partsContainer->SetActive(true);
    int first = -1;
    _partButtons.BeginLoad();
    for (int channel = 0; channel < item->Colors.Count(); ++channel) {
        SelectableButton& button = *_partButtons.GetNext();
        const bool isDyeable = item->IsDyeable(static_cast<ColorChannel>(channel));
        button.SetText(engine::Concat(channel + 1));
        button.SetSuppressed(!isDyeable);
        if (isDyeable && first < 0)
            first = channel;
    }
    _partButtons.EndLoad();
    std::vector<engine::ui::Widget*> buttons;
    for (SelectableButton* button : _partButtons)
        buttons.push_back(button->Widget());
    UIUtility::WidgetsReposition(buttons, {1, 0, 0}, 12);
    const bool isValid = _selectedPart >= 0 && item->IsDyeable(static_cast<ColorChannel>(_selectedPart));
    Select(isValid ? _selectedPart : first);
}

// Does not fire SelectPartChanged, so the caller has to refresh the result itself, as
// OnUpdateTargetItem does. Clearing _item also stops the blinking.
void DyePartsWidget::Reset() {
    _item = nullptr;
    _selectedPart = -1;
    _noData->SetActive(true);
    _partsContainer->SetActive(false);
}

// Fires even when the index is the same as before. Set counts on it: another item with the same
// part still needs its colours and estimate refreshed.
void DyePartsWidget::Select(int index) {
    _selectedPart = index;
    for (int i = 0; i < _partButtons.Count(); ++i)
        _partButtons[i]->SetSelected(i == index);
    SelectPartChanged();
}

void DyePartsWidget::OnLateFrame() {
    if (!_item)
        return;
    // Brings the sine from -1..1 to 0..1, so the colour swings between the two select colours.
    // _blinkPeriod multiplies the time, so a larger value blinks faster: 2 gives two full swings
    // per unit of Time::Now.
    const float share = (std::sin(_blinkPeriod * 2 * std::numbers::pi_v<float> * engine::Time::Now) + 1) / 2;
    const auto mix = [share](float from, float to) { return from + (to - from) * share; };
    const engine::Color blink{mix(_selectColor1.R, _selectColor2.R), mix(_selectColor1.G, _selectColor2.G),
                              mix(_selectColor1.B, _selectColor2.B), 1};
    // Channels that the item lacks blink along with the selected one. With two colours and part 0
    // selected, channels 0 and 2 blink and 1 keeps the default.
    const auto colorOf = [&](int channel) {
        return channel == _selectedPart || channel >= _item->Colors.Count() ? blink : _defaultColor;
    };
    _iconTexture->SetIcon(_item->Icon, ItemColor(colorOf(0), colorOf(1), colorOf(2)));
}

// --- The result

void DyeResultWidget::OnCreate() {
    // Only the sideways part of a drag counts: a delta of 10 turns the model by -10 about its
    // vertical axis, on top of the turn it already has.
    engine::ui::EventListener::Get(_modelWidget->Object())
        .Dragged.Add(*this, [this](engine::SceneObject*, engine::Vec2 delta) {
            if (_previewModel)
                _previewModel->Place().SetLocalRotation(_previewModel->Place().LocalRotation() *
                                                        engine::FromEulerAngles({0, -delta.x, 0}));
        });
}

// The empty path makes SetColor tint the icon instead of the model, and makes the next SetModel
// dress the model again even for the same item. The preview model itself is kept.
void DyeResultWidget::SetUnknownModel() {
    _modelPath.clear();
    _iconSprite = "icon_question";
    _nameLabel->SetText({});
    _modelTexture->Object().SetActive(false);
    _iconTexture->SetIcon(_iconSprite);
    ResetEstimate();
}

// Shows the item worn or held by a likeness of the player, or as an icon when it has no model or
// there is no local player. Has to run before SetColor, which goes by the _modelPath and
// _isEquipments left here.
void DyeResultWidget::SetModel(const ItemData& item) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const std::string model = Logic::Item::Util::GetItemModel(item, !player || player->IsMale).value_or("");
    _nameLabel->SetText(T::Format("{0} {1:lv:}", item.Name, item.Level));
    const bool hasModel = !model.empty() && player;
    _iconSprite = hasModel ? std::string() : item.Icon;
    _modelTexture->Object().SetActive(hasModel);
    // The new path is stored before Dress, which reads it. An item with the same model as the last
    // one skips Dress and only gets its colours from SetColor.
    if (!hasModel)
        _modelPath.clear();
    else if (std::exchange(_modelPath, model) != model)
        Dress(item);
    _iconTexture->Object().SetActive(!hasModel);
}

// As the player is, but for the one thing.
void DyeResultWidget::Dress(const ItemData& item) {
    // The preview model is made once and then only dressed anew until OnDisable drops it. Its
    // rendering is set up in that first call alone.
    const bool isNew = !_previewModel;
    Messages::PlayerDisplay display = PlayerBehavior::LocalPlayer->Display;
    const std::string framework = item.GetStringAttribute("weapon_framework");
    // A thing with a weapon_framework is held. Otherwise the costume type of its path picks head,
    // hair or beard, and whatever is left goes on the body.
    _isEquipments = !framework.empty();
    if (_isEquipments)
        display.Equip = _modelPath;
    else if (const CostumeType type = CharacterCostume::GetCostumeType(_modelPath); type == CostumeType::Head)
        display.Head = _modelPath;
    else if (type == CostumeType::Hair)
        display.Hair = _modelPath;
    else if (type == CostumeType::Beard)
        display.Beard = _modelPath;
    else
        display.Body = _modelPath;
    if (isNew) {
        _uiModelRender = UIModelRenderBuilder::Make();
        _previewModel = &PlayerManager::MakePreview(PlayerBehavior::LocalPlayer->IsMale, display);
        _previewModel->Place().SetLocalEulerAngles({0, 180, 0});  // towards the player
    } else {
        PlayerManager::SetDisplay(*_previewModel, display);
    }
    const WeaponFramework held =
        Utils::Extensions::TryEnum<WeaponFramework>(framework).value_or(WeaponFramework::BAREHAND);
    _previewModel->ChangeWeaponType(held);
    // Named after the attribute's own text with _Stand behind it; BAREHAND takes its place when
    // that is empty.
    _previewModel->PlayMotionForcely(
        engine::Concat(Utils::Extensions::ToTitleCase(framework.empty() ? "BAREHAND" : framework), "_Stand"), 1);
    if (!isNew || !_uiModelRender)
        return;
    _uiModelRender->SetModel(&_previewModel->Object(), 0.05f, 1.2f);
    _uiModelRender->FillTexture(*_modelTexture, {0.5f, 0});
    // From head to foot, with nothing on both sides of it where there is more room.
    const engine::Vec2 room = _modelTexture->LocalSize();
    // The share of the texture's width that fits the widget's shape at full height, centred. A
    // widget of 200 by 400 takes 0.5 from 0.25 on; one of 600 by 400 takes 1.5 from -0.25 on, past
    // both edges. The max keeps a height of zero from being divided by.
    const float width = room.x / std::max(room.y, 1.0f);
    _modelTexture->SetTextureRect({(1 - width) / 2, 0, width, 1});
}

// A path that is not empty means that Dress has run, so _previewModel is set and is used without a
// check. Whoever clears the model has to clear the path too.
void DyeResultWidget::SetColor(const ItemColor& colors) {
    if (_modelPath.empty())
        return _iconTexture->SetIcon(_iconSprite, colors);
    if (_isEquipments)
        _previewModel->ChangeEquipmentColor(colors);
    else
        _previewModel->ChangeCostumeColor(CharacterCostume::GetCostumeType(_modelPath), colors);
}

void DyeResultWidget::SetEstimate(const Messages::CraftEstimation& estimation) {
    _estimateLabel->SetText(
        T::_("성공률 <em>{0:P0}</em>  내구도 {1}  가공 {2}", estimation.SuccessRate,
             Logic::Item::Util::LocalizedDurability(estimation.Durability.x, estimation.Durability.y),
             Logic::Item::Util::LocalizedModifiableCount(estimation.ModifiableCount)));
}

void DyeResultWidget::ResetEstimate() {
    _estimateLabel->SetText({});
}

// Path and model go together: with the path left in place, SetModel would skip Dress for the same
// item and SetColor would use a null model.
void DyeResultWidget::OnDisable() {
    _modelPath.clear();
    _iconSprite.clear();
    _previewModel = nullptr;
    UIModelRenderBuilder::Release(std::exchange(_uiModelRender, {}));  // with the model
}

// --- The window

void DyeGroup::OnFirstFrame() {
    _targetItemList->FixedIconSize = _dyeItemList->FixedIconSize = true;
    // A new target changes the model and the parts too, so it takes the longer way. A dye or a
    // part only touches colours and estimate.
    _targetItemList->OnUpdateSelectItem.Add(*this, &DyeGroup::OnUpdateTargetItem);
    _dyeItemList->OnUpdateSelectItem.Add(*this, &DyeGroup::RefreshDyeResult);
    _dyePartsWidget->SelectPartChanged.Add(*this, &DyeGroup::RefreshDyeResult);
    _applyButton->Clicked.Add(*this, &DyeGroup::OnDyeApply);
    // Both verbs open this one window, each in its own mode. The handlers hold a Ref and do
    // nothing once the window is gone or when the target is not an Artifact.
    for (const auto& [verb, mode] :
         {std::pair(Interaction::Dye, Mode::Dyeing), std::pair(Interaction::Bleach, Mode::Bleaching)})
        InteractionSystem::Instance().AddInteractionHandler(
            verb, [self = engine::Ref<DyeGroup>(this), mode = mode](const InteractionObject& target) {
                if (auto* workbench = dynamic_cast<Artifact*>(target.ImmovableTarget()); self && workbench)
                    self->Open(*workbench, mode);
            });
}

// Workbench and mode have to be set before the plain Open: TryOpen refuses without a workbench,
// and the lists are filtered by the mode. The lists get their first fill here, as TryOpen only
// subscribes to later changes.
void DyeGroup::Open(Artifact& workbench, Mode mode) {
    const bool isDyeing = mode == Mode::Dyeing;
    _workbench = &workbench;
    _currentMode = mode;
    _titleWidget->SetTitle(isDyeing ? T::_("염색") : T::_("탈색"));
    _dyesListTitle->SetText(isDyeing ? T::_("염색약") : T::_("탈색제"));
    _dyeTargetTitle->SetText(isDyeing ? T::_("염색 부위") : T::_("탈색 부위"));
    _applyButton->SetText(isDyeing ? T::_("염색하기") : T::_("탈색하기"));
    _bleachGuideMsgObj->SetActive(!isDyeing);
    Open();
    if (IsOpened())
        OnUpdateInventory();
}

// Drops the selections of the last visit, and subscribes to the inventory only once the base has
// opened. TryClose undoes the subscription.
bool DyeGroup::TryOpen() {
    if (!_workbench || !UIBase::TryOpen())
        return false;
    _areas->UpdateLayout();
    UIUtility::UpdateAnchors(&_areas->Object());
    _targetItemList->DeselectAllItems(false);
    _dyeItemList->DeselectAllItems(false);
    InventorySystem::Instance().PlayerInventoryUpdated.Add(*this, &DyeGroup::OnUpdateInventory);
    return true;
}

bool DyeGroup::TryClose() {
    InventorySystem::Instance().PlayerInventoryUpdated.Remove(*this);
    _workbench = nullptr;
    return UIBase::TryClose();
}

void DyeGroup::OnUpdateInventory() {
    const bool isDyeing = _currentMode == Mode::Dyeing;
    const auto& bag = InventorySystem::Instance().PlayerItemList();
    // Items with IsEquipments set are left out in both modes. Bleaching also asks for a
    // ModifiableCount above zero, while dyeing takes an item with 0.
    _targetItemList->SetItemList({.List = &bag, .Predicate = [isDyeing](const ItemData& item) {
                                      return item.IsDyeable() && !item.IsEquipments &&
                                             (isDyeing || item.ModifiableCount > 0);
                                  }});
    _dyeItemList->SetItemList({.List = &bag, .Predicate = [isDyeing](const ItemData& item) {
                                   return item.HasTag(isDyeing ? "dye_medicine" : "decolorizer");
                               }});
    // The selected target may have changed or gone with the inventory, so model, parts and
    // estimate are all worked out again.
    OnUpdateTargetItem();
}

void DyeGroup::OnUpdateTargetItem() {
    if (const ItemPtr target = _targetItemList->LastSelectedItem()) {
        // Has to come before the parts: their Set ends in RefreshDyeResult, which would otherwise
        // put the new colours on the previous model.
        _dyeResultWidget->SetModel(*target);
        _dyePartsWidget->Set(target);  // tells of its part
    } else {
        _dyePartsWidget->Reset();
        RefreshDyeResult();
    }
}

void DyeGroup::RefreshDyeResult() {
    const ItemPtr target = _targetItemList->LastSelectedItem(), dye = _dyeItemList->LastSelectedItem();
    const int part = _dyePartsWidget->SelectedPart();
    const auto channel = static_cast<ColorChannel>(part);
    _applyButton->SetSuppressed(!target || !dye || part < 0);
    // Counts up on each call, even with nothing selected, so that an answer still on its way is
    // dropped. If one dye asks as number 4 and the next as 5, the answer to 4 finds 5 and is
    // ignored.
    const int estimate = ++_estimates;
    _dyeResultWidget->ResetEstimate();
    if (!target)
        return _dyeResultWidget->SetUnknownModel();
    // Worked on apart from the item, whose own colours stay as they are. Without a dye or a part
    // they reach the preview unchanged.
    ItemColor colors = target->Colors;
    if (dye && part >= 0) {
        const auto& recipes = RecipeSystem::Instance();
        // The dye's own tag, not the window's mode, picks the recipe and the way the colours
        // change.
        const bool bleaches = dye->HasTag("decolorizer");
        const auto recipe = bleaches ? recipes.GetBleachingRecipe(channel) : recipes.GetDyeingRecipe(channel);
        const auto* modify = dynamic_cast<const Crafting::RecipeModify*>(recipe.get());
        // With no recipe, or one that is not a RecipeModify, the strength is 0.
        const float strength = modify ? modify->AddColorRate : 0;
        if (bleaches)
            colors.Bleaching(part, strength);
        else
            colors.Dyeing(part, dye->Colors[0], strength);
        CraftSystem::DyeingEstimate(
            _workbench, target, dye, channel,
            [self = engine::Ref<DyeGroup>(this), estimate](const Messages::CraftEstimation* estimation) {
                if (self && estimation && self->_estimates == estimate)
                    self->_dyeResultWidget->SetEstimate(*estimation);
            });
    }
    _dyeResultWidget->SetColor(colors);
}

// Checks the same three things that suppress the button, so a click without them does nothing. The
// workbench is copied before the window closes, because TryClose empties _workbench.
void DyeGroup::OnDyeApply() {
    const ItemPtr target = _targetItemList->LastSelectedItem(), dye = _dyeItemList->LastSelectedItem();
    const int part = _dyePartsWidget->SelectedPart();
    if (!target || !dye || part < 0)
        return;
    const std::vector<ItemPtr> items{target, dye};
    const EntityRef<Artifact> workbench = _workbench;
    ForceClose();  // first: what follows may begin with a question
    // The request is sent only from the inner callback, after the lock question and then the
    // dismount. Neither callback captures this, so they do not depend on the closed window.
    LockQuestion::ShowLockConfirm(
        items, [target, dye, workbench, channel = static_cast<ColorChannel>(part)](const auto&) {
            VehicleBase::RequestUnmountIfRiding(
                true, [=] { CraftSystem::Instance().Dyeing(workbench, target, dye, channel); });
        });
}
