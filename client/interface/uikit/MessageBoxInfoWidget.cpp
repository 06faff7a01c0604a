/*
 * Lays out key and value lines as one centred block. Refresh takes the collected texts, lets each
 * item measure itself in Set, and places the items only when the widest key and line are known.
 */
#include "uikit/MessageBoxInfoWidget.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "ui/UIUtility.h"

using engine::Vec2;
using engine::Vec3;

REFLECT_COMPONENT(MessageBoxInfoItem, engine::Component, FIELDS(_keyLabel, _separator, _valueLabel), CALLS())
REFLECT_COMPONENT(MessageBoxInfoWidget, engine::ui::Widget, FIELDS(_baseItem), CALLS())

namespace {
constexpr int LineHeight = 53, Padding = 35;
constexpr float FirstLine = 44;
}

void MessageBoxInfoItem::Set(const SyncString& key, const SyncString& value) {
    if (!_keyLabel || !_valueLabel)
        return;
    key.ShowIn(*_keyLabel);
    value.ShowIn(*_valueLabel);
    constexpr Vec2 leftMiddle(0, 0.5f);
    // Measured after ShowIn, because the printed size depends on the text in the label.
    KeyWidth = _keyLabel->PrintedSize().x;
    TotalWidth = KeyWidth + 50 + _valueLabel->PrintedSize().x;
    UIUtility::SetPosition(*_keyLabel, Vec3(0), leftMiddle);
    if (_separator)
        UIUtility::SetPosition(*_separator, {KeyWidth + 20, 0, 0}, leftMiddle);
    UIUtility::SetPosition(*_valueLabel, {KeyWidth + 50, 0, 0}, leftMiddle);
}

void MessageBoxInfoWidget::Refresh() {
    _infos.SetBase(_baseItem);
    _infos.Init();
    // Taking the texts empties the list, so a Refresh with nothing added since hides the widget.
    const auto texts = std::exchange(_texts, {});
    _infos.Set(static_cast<int>(texts.size()));
    Object().SetActive(!texts.empty());
    if (texts.empty())
        return;
    float keyWidth = 0, totalWidth = 0;
    for (std::size_t i = 0; i < texts.size(); ++i) {
        MessageBoxInfoItem& item = *_infos[static_cast<int>(i)];
        item.Set(texts[i].first, texts[i].second);
        keyWidth = std::max(keyWidth, item.KeyWidth);
        totalWidth = std::max(totalWidth, item.TotalWidth);
    }
    SetHeight(LineHeight * static_cast<int>(texts.size()) + Padding);
    const engine::Rect area = LocalRect();
    float y = area.Top() - FirstLine;
    for (MessageBoxInfoItem* item : _infos) {
        // The widest line centres the block, and shorter keys move right. With X -200, width 400,
        // key widths 100 and 60 and a widest total of 220, the lines start at -110 and -70, and
        // both keys end at -10.
        item->Place().SetLocalPosition({area.X + (area.Width - totalWidth) / 2 + keyWidth - item->KeyWidth, y, 0});
        y -= LineHeight;
    }
}
