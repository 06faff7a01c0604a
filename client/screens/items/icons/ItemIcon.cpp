/*
 * Fills one cell of an item list with an item's picture and marks, and keeps the marks in step
 * with selection, locking, wear and size. Set has to come first and needs a real item, since it
 * reads it unchecked and the later durability checks read the stored one. The icon holds its own
 * selected flag and mode, but asks the parent list for the selection limit and for the item's turn
 * when it refreshes the selector. SetWidgetSize and SetPosition then let the list lay the icon
 * out.
 */
#include "items/icons/ItemIcon.h"

#include <algorithm>
#include <string>

#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "items/icons/ItemGradeViewer.h"
#include "items/icons/ItemList.h"
#include "text/LocalizeUtil.h"
#include "ui/UIUtility.h"
#include "uikit/ItemIconTex.h"
#include "uikit/PresetColor.h"

REFLECT_MEMBER_ENUM(ItemIcon, MultiIconMode, Check, Index)
REFLECT(ItemIcon::MultiSelector, Parent, CheckSprite, IndexLabel, IndexBg)
REFLECT(ItemIcon::Options, SelectorColorEnabled, SelectorColorDisabled, LevelColorNormal, LevelColorWarning)
REFLECT_COMPONENT(ItemIcon, engine::Component,
                  FIELDS(_itemIcon, _itemGradeViewer, _itemModifiedCountViewer, _gauge, _selector, _multiSelector,
                         _selectBg, _disableBg, _equipMacker, _lockedIcon, _newIcon, _itemLv, _durabilityWarning,
                         _warpLockObject, _options),
                  CALLS())

using engine::Vec2;
using engine::Vec3;
using engine::ui::TweenAlpha;
using engine::ui::TweenPosition;
using Logic::Item::DurabilityState;

const engine::Color ItemIcon::DurabilityWarningColor = PresetColor::UIMoreLightGray;
const engine::Color ItemIcon::DurabilityDestroyedColor = PresetColor::UILightRed;

namespace {

constexpr float GlideTime = 0.2f;

// Answers whether it was hidden until now.
template <class Part>
bool Show(const engine::Ref<Part>& part, bool isShown) {
    // A part that is not set answers false, so a caller that gets true may use the reference
    // without another check.
    if (!part)
        return false;
    engine::SceneObject* object;
    if constexpr (std::is_same_v<Part, engine::SceneObject>)
        object = part;
    else
        object = &part->Object();
    const bool wasHidden = !object->OwnActive();
    object->SetActive(isShown);
    return wasHidden && isShown;
}

// A mark comes up with a small jump.
void Pop(engine::SceneObject& mark) {
    mark.Place().SetLocalScale(Vec3(0.8f));
    engine::ui::TweenScale::Begin(mark, 0.12f, Vec3(1));
}
}

void ItemIcon::OnCreate() {
    RefreshIconMode();
    RefreshSelector();
}

ItemList* ItemIcon::Parent() {
    // Searched for at first need and then kept; while no list is found, the next call searches
    // again.
    if (!_parent)
        _parent = Object().GetInParent<ItemList>();
    return _parent;
}

void ItemIcon::Set(const ItemPtr& item) {
    _item = item;
    _itemIcon->SetIcon(*item);
    if (_itemGradeViewer)
        _itemGradeViewer->Set(item.get(), 0, false, 5);  // from the corner inwards
    if (_itemModifiedCountViewer)
        _itemModifiedCountViewer->Set(item->ModifiedCount);
    Show(_equipMacker, item->IsEquipments);
    SetLocked(item->Locked());
    Show(_newIcon, item->IsNew);
    // Icons are reused, so a warning left from the item before is taken back. The list calls its
    // OnInit hook after Set, which can raise it again.
    SetLevelWarning(false);
    UIUtility::SetLabelText(_itemLv, LocalizeUtil::FormatLevel(item->Level));
    Show(_warpLockObject, item->Unstable);
    RefreshDurabilityInfo();
    RefreshGaugeInfo();
}

void ItemIcon::SetSelected(bool isSelected) {
    _selected = isSelected;
    // The flag is on the item itself, so whoever shares the item sees the change too.
    if (isSelected && _item)
        _item->IsNew = false;
    RefreshSelector();
}

void ItemIcon::SetIconMode(Mode mode) {
    _iconMode = mode;
    RefreshIconMode();
    RefreshSelector();
}

void ItemIcon::SetMultiMode(MultiIconMode mode) {
    if (std::exchange(_multiIconMode, mode) != mode)
        RefreshSelector();
}

void ItemIcon::SetLevelWarning(bool isWarned) {
    if (_itemLv)
        _itemLv->SetColor(isWarned ? _options.LevelColorWarning : _options.LevelColorNormal);
}

bool ItemIcon::Locked() const {
    // The mark's active flag is the state itself; no other field holds it. Without a lock mark the
    // answer is false.
    return _lockedIcon && _lockedIcon->Object().OwnActive();
}

void ItemIcon::SetLocked(bool isLocked) {
    if (Locked() == isLocked)
        return;
    Show(_lockedIcon, isLocked);
    OnUpdateBottomLeftWidgets();
}

void ItemIcon::RefreshIconMode() {
    const bool isEnabled = _iconMode == Mode::Enabled;
    Show(_disableBg, !isEnabled);
    if (_selector)
        _selector->SetColor(isEnabled ? _options.SelectorColorEnabled : _options.SelectorColorDisabled);
}

void ItemIcon::RefreshSelector() {
    const bool isMarked = _selected || _iconMode == Mode::DisabledWithSelectionMark;
    const bool isEnabled = _iconMode == Mode::Enabled;
    // The single selector needs an enabled icon in a list with a limit of exactly 1. Other marked
    // icons, also disabled ones and those outside a list, get the multi selector.
    const bool isSingle = isMarked && isEnabled && Parent() && Parent()->SelectableCount() == 1;
    // False if the selector was already refreshed in this frame. While a list is filled,
    // SetIconMode refreshes first and SetSelected second, so marks that belong to the fill appear
    // without the jump, and a later click brings it.
    const bool isLater = std::exchange(_selectorUpdateFrame, engine::Time::Frame) != engine::Time::Frame;
    Show(_selectBg, isMarked);
    // Show stands first in the condition because it must switch the part whatever the frame is.
    if (Show(_selector, isSingle) && isLater)
        Pop(_selector->Object());
    if (Show(_multiSelector.Parent, isMarked && !isSingle) && isLater)
        Pop(*_multiSelector.Parent);
    const bool hasIndex = isEnabled && _multiIconMode == MultiIconMode::Index;
    Show(_multiSelector.CheckSprite, !hasIndex);
    Show(_multiSelector.IndexLabel, hasIndex);
    Show(_multiSelector.IndexBg, hasIndex);
    // The list counts from 0 and the label from 1. The list has to change its selection before it
    // refreshes the icons, or the number shown would be the old one.
    if (isMarked && hasIndex && Parent() && _item)
        UIUtility::SetLabelText(_multiSelector.IndexLabel, std::to_string(Parent()->SelectedIndexOf(_item->Id) + 1));
}

void ItemIcon::RefreshDurabilityInfo() {
    DurabilityState state;
    float period;
    const bool wearsOut = _item->GetDurabilityState(state, period);
    // Each refresh sets the time of the next: a period of 30 at time 100 leads to another check
    // after 130. Zero ends the checks until Set is called again.
    _refreshDurabilityCheckTime = wearsOut && period > 0 ? engine::Time::Now + period : 0;
    if (!_durabilityWarning)
        return;
    Show(_durabilityWarning, state != DurabilityState::Good);
    _durabilityWarning->SetColor(state == DurabilityState::Destroyed ? DurabilityDestroyedColor
                                                                     : DurabilityWarningColor);
    // The warning may have come or gone, which moves the lock mark that stands on it.
    OnUpdateBottomLeftWidgets();
}

void ItemIcon::RefreshGaugeInfo() {
    // The capacity test also guards the division. 3 in a capacity of 12 fills the gauge to 0.25;
    // an empty container shows no gauge.
    const float capacity = _item->GetFloatAttribute("capacity");
    const bool isFilled = _item->ContentCount() >= 1 && capacity > 0;
    Show(_gauge, isFilled);
    if (_gauge && isFilled)
        _gauge->SetFillAmount(static_cast<float>(_item->ContentCount()) / capacity);
}

void ItemIcon::UpdateTick() {
    if (_refreshDurabilityCheckTime > 0 && engine::Time::Now > _refreshDurabilityCheckTime)
        RefreshDurabilityInfo();
}

void ItemIcon::SetWidgetSize(int width, int height, float scale) {
    // Set before the early return, because the scale can change while the whole-number size stays
    // the same.
    Object().Place().SetLocalScale(Vec3(scale, scale, 1));
    if (Widget().Width() == width && Widget().Height() == height)
        return;
    Widget().SetDimensions(width, height);
    OnChangeSize();
}

void ItemIcon::OnChangeSize() {
    constexpr int Around = 37;
    // The picture is a square cut from the shorter side: a cell of 160 by 80 gives 80 - 37 = 43.
    // Very small cells give 0, not a negative size.
    const int length = std::max(std::min(Widget().Width(), Widget().Height()) - Around, 0);
    _itemIcon->SetDimensions(length, length);
    UIUtility::SetPosition(*_itemIcon, Vec3(Widget().LocalRect().Center(), 0), Vec2(0.5f));
    UIUtility::UpdateAnchors(&Object());
    OnUpdateBottomLeftWidgets();
}

// Marks in the corner stand on each other.
void ItemIcon::OnUpdateBottomLeftWidgets() {
    constexpr float Gap = 5;
    const engine::Rect cell = Widget().LocalRect();
    // The order of the loop is the order from the bottom up, and hidden marks take no room. With a
    // warning 20 high, the lock stands 5 + 20 + 5 = 30 above the cell's edge; without the warning
    // it drops to 5.
    Vec3 place(cell.X + Gap, cell.Y + Gap, 0);
    for (const auto& mark : {_durabilityWarning, _lockedIcon})
        if (mark && mark->Object().OwnActive()) {
            UIUtility::SetPosition(*mark, place, Vec2(0));
            place.y += static_cast<float>(mark->Height()) + Gap;
        }
}

void ItemIcon::SetPosition(const Vec3& position, bool instant) {
    engine::SceneObject& object = Object();
    // The exchange comes first so that an instant placement counts as placed too. OnDisable clears
    // the flag, so an icon that comes back fades in at its new place and does not glide over from
    // its old one.
    if (std::exchange(_isPlaced, true) && !instant) {
        TweenPosition::Begin(object, GlideTime, position);
        Widget().SetAlpha(1);
        return;
    }
    TweenPosition::Begin(object, 0, position);
    if (!instant)
        Widget().SetAlpha(0);
    TweenAlpha::Begin(object, instant ? 0 : GlideTime, 1);
}
