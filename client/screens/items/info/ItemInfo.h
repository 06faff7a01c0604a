#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/Widget.h"
#include "items/ItemData.h"

namespace engine::ui {
class Label;
class Panel;
class Sprite;
}
class ItemContextBase;
class ItemContextCraftInfo;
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
    int UnusedHeight() const;          // where a warning would stand
    void SetExpandRatio(float ratio);  // at 0 only the name is left

    void OnCreate() override;

    REFLECTED_COMPONENT(ItemInfoView)

private:
    void ShowDurability(const Logic::Item::ItemData& item);
    void SetWarningText(std::string_view text);
    void Explain(engine::ui::Widget& part, std::string_view title, std::string text) const;
    std::string DurabilityText() const;

    engine::Ref<engine::ui::Panel> _clipPanel;  // holds all but the name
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
    void Set(const Logic::Item::ItemPtr& item, bool enableRecipeLink);
    KWidgetScrollView& List() const;

    void OnCreate() override;

    REFLECTED_COMPONENT(ItemDetailView)

private:
    std::vector<ItemContextBase*> Sections() const;

    engine::Ref<KWidgetScrollView> _scrollView;
    engine::Ref<ItemTagInfo> _tagsInfo;
    engine::Ref<ItemContextPerformance> _performanceInfo;
    engine::Ref<ItemContextRepair> _repairInfo;
    engine::Ref<ItemContextCraftInfo> _recipeInfo;
    engine::Ref<ItemContextCraftInfo> _blueprintInfo;  // a copy of the one for recipes
};

// The panel beside a list of items that describes the one that the player picked. Without one, it shows something else.
// Whoever scrolls through the details gets more room for them: what is said at a glance folds up to its title.
class ItemInfoContainer : public engine::Component {
public:
    using ItemPtr = Logic::Item::ItemPtr;

    void Show(const ItemPtr& item, std::string_view warningText = {}, std::function<void()> onClickWarning = {});
    void Hide() { Show(nullptr); }
    const ItemPtr& Item() const { return _item; }

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(ItemInfoContainer)

private:
    static void ExplainUnstable();
    void LayOut();
    void SetDetailExpandRatio(float ratio);

    engine::Ref<engine::SceneObject> _infoWidget;
    engine::Ref<engine::SceneObject> _noSelectWidget;
    engine::Ref<ItemInfoView> _infoView;
    engine::Ref<ItemDetailView> _detailView;
    bool _enableCraftLink = false;  // what can be made with it leads to the recipes
    int _titleHeight = 56;          // what is left of the summary when it is folded up

    ItemPtr _item;
    std::function<void()> _onClickWarning;
    int _summaryHeight = 0, _wholeSummaryHeight = 0;
    float _detailExpandRatio = 0;  // 1 when it is folded up
    float _detailViewOffset = 0;
};
