/*
 * Lays out the items of a craft in a centred row, fills their icons as the craft advances, then
 * draws them together and fades the whole gauge out. Set must come first, because it fixes the
 * number of slots and the ellipsis that Gather and PlaceOf use for each later frame. DrawGauge
 * drives the filling and gathering, EndedGauge the fade afterwards.
 */
#include "crafting/making/ItemWindowProgressGauge.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "items/info/ItemInfoPopup.h"
#include "ui/UIManager.h"
#include "uikit/ItemIconTex.h"
#include "uikit/PopupGroup.h"

REFLECT_COMPONENT(ItemProgressIcon, engine::Component, FIELDS(_icon, _upper, _plus), CALLS())
REFLECT_COMPONENT(ItemWindowProgressGauge, ProgressGauge, FIELDS(_nameLabel, _itemIcon, _ellipsis), CALLS())

using Logic::Item::ItemDataList;

engine::ui::Widget& ItemProgressIcon::Widget() const {
    return *Object().Get<engine::ui::Widget>();
}

void ItemProgressIcon::Set(const Logic::Item::ItemPtr& item, bool hasPlus) {
    _item = item;
    _icon->SetIcon(*item);
    _plus->SetActive(hasPlus);
}

void ItemProgressIcon::SetProgress(float ratio) {
    _upper->SetFillAmount(std::clamp(ratio, 0.0f, 1.0f));
}

void ItemProgressIcon::OnPress(bool isDown) {
    auto* info = isDown && UIManager::Popup() ? UIManager::Popup()->Tooltip<ItemInfoPopup>() : nullptr;
    if (!info)
        return;
    info->Set(_item);
    info->Show(*_upper, {0, -20}, 5);
}

void ItemWindowProgressGauge::OnCreate() {
    _icons.SetBase(_itemIcon);
    _icons.SetUseBase(true);
    _icons.Init();
}

float ItemWindowProgressGauge::PlaceOf(int slot) const {
    // Centres the row on zero: five slots run from -260 to 260, two lie at -65 and 65.
    return (static_cast<float>(slot) - static_cast<float>(_slots - 1) / 2) * IconWidth;
}

// Of many, the first three and the last one.
void ItemWindowProgressGauge::Set(std::string_view title, ItemDataList items) {
    const int count = static_cast<int>(items.size());
    _slots = std::min(count, MaxItemCount);
    _hasEllipsis = count > MaxItemCount;
    _nameLabel->SetText(title);
    _ellipsis->Object().SetActive(_hasEllipsis);
    // Seven items become four icons, but _slots stays at five, as the ellipsis takes the fourth
    // slot.
    if (_hasEllipsis)
        items = {items[0], items[1], items[2], items.back()};
    _icons.BeginLoad();
    // A plus follows each icon but the last, and is left out after the third when the ellipsis
    // comes next.
    for (std::size_t i = 0; i < items.size(); ++i)
        _icons.GetNext()->Set(items[i], i + 1 < items.size() && !(_hasEllipsis && i == 2));
    _icons.EndLoad();
    // Wide enough for the icons or the title, whichever is wider: three icons and a short title
    // give 390 + 20.
    Widget().SetWidth(std::max(static_cast<int>(IconWidth) * _slots, static_cast<int>(_nameLabel->PrintedSize().x)) +
                      20);
    // Pooled icons may still be gathered and faded from the last craft, so they are put back.
    Gather(0);
}

void ItemWindowProgressGauge::Gather(float way) {
    for (int i = 0; i < _icons.Count(); ++i) {
        // With an ellipsis in slot 3, the fourth icon moves on to slot 4.
        const int slot = _hasEllipsis && i == 3 ? MaxItemCount - 1 : i;
        engine::ui::Widget& icon = _icons[i]->Widget();
        const float y = icon.Place().LocalPosition().y;
        icon.Place().SetLocalPosition({PlaceOf(slot) * (1 - way), y, 0});
        icon.SetAlpha(1 - way);
    }
    // The ellipsis stays in place and fades faster than the icons: halfway they are at 0.5 and it
    // is at 0.25.
    _ellipsis->Place().SetLocalPosition({PlaceOf(3), _ellipsis->Place().LocalPosition().y, 0});
    _ellipsis->SetAlpha((1 - way) * (1 - way));
}

void ItemWindowProgressGauge::InitGauge() {
    DrawGauge(0);
}

void ItemWindowProgressGauge::DrawGauge(float ratio) {
    constexpr float GatheringTime = 0.5f, Speed = 0.4f;
    for (ItemProgressIcon* icon : _icons)
        icon->SetProgress(ratio);
    const float remains = RemainTime();
    // The icons keep their places until 0.4 seconds remain, since the clamp gives 0 before that.
    // At 0.2 seconds they are halfway, at 0 all in the middle.
    Gather(remains >= GatheringTime ? 0 : std::clamp(1 - remains / Speed, 0.0f, 1.0f));
}

bool ItemWindowProgressGauge::EndedGauge(float seconds) {
    // Taking the minimum means the fade never brightens a gauge that is already fainter. It is
    // gone after half a second, when the return value turns true.
    Widget().SetAlpha(std::min(Widget().Alpha(), std::clamp(1 - 2 * seconds, 0.0f, 1.0f)));
    return seconds > 0.5f;
}
