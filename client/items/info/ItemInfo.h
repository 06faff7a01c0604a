#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/Widget.h"
#include "items/ItemData.h"

namespace engine::ui {
class Label;
class Sprite;
}
class ItemContextBase;
class ItemContextPerformance;
class ItemContextRepair;
class ItemIconTex;
class ItemTagInfo;
class KWidgetScrollView;

// What an item is at a glance: its picture, name, level, how worn it is and what is wrong with it.
class ItemInfoView : public engine::Component {
public:
    using ItemPtr = Logic::Item::ItemPtr;

    engine::Signal<> OnWarningClicked;

    void Set(const ItemPtr& item, std::string_view warningText);

    void OnCreate() override;

    REFLECTED_COMPONENT(ItemInfoView)

private:
    void ShowDurability(const Logic::Item::ItemData& item);
    void SetWarningText(std::string_view text);
    void Explain(engine::ui::Widget& part, std::string_view title, std::string text) const;
    std::string DurabilityText() const;

    engine::Ref<engine::ui::Label> _itemName;
    engine::Ref<engine::ui::Widget> _prototypeWidget;
    engine::Ref<ItemIconTex> _iconSprite;
    engine::Ref<engine::ui::Label> _prototypeNameLabel;
    engine::Ref<engine::ui::Label> _prototypeLevelLabel;
    engine::Ref<engine::ui::Label> _levelModifierLabel;
    engine::Ref<engine::ui::Widget> _durabilityWidget;
    engine::Ref<engine::ui::Label> _durabilityLabel;
    engine::Ref<engine::ui::Widget> _modifiableWidget;
    engine::Ref<engine::ui::Label> _modifiableLabel;
    engine::Ref<engine::ui::Widget> _warningWidget;
    engine::Ref<engine::ui::Label> _warningLabel;
    ItemPtr _targetItem;
    bool _isLevelDown = false;
};

// All that there is to know about it, in sections. Which of them are folded stays for the next item.
class ItemDetailView : public engine::Component {
public:
    void Set(const Logic::Item::ItemPtr& item);

    void OnCreate() override;

    REFLECTED_COMPONENT(ItemDetailView)

private:
    engine::Ref<KWidgetScrollView> _scrollView;
    engine::Ref<ItemTagInfo> _tagsInfo;
    engine::Ref<ItemContextPerformance> _performanceInfo;
    engine::Ref<ItemContextRepair> _repairInfo;
};

// The panel beside a list of items that describes the one that the player picked. Without one, it shows something else.
class ItemInfoContainer : public engine::Component {
public:
    using ItemPtr = Logic::Item::ItemPtr;

    void Show(const ItemPtr& item, std::string_view warningText = {}, std::function<void()> onClickWarning = {});
    void Hide() { Show(nullptr); }
    const ItemPtr& Item() const { return _item; }

    void OnCreate() override;

    REFLECTED_COMPONENT(ItemInfoContainer)

private:
    void ExplainUnstable();

    engine::Ref<engine::SceneObject> _infoWidget;
    engine::Ref<engine::SceneObject> _noSelectWidget;
    engine::Ref<ItemInfoView> _infoView;
    engine::Ref<ItemDetailView> _detailView;
    ItemPtr _item;
    std::function<void()> _onClickWarning;
};
