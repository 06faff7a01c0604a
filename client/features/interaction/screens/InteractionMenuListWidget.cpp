/*
 * Lays the entries of the interaction menu in a ring around the target, page by page, with lines
 * between neighbours and a row of craft slots. Changes to the list or the gathering queue only
 * raise _updateFlag, and OnLateFrame then does one Layout while the widget is shown. Each entry
 * has an Index that fixes both its page and its slot in the ring, so entries that stay do not move
 * when others come and go. _visibleOrder must hold each slot number from 0 once.
 */
#include "interaction/screens/InteractionMenuListWidget.h"

#include <algorithm>
#include <cmath>

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "crafting/making/InteractionCraftSlotWidget.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "input/UITouches.h"
#include "interaction/GatheringSystem.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "interaction/screens/InteractionMenuWidget.h"
#include "render/MainCamera.h"
#include "sound/SoundManager.h"
#include "uikit/Selectable.h"

using engine::Vec2;
using engine::Vec3;
using engine::ui::Sprite;
using engine::ui::TweenAlpha;

REFLECT_COMPONENT(InteractionMenuListWidget, AnimationWidget,
                  FIELDS(_radius, _visibleStartDegree, _visibleOrder, _targetNameLabel, _nextArrow, _prevArrow,
                         _linkLineBase, _interactionMenuWidget, _craftSlot),
                  CALLS())

namespace {
constexpr float FirstDelay = 0.1f, NextDelay = 0.05f;  // seconds before the entries fly out, one by one
constexpr float LineGap = 37;                          // from an entry's middle to where its lines begin
constexpr float ArrowDistance = 1.7f;                  // of the radius

Vec2 Direction(float radian) {
    return {std::cos(radian), std::sin(radian)};
}
}

void InteractionMenuListWidget::OnCreate() {
    _menus.SetBase(_interactionMenuWidget);
    _menus.Init([this](InteractionMenuWidget& menu) {
        // The data is copied, because handling the click may change the list and with it the menu
        // that the reference points to.
        menu.Clicked.Add(*this, [this, &menu] { OnClickInteractionMenu(InteractionMenuData(menu.Data())); });
        menu.OnGatheringQueueClick.Add(*this, [this, &menu] { OnGatheringQueueClick(std::string(menu.Data().Id)); });
    });
    _menus.Clear();
    _linkLines.SetBase(_linkLineBase);
    _linkLines.Init();
    _linkLines.Clear();
    _craftSlots.SetBase(_craftSlot);
    _craftSlots.Init([this](InteractionCraftSlotWidget& slot) {
        // Cancel mode belongs to the whole row: a slot that changes it carries the others along.
        slot.CancelModeChanged.Add(*this, [this](bool isOn) {
            for (InteractionCraftSlotWidget* each : _craftSlots)
                each->SetCancelMode(isOn);
        });
    });
    UITouches::LetThrough(_targetNameLabel->Object());
    _nextArrow->Clicked.Add(*this, [this] { TurnPage(1); });
    _prevArrow->Clicked.Add(*this, [this] { TurnPage(-1); });
    InteractionSystem::Instance().MenuList().Updated.Add(*this, &InteractionMenuListWidget::UpdateMenuList);
    GatheringSystem::Instance().GatheringQueueUpdated.Add(*this, &InteractionMenuListWidget::UpdateMenuList);
    Widget()->SetAlpha(0);
}

void InteractionMenuListWidget::Show() {
    _isShow = true;
    SetAlpha(1);
    UpdateMenuList();
}

engine::SceneObject* InteractionMenuListWidget::FindMenu(InteractionData::Interaction verb, std::string_view id) const {
    for (InteractionMenuWidget* menu : _menus)
        if (menu->Data().IsEqualKey(verb, id))
            return &menu->Object();
    return nullptr;
}

void InteractionMenuListWidget::Hide() {
    _isShow = false;
    SetAlpha(0);
    _menus.Clear();
    _linkLines.Clear();
    _craftSlots.Clear();
    _targetNameLabel->SetText("");
    _nextArrow->Object().SetActive(false);
    _prevArrow->Object().SetActive(false);
}

// Once a frame, however much has changed.
void InteractionMenuListWidget::UpdateMenuList() {
    _updateFlag = true;
}

void InteractionMenuListWidget::OnLateFrame() {
    if (!_isShow)
        return;
    if (std::exchange(_updateFlag, false))
        Layout();
    // Done in each late frame, not just after a layout, so that the ring follows when the target
    // or the camera moves.
    if (_menuTarget && _menuTarget->Target() && MainCamera::HasInstance())
        Place().SetLocalPosition(MainCamera::WorldToUIPos(_menuTarget->Position(), Object().Parent()));
}

// The order matters: Set decides which entries exist, RepositionMenuItems then settles the page,
// and RepositionLines reads both. SetCraftSlots needs the _menuTarget taken here.
void InteractionMenuListWidget::Layout() {
    InteractionSystem& interactions = InteractionSystem::Instance();
    const InteractionMenuList& list = interactions.MenuList();
    _menuTarget = interactions.LastInteractionTarget;
    _targetNameLabel->SetText(list.Name);
    // A different ResetFrame stands for a fresh list: nothing is carried over, so all entries fly
    // in again, from the first page.
    if (std::exchange(_shownResetFrame, list.ResetFrame) != list.ResetFrame) {
        _menus.Clear();
        _visiblePage = 0;
    }
    Set(list);
    RepositionMenuItems();
    RepositionLines();
    SetGatheringQueueList();
    SetCraftSlots();
}

// The places of the workbench that the player deals with, in a row at the lower edge of the screen. What was in one
// stays there.
void InteractionMenuListWidget::SetCraftSlots() {
    constexpr float Width = 96;
    const auto& workbench = InteractionSystem::Instance().LastTouched.Workbench;
    // The row shows only while the menu's target is the workbench that was last touched.
    if (!workbench || !_menuTarget || _menuTarget->EntityId != InteractionSystem::Instance().LastTouched.EntityId)
        return _craftSlots.Clear();
    const std::size_t crafts = workbench->Crafteds.size() + workbench->Craftings.size();
    // With a capacity of 5 and 3 crafts there are 5 slots, at -192, -96, 0, 96 and 192. If the
    // crafts outnumber the capacity, their number counts.
    _craftSlots.Set(static_cast<int>(std::max<std::size_t>(crafts, workbench->Capacity)));
    for (int i = 0; i < _craftSlots.Count(); ++i) {
        _craftSlots[i]->Valid = false;
        _craftSlots[i]->Place().SetLocalPosition(
            {(static_cast<float>(i) - static_cast<float>(_craftSlots.Count() - 1) / 2) * Width, 0, 0});
    }
    // Valid is false for slots not yet handed out in this pass. The search runs to the end for a
    // slot with the same id; failing that it prefers an empty one, so that a new craft does not
    // push out one whose turn is yet to come.
    const auto slotFor = [this](const std::string& id) -> InteractionCraftSlotWidget* {
        InteractionCraftSlotWidget* free = nullptr;
        for (InteractionCraftSlotWidget* slot : _craftSlots) {
            if (!slot->Valid && slot->Id() == id)
                return slot;
            if (!slot->Valid && (!free || (slot->IsEmpty() && !free->IsEmpty())))
                free = slot;
        }
        return free;
    };
    for (const auto& crafted : workbench->Crafteds)
        if (InteractionCraftSlotWidget* slot = slotFor(crafted.Id))
            slot->SetCrafted(crafted);
    for (const auto& crafting : workbench->Craftings)
        if (InteractionCraftSlotWidget* slot = slotFor(crafting.Id))
            slot->SetCrafting(crafting);
    for (InteractionCraftSlotWidget* slot : _craftSlots)
        if (!slot->Valid)
            slot->SetEmpty();
}

// Those that stay keep their places; new ones take the free places.
void InteractionMenuListWidget::Set(const InteractionMenuList& list) {
    // Relies on the menu's Set to raise Valid again; what is still false after the next loop has
    // left the list.
    for (InteractionMenuWidget* menu : _menus)
        menu->Valid = false;
    std::vector<const InteractionMenuData*> added;
    for (const InteractionMenuData& entry : list.Entries()) {
        const auto same = std::find_if(_menus.begin(), _menus.end(), [&](const InteractionMenuWidget* menu) {
            return menu->Data().IsEqualKey(entry.Action, entry.Id);
        });
        if (same == _menus.end())
            added.push_back(&entry);
        else
            (*same)->Set(entry);
    }
    // Counted downwards, so that a removal does not shift those still to be checked. It comes
    // before the adding, so that freed places can be filled: if 0, 1 and 2 stand and 1 goes, the
    // next new entry gets 1.
    for (int i = _menus.Count() - 1; i >= 0; --i)
        if (!_menus[i]->Valid)
            _menus.Remove(i);
    for (const InteractionMenuData* entry : added) {
        // Found before the Add, since the new widget would otherwise be searched too, with
        // whatever Index it has.
        const int index = FindEmptyIndex();
        InteractionMenuWidget& menu = *_menus.Add();
        menu.Set(*entry);
        menu.Index = index;
        menu.PlaceAt(RadianOf(index), _radius);
        // Index 3 starts after 0.1 + 3 * 0.05 = 0.25 seconds.
        menu.FlyIn(FirstDelay + NextDelay * static_cast<float>(index));
    }
    if (!added.empty())
        SoundManager::PlayEvent("ui_hexagon_popup");
}

// Gives the lowest Index not in use, which is at most the number of entries.
int InteractionMenuListWidget::FindEmptyIndex() const {
    int index = 0;
    while (std::any_of(_menus.begin(), _menus.end(), [&](const auto* menu) { return menu->Index == index; }))
        ++index;
    return index;
}

// Index 7 with 6 slots is the second place of its page and uses _visibleOrder[1]; if that is slot
// 2 and the start is 90 degrees, the angle is 210 degrees. The size of _visibleOrder is a divisor,
// so it must not be empty.
float InteractionMenuListWidget::RadianOf(int index) const {
    const int slots = static_cast<int>(_visibleOrder.size());
    const int slot = _visibleOrder[static_cast<std::size_t>(index % slots)];
    return glm::radians(_visibleStartDegree + 360.0f / static_cast<float>(slots) * static_cast<float>(slot));
}

void InteractionMenuListWidget::RepositionMenuItems() {
    const int slots = static_cast<int>(_visibleOrder.size());
    int last = 0;
    for (const InteractionMenuWidget* menu : _menus)
        last = std::max(last, menu->Index);
    // Pages follow from the highest Index, not from the number of entries, since gaps may remain.
    // A last Index of 7 with 6 slots gives pages 0 and 1. The clamp catches a page that has
    // vanished with its entries and a TurnPage past either end.
    _visiblePage = std::clamp(_visiblePage, 0, last / slots);
    for (InteractionMenuWidget* menu : _menus) {
        menu->Object().SetActive(menu->Index / slots == _visiblePage);
        menu->PlaceAt(RadianOf(menu->Index), _radius);
    }
    _prevArrow->Object().SetActive(_visiblePage > 0);
    _nextArrow->Object().SetActive(_visiblePage < last / slots);
    _prevArrow->Place().SetLocalPosition({-ArrowDistance * _radius, -50, 0});
    _nextArrow->Place().SetLocalPosition({ArrowDistance * _radius, -50, 0});
}

void InteractionMenuListWidget::TurnPage(int pages) {
    _visiblePage += pages;
    // Brings the page back into range, so it has to run before the lines are drawn for that page.
    RepositionMenuItems();
    RepositionLines();
}

// From each slot to the next one, leaving room for the entries.
void InteractionMenuListWidget::RepositionLines() {
    const int slots = static_cast<int>(_visibleOrder.size());
    // Compares slots of the ring, not indexes, as neighbours on the ring need not follow each
    // other in _visibleOrder.
    const auto isTaken = [&](int slot) {
        return std::any_of(_menus.begin(), _menus.end(), [&](const InteractionMenuWidget* menu) {
            return menu->Index / slots == _visiblePage &&
                   _visibleOrder[static_cast<std::size_t>(menu->Index % slots)] == slot;
        });
    };
    _linkLines.BeginLoad();
    for (int slot = 0; slot < slots; ++slot) {
        const int next = (slot + 1) % slots;
        if (!isTaken(slot) || !isTaken(next))
            continue;
        const float step = 360.0f / static_cast<float>(slots);
        const float begin = _visibleStartDegree + step * static_cast<float>(slot);
        const Vec2 from = Direction(glm::radians(begin)) * _radius;
        const Vec2 to = Direction(glm::radians(begin + step)) * _radius;
        const Vec2 way = to - from;
        Sprite& line = *_linkLines.GetNext();
        // With 6 slots and a radius of 100 the middles are 100 apart, which leaves a line of 26.
        // Entries closer than 74 get a width of 0.
        line.SetWidth(static_cast<int>(std::max(0.0f, glm::length(way) - 2 * LineGap)));
        line.Place().SetLocalPosition(Vec3((from + to) * 0.5f, 0));
        line.Place().SetLocalEulerAngles({0, 0, glm::degrees(std::atan2(way.y, way.x))});
    }
    _linkLines.EndLoad();
}

void InteractionMenuListWidget::SetGatheringQueueList() {
    for (InteractionMenuWidget* menu : _menus) {
        // A menu that nothing waits for gets an empty list, so icons from an earlier call do not
        // linger. The same resource waiting twice gives two icons.
        std::vector<std::string> icons;
        for (const auto& waiting : GatheringSystem::Instance().GatheringQueue())
            if (menu->Data().IsEqualKey(InteractionData::Interaction::Collect, waiting->Id))
                icons.push_back(waiting->Icon);
        menu->SetGatheringQueueItems(icons);
    }
}
