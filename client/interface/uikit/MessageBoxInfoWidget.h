#pragma once

#include <utility>
#include <vector>

#include "engine/ui/Widget.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SyncString.h"

namespace engine::ui {
class Label;
class Sprite;
}

// One line of a message box: what it is, and how much.
class MessageBoxInfoItem : public engine::Component {
public:
    void Set(const SyncString& key, const SyncString& value);

    float KeyWidth = 0;
    float TotalWidth = 0;

    REFLECTED_COMPONENT(MessageBoxInfoItem)

private:
    engine::Ref<engine::ui::Label> _keyLabel;
    engine::Ref<engine::ui::Sprite> _separator;
    engine::Ref<engine::ui::Label> _valueLabel;
};

// The lines together: their keys end on one column.
class MessageBoxInfoWidget : public engine::ui::Widget {
public:
    void Add(SyncString key, SyncString value) { _texts.emplace_back(std::move(key), std::move(value)); }
    void Clear() { _texts.clear(); }
    void Refresh();  // shows what was added since the last time

    REFLECTED_COMPONENT(MessageBoxInfoWidget)

private:
    engine::Ref<MessageBoxInfoItem> _baseItem;
    ListObjectPool<MessageBoxInfoItem> _infos;
    std::vector<std::pair<SyncString, SyncString>> _texts;
};
