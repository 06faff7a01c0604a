#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/Widget.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Sprite;
}
namespace Crafting {
class CategoryItem;
}
namespace Logic::Item {
struct ItemData;
struct PerformanceData;
}
class ItemIconTex;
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

// One thing that can be made with the item. A tap leads to how.
class ItemContextCraftInfoValue : public engine::ui::Widget, public engine::ui::TouchHandler {
public:
    void Set(const std::shared_ptr<Crafting::CategoryItem>& item, bool enableCraftLink);

    void OnClick() override;

    REFLECTED_COMPONENT(ItemContextCraftInfoValue)

private:
    engine::Ref<ItemIconTex> _icon;
    engine::Ref<engine::ui::Label> _text;
    std::shared_ptr<Crafting::CategoryItem> _item;
    bool _enableCraftLink = false;
};

// What can be made with it: things, or buildings.
class ItemContextCraftInfo : public ItemContextBase {
public:
    using Items = std::vector<std::shared_ptr<Crafting::CategoryItem>>;

    void Init() override;
    void Set(std::string_view header, const Items& items, bool enableCraftLink);  // hides itself when there is nothing

    REFLECTED_COMPONENT(ItemContextCraftInfo)

private:
    engine::Ref<ItemContextCraftInfoValue> _baseComponent;
    ListObjectPool<ItemContextCraftInfoValue> _components;
};
