/*
 * Draws one place of a workbench and acts on taps, with all of it resting on two optionals, a
 * finished result and a running craft. The three setters fill at most one of them and call
 * Refresh, which works out every icon, label and timer from that state. Taps and presses read the
 * same state to choose between taking, cancelling, skipping and starting a craft. Requests to the
 * server name the workbench through the last interaction target, and are dropped when there is
 * none. Cancel mode is shared with other places through a signal, so a long press here only
 * announces it.
 */
#include "crafting/making/InteractionCraftSlotWidget.h"

#include <algorithm>
#include <cmath>

#include "crafting/CraftSystem.h"
#include "crafting/RecipeSystem.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/InventorySystem.h"
#include "items/icons/ItemGradeViewer.h"
#include "messages/items/PropKey.h"
#include "net/Connections.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "uikit/ItemIconTex.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/SyncString.h"
#include "uikit/popups/WidgetTooltipControl.h"

REFLECT_COMPONENT(InteractionCraftSlotWidget, engine::Component,
                  FIELDS(_emphasis, _itemTexture, _emptyIcon, _countLabel, _itemGradeViewer, _itemModifiedCountViewer,
                         _cancelButton, _timerLabel, _timerSprite),
                  CALLS())

using InteractionData::Interaction;
using L10N::T;
using Logic::Item::ItemData;

namespace {

// The workbench that the menu belongs to.
std::optional<Messages::PropKey> CurrentWorkbench() {
    // Empty while nothing has been touched, and then taking, cancelling and skipping all return
    // without a request.
    const auto& target = InteractionSystem::Instance().LastInteractionTarget;
    return target ? std::optional(Messages::PropKey{target->EntityId, target->Tile}) : std::nullopt;
}

// Callback for cancelling and skipping. A success sends the touch message again, while a failure
// leaves the place showing the craft it had.
void TouchAgain(bool isSuccess) {
    if (isSuccess)
        InteractionSystem::Instance().SendTouchMsg();
}
}

// --- What it shows

void InteractionCraftSlotWidget::SetCrafted(const Messages::CraftedResult& crafted) {
    // The result is stored and the craft dropped before Refresh, since Refresh and OnClick count
    // on at most one of them being set.
    _crafted = crafted;
    _crafting.reset();
    // Each of the three setters marks the place as filled, and nothing in this class takes the
    // mark back, so whoever runs a fill has to clear it beforehand.
    Valid = true;
    Refresh();
}

void InteractionCraftSlotWidget::SetCrafting(const Messages::Crafting& crafting) {
    _crafted.reset();
    _crafting = crafting;
    Valid = true;
    Refresh();
}

void InteractionCraftSlotWidget::SetEmpty() {
    _crafted.reset();
    _crafting.reset();
    Valid = true;
    Refresh();
}

std::string InteractionCraftSlotWidget::Id() const {
    return _crafted ? _crafted->Id : _crafting ? _crafting->Id : std::string();
}

// Needs a running craft, as it reads _crafting unchecked. With Since at 100, a Duration of 60 and
// a server time of 130 it gives 30, and once the craft is due it falls below zero, so callers
// limit the value themselves.
double InteractionCraftSlotWidget::RemainingSeconds() const {
    return _crafting->Since + _crafting->Duration - Connections::Frontend().GetPredictedServerTime();
}

void InteractionCraftSlotWidget::Refresh() {
    // State set while the object is inactive isn't lost: OnEnable calls Refresh again and draws it
    // then.
    if (!Object().IsActive())
        return;
    _emphasis->SetActive(_crafted.has_value());
    _countLabel->Object().SetActive(_crafted.has_value());
    _itemGradeViewer->Object().SetActive(_crafted.has_value());
    _itemModifiedCountViewer->Object().SetActive(_crafted.has_value());
    _emptyIcon->SetActive(IsEmpty());
    _timerLabel->Object().SetActive(_crafting.has_value());
    _timerSprite->Object().SetActive(_crafting.has_value());
    // Passing the mode through its setter again switches it off when the craft it was meant for is
    // gone, and brings the cancel button in line.
    SetCancelMode(_isCancelMode);
    if (IsEmpty())
        return _itemTexture->Object().SetActive(false);
    if (_crafted)
        return ShowResult();
    if (const auto recipe = RecipeSystem::Instance().GetRecipe(_crafting->RecipeId))
        RecipeSystem::ShowIcon(*_itemTexture, *recipe);
    else
        _itemTexture->SetIcon("");
    // The text function can run after the widget or its craft is gone, so it holds a reference and
    // checks both, giving an empty text then and when the time is up. The period is what is left
    // of the current second, 0.3 at 12.3 seconds, so that the text changes with the second. The
    // lower limit keeps it from being zero on a whole second.
    SyncString([self = engine::Ref(this)](float& period) -> std::string {
        const double seconds = self && self->_crafting ? self->RemainingSeconds() : 0;
        if (seconds <= 0)
            return {};
        period = std::max(0.01f, static_cast<float>(seconds - std::floor(seconds)));
        return L10N::TimedeltaFormatter::FormatTimedelta(seconds, 2, "sec");
    }).ShowIn(*_timerLabel);
}

void InteractionCraftSlotWidget::ShowResult() {
    constexpr int PipsPerRow = 5;
    const auto& items = _crafted->Items;
    // Counts the entries of the result, not amounts within them: three entries give x3, a single
    // one no text. The first entry stands for all in the icon, grade and modified count.
    _countLabel->SetText(items.size() > 1 ? engine::Concat('x', items.size()) : std::string());
    // A result can have no items and still count as crafted, so what the viewers showed before is
    // cleared here.
    if (items.empty()) {
        _itemTexture->SetIcon("");
        _itemGradeViewer->Set(nullptr, 0.5f, true, PipsPerRow);
        return _itemModifiedCountViewer->Set(0);
    }
    const ItemData item(items.front());
    _itemTexture->SetIcon(item);
    _itemGradeViewer->Set(&item, 0.5f, true, PipsPerRow);
    _itemModifiedCountViewer->Set(item.ModifiedCount);
}

void InteractionCraftSlotWidget::OnFrame() {
    // The check of Duration avoids a division by zero. The sprite empties as time passes, 0.25
    // with 30 of 120 seconds left, and the clamp covers an overdue craft.
    if (_crafting && _crafting->Duration > 0)
        _timerSprite->SetFillAmount(
            std::clamp(static_cast<float>(RemainingSeconds()) / _crafting->Duration, 0.0f, 1.0f));
}

void InteractionCraftSlotWidget::SetCancelMode(bool isOn) {
    // Cancel mode needs a running craft, so switching it on for an empty or finished place leaves
    // it off.
    _isCancelMode = isOn && _crafting;
    _cancelButton->SetActive(_isCancelMode);
}

// --- What the player does

void InteractionCraftSlotWidget::OnPress(bool isDown) {
    // Only the press itself counts, not the release, and only a finished result with at least one
    // item has something to describe.
    if (!isDown || !_crafted || _crafted->Items.empty() || !UIManager::Popup())
        return;
    const Messages::Item& item = _crafted->Items.front();
    const std::size_t count = _crafted->Items.size();
    const std::string level = LocalizeUtil::FormatLevel(item.Level);
    auto* tooltip = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
    tooltip->Set({}, count > 1 ? T::Format("<em>{0}</em> {1} x{2}", level, item.Name, count)
                               : T::Format("<em>{0}</em> {1}", level, item.Name));
    tooltip->Direction = TooltipBase::TooltipDirection::Vertical;
    tooltip->Sign = 1;
    tooltip->Show(&Object(), {0, 20}, 5);
}

void InteractionCraftSlotWidget::OnLongPress() {
    // Leaves its own mode as it is and sends out the opposite one. The mode changes when
    // SetCancelMode is called in answer.
    if (_crafting)
        CancelModeChanged(!_isCancelMode);
}

void InteractionCraftSlotWidget::OnClick() {
    // The order follows the state: a result is taken first, a running craft is cancelled or
    // skipped depending on the mode, and only an empty place gets as far as the menu verbs.
    if (_crafted)
        return TakeCrafted();
    if (_crafting)
        return _isCancelMode ? CancelCrafting() : SkipCrafting();
    InteractionSystem& interactions = InteractionSystem::Instance();
    // Craft is tried before Dye, and the first one in the menu is selected if there is a target.
    // The entry is handed over as a copy, which stays whole even if the menu list changes during
    // the selection.
    for (const Interaction verb : {Interaction::Craft, Interaction::Dye})
        if (const InteractionMenuData* entry = interactions.MenuList().Find(verb); entry && interactions.Target)
            return interactions.SelectInteractionMenu(InteractionMenuData(*entry));
}

// It looks taken at once, and comes back when the server says no.
void InteractionCraftSlotWidget::TakeCrafted() {
    const auto workbench = CurrentWorkbench();
    if (!workbench)
        return;
    // SetEmpty below drops _crafted, so the callback needs its own copy to put back.
    const Messages::CraftedResult taken = *_crafted;
    std::vector<std::string> ids;
    for (const Messages::Item& item : taken.Items)
        ids.push_back(item.Id);
    InventorySystem::Instance().TakeOutItems(workbench->EntityId, workbench->Tile, ids,
                                             [self = engine::Ref(this), taken](bool isSuccess) {
                                                 // Puts the result back only if the widget still
                                                 // exists and the place is still empty. If it was
                                                 // filled with something else meanwhile, that stays.
                                                 if (self && !isSuccess && self->IsEmpty())
                                                     self->SetCrafted(taken);
                                             });
    SetEmpty();
    if (UIManager::Popup())  // else the tip about it takes the next tap
        UIManager::Popup()->Tooltip<WidgetTooltipControl>()->Hide();
}

void InteractionCraftSlotWidget::CancelCrafting() {
    const auto workbench = CurrentWorkbench();
    if (!workbench)
        return;
    // The workbench and the id are captured before the question is shown, so the answer applies to
    // the craft that was asked about, even if the place shows another by then.
    UIManager::MessageBox()->Show(T::_("진행 중인 제작을 취소하시겠습니까? 취소하면 제작 중인 물건은 사라집니다"),
                                  [workbench, id = _crafting->Id](bool isOk) {
                                      if (isOk)
                                          CraftSystem::CancelCrafting(*workbench, id, TouchAgain);
                                  });
}

void InteractionCraftSlotWidget::SkipCrafting() {
    // A craft without a skip cost can't be finished early, and the tap does nothing.
    const auto workbench = CurrentWorkbench();
    if (!workbench || !_crafting->SkipCost)
        return;
    // Fractions of the cost are cut off for the question, so 12.7 is shown as 12.
    UIManager::MessageBox()->ShowPayConfirm(static_cast<std::int64_t>(std::floor(_crafting->SkipCost->Get())),
                                            Shared::Economy::Currency::Gem, T::_("즉시 완료하시겠습니까?"),
                                            [workbench, id = _crafting->Id](bool isOk) {
                                                if (isOk)
                                                    CraftSystem::SkipEntrustedCraft(*workbench, id, TouchAgain);
                                            });
}
