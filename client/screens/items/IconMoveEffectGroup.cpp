/*
 * Flies item icons between the middle of the screen, the bag and the places where items are used.
 * The group turns crafting and gathering events, and calls from outside, into requests with a
 * start and an end. The widget queues these, starts at most one per frame and moves the running
 * icons along their curves. Icons that have arrived go into a pool for later flights. Register
 * enables the widget, which disables itself when queue and flights are both empty.
 */
#include "items/IconMoveEffectGroup.h"

#include <algorithm>

#include "core/KUtility.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "interaction/GatheringSystem.h"
#include "items/SlotContainer.h"
#include "messages/items/Craft.h"
#include "sound/SoundManager.h"
#include "ui/UIManager.h"
#include "uikit/ItemIconTex.h"

REFLECT_MEMBER_ENUM(IconMoveEffectWidget, EffectType, Loot, PutIn)
REFLECT(IconMoveEffectWidget::EffectOption, Type, AlphaCurve, HorizontalCurve, VerticalCurve, ScaleCurve, Audio,
        Duration, Delay)
REFLECT_COMPONENT(IconMoveEffectWidget, engine::Component, FIELDS(_icon, _options), CALLS())
REFLECT_COMPONENT(IconMoveEffectGroup, UIBase, FIELDS(_iconMoveEffectWidget), CALLS())

using engine::Vec3;
using EffectType = IconMoveEffectWidget::EffectType;

void IconMoveEffectWidget::OnCreate() {
    // The pattern itself never flies; Begin clones it.
    _icon->Object().SetActive(false);
    SetEnabled(false);
}

void IconMoveEffectWidget::Register(EffectType type, std::string_view icon, const ItemColor& color, const Vec3& start,
                                    const Vec3& end) {
    // The name is copied into a string because the request may wait in the queue longer than the
    // caller's text lives.
    _dataQueue.push_back({std::string(icon), color, start, end, type});
    SetEnabled(true);
}

void IconMoveEffectWidget::OnFrame() {
    if (_nextAt < engine::Time::Now && !_dataQueue.empty()) {
        Begin(_dataQueue.front());
        _dataQueue.pop_front();
    }
    // The predicate does the work as well: Advance moves each icon, and one that has arrived is
    // hidden and pooled before its entry is erased.
    std::erase_if(_iconList, [this](const IconWidget& flight) {
        if (Advance(flight))
            return false;
        flight.Icon->Object().SetActive(false);
        _iconPool.push_back(flight.Icon);
        return true;
    });
    if (_dataQueue.empty() && _iconList.empty())
        SetEnabled(false);
}

void IconMoveEffectWidget::Begin(const IconData& data) {
    const auto option = std::ranges::find(_options, data.Type, &EffectOption::Type);
    // A type without an option is dropped without setting _nextAt, so it does not hold up the next
    // request.
    if (option == _options.end())
        return;
    engine::Ref<ItemIconTex> icon;
    if (_iconPool.empty()) {
        icon = KUtility::Instantiate<ItemIconTex>(&_icon->Object(), &Object());
    } else {
        icon = _iconPool.back();
        _iconPool.pop_back();
    }
    SoundManager::PlayEvent(option->Audio);
    icon->SetIcon(data.Icon, data.Color);
    // The flight keeps a pointer into _options, so that vector must not change while icons are
    // under way.
    _iconList.push_back({icon, engine::Time::Now, data.Start, data.End, &*option});
    Advance(_iconList.back());
    constexpr float LongQueue = 10;  // what a house is made of flies closer together
    // The request being started still counts, as OnFrame pops it afterwards. Up to 10 in the queue
    // keep the full delay; with 30, a delay of 0.1 seconds shrinks to a third, about 0.033.
    _nextAt = engine::Time::Now + option->Delay / std::max(1.0f, static_cast<float>(_dataQueue.size()) / LongQueue);
}

bool IconMoveEffectWidget::Advance(const IconWidget& flight) {
    const EffectOption& option = *flight.Option;
    const float elapsed = engine::Time::Now - flight.Since;
    // A Duration of zero or less ends the flight at once, which also keeps the division below from
    // dividing by zero.
    if (elapsed > option.Duration || option.Duration <= 0)
        return false;
    const float way = elapsed / option.Duration;
    // The clamp keeps the icon between its two ends even if a curve overshoots. From 0 to -150, a
    // curve value of 0.5 gives -75. Alpha and scale take their curves unclamped.
    const auto between = [way](float from, float to, const engine::Curve& curve) {
        return from + (to - from) * std::clamp(curve.At(way), 0.0f, 1.0f);
    };
    flight.Icon->SetAlpha(option.AlphaCurve.At(way));
    flight.Icon->Place().SetLocalPosition({between(flight.Start.x, flight.End.x, option.HorizontalCurve),
                                           between(flight.Start.y, flight.End.y, option.VerticalCurve), 0});
    flight.Icon->Place().SetLocalScale(Vec3(option.ScaleCurve.At(way)));
    return true;
}

void IconMoveEffectGroup::OnFirstFrame() {
    CraftSystem::Instance().CraftSucceed.Add(*this, [this](const Messages::Crafted& crafted) {
        for (const Messages::Item& item : crafted.Items)
            ShowGatheringItemEffect(item.Icon, ItemColor::Of(item));
    });
    GatheringSystem::Instance().ItemCollected.Add(
        *this, [this](const Messages::Item& item) { ShowGatheringItemEffect(item.Icon, ItemColor::Of(item)); });
    // Both places in the interface stay zero until this has run once.
    OnScreenResized();
}

// The bag is at the lower left.
void IconMoveEffectGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    const Vec3 size(UIManager::ScreenWidth(), UIManager::ScreenHeight(), 0);
    const Vec3 diagonal = glm::normalize(size);
    // Both places lie on the diagonal to the lower left corner. On a 1600 by 1200 screen the
    // diagonal is (0.8, 0.6), so loot ends at (-120, -90), still near the middle, and used items
    // start at (-720, -540), 100 units in from the corner.
    LootingEndPos = diagonal * -150.0f;
    PutinStartPos = size * -0.5f + diagonal * 100.0f;
}

void IconMoveEffectGroup::Register(EffectType type, std::string_view icon, const ItemColor& color, const Vec3& start,
                                   const Vec3& end) {
    _iconMoveEffectWidget->Register(type, icon, color, start, end);
}

void IconMoveEffectGroup::PutIn(const Logic::Item::ItemDataList& items, const Vec3& pos) {
    for (const auto& item : items)
        Register(EffectType::PutIn, item->Icon, item->Colors, PutinStartPos, pos);
}

void IconMoveEffectGroup::RegisterSlotContainer(const SlotContainer& container, const Vec3& pos) {
    PutIn(container.GetSelectedMaterials(), pos);
}

void IconMoveEffectGroup::RegisterSlotContainer(const CraftSystem::CraftQueueItem& craftInfo, const Vec3& pos) {
    // The slots do not matter here; their items queue up one after the other for the same goal.
    for (const auto& [slot, items] : craftInfo.Materials)
        PutIn(items, pos);
}

void IconMoveEffectGroup::ShowGatheringItemEffect(std::string_view icon, const ItemColor& colors) {
    Register(EffectType::Loot, icon, colors, Vec3(0), LootingEndPos);
}
