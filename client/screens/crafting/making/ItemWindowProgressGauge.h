#pragma once

#include <string_view>
#include <vector>

#include "engine/ui/TouchHandler.h"
#include "items/ItemData.h"
#include "timers/gauges/ProgressGauge.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Sprite;
}
class ItemIconTex;

// An item that is being used up. A tap describes it.
class ItemProgressIcon : public engine::Component, public engine::ui::TouchHandler {
public:
    void Set(const Logic::Item::ItemPtr& item, bool hasPlus);
    void SetProgress(float ratio);
    engine::ui::Widget& Widget() const;

    void OnPress(bool isDown) override;

    REFLECTED_COMPONENT(ItemProgressIcon)

private:
    engine::Ref<ItemIconTex> _icon;
    engine::Ref<engine::ui::Sprite> _upper;  // fills up
    engine::Ref<engine::SceneObject> _plus;
    Logic::Item::ItemPtr _item;
};

// How far a craft is, with the items that go into it. At the end they become one.
class ItemWindowProgressGauge : public ProgressGauge {
public:
    void Set(std::string_view title, Logic::Item::ItemDataList items);

    void OnCreate() override;

    REFLECTED_COMPONENT(ItemWindowProgressGauge)

protected:
    void InitGauge() override;
    void DrawGauge(float ratio) override;
    bool EndedGauge(float seconds) override;

private:
    static constexpr int MaxItemCount = 5;
    static constexpr float IconWidth = 130;

    float PlaceOf(int slot) const;
    void Gather(float way);  // 0 in their places, 1 all in the middle and gone

    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<ItemProgressIcon> _itemIcon;
    engine::Ref<engine::ui::Widget> _ellipsis;  // in the place of those that don't fit
    ListObjectPool<ItemProgressIcon> _icons;
    int _slots = 0;
    bool _hasEllipsis = false;
};
