#pragma once

#include <vector>

#include "engine/ui/TouchHandler.h"
#include "engine/ui/Widget.h"
#include "items/TagData.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Sprite;
}

// One tag of an item. A tap explains it.
class ItemTagControl : public engine::ui::Widget, public engine::ui::TouchHandler {
public:
    void Set(const Logic::Item::TagData& tag);
    engine::ui::Label* NameLabel() const { return _name; }

    void OnClick() override;

    REFLECTED_COMPONENT(ItemTagControl)

private:
    engine::Ref<engine::ui::Sprite> _icon;
    engine::Ref<engine::ui::Label> _name;
    Logic::Item::TagData _tag;
};

// The tags of an item: the important ones in three columns, the others behind each other below them.
class ItemTagInfo : public engine::ui::Widget {
public:
    void Set(const std::vector<Logic::Item::TagData>& tags);  // hides itself when there is nothing to show

    void OnCreate() override;

    REFLECTED_COMPONENT(ItemTagInfo)

private:
    float UpdateTagsLayout(int padding);

    engine::Ref<ItemTagControl> _majorTagBase;
    engine::Ref<ItemTagControl> _minorTagBase;
    ListObjectPool<ItemTagControl> _majorTagControls;
    ListObjectPool<ItemTagControl> _minorTagControls;
};
