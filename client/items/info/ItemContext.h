#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/ui/Widget.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Sprite;
}
namespace Logic::Item {
struct ItemData;
struct PerformanceData;
}
class KeyValueLabel;

// Base of the sections that tell about an item: a strip with a title, and below it what a tap on the strip folds away.
class ItemContextBase : public engine::ui::Widget {
public:
    engine::Signal<ItemContextBase&> OnExpandChanged;

    virtual void Init();
    void SetExpand(bool expand, bool instant);
    bool IsExpanded() const { return _isExpanded; }
    void SetHeaderText(std::string_view text);

    REFLECTED_COMPONENT(ItemContextBase)

protected:
    engine::ui::Widget& Body() const { return *_body; }
    void SetBodyHeight(float height);

    // Rows of a key and a value.
    void AddKeyValueInfo(std::string_view key, std::string_view value);
    float StackRows(engine::ui::Widget& container, float top);
    ListObjectPool<KeyValueLabel> _simpleValues;

private:
    engine::Ref<engine::ui::Widget> _header;
    engine::Ref<engine::ui::Widget> _body;
    engine::Ref<engine::ui::Label> _headerText;
    engine::Ref<engine::SceneObject> _expandButton;
    engine::Ref<KeyValueLabel> _simpleValueBase;
    bool _initialized = false;
    int _headerHeight = 0;
    bool _isExpanded = true;
};

// What it can do, its colours, and a few words about it.
class ItemContextPerformance : public ItemContextBase {
public:
    void Init() override;
    void Set(const Logic::Item::ItemData& item);

    REFLECTED_COMPONENT(ItemContextPerformance)

private:
    void FillData(const Logic::Item::PerformanceData& data);
    void FillColors(const Logic::Item::ItemData& item);
    void ShowColor(engine::SceneObject& swatch);
    void UpdateLayout();

    engine::Ref<engine::ui::Widget> _simpleValueContainer;
    engine::Ref<engine::ui::Widget> _colorsContainer;
    engine::Ref<engine::ui::Widget> _descriptionContainer;
    engine::Ref<engine::ui::Label> _descriptionLabel;
    engine::Ref<engine::SceneObject> _colorBase;
    engine::Ref<engine::ui::Sprite> _separatorBase;
    ListObjectPool<engine::SceneObject> _colors;
    ListObjectPool<engine::ui::Sprite> _separators;
};

// How it is kept in repair; of repair kits, how good they are.
class ItemContextRepair : public ItemContextBase {
public:
    void Set(const Logic::Item::ItemData& item);

    REFLECTED_COMPONENT(ItemContextRepair)
};
