#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/types/OrderedMap.h"
#include "engine/ui/Widget.h"
#include "shared/Item.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Sprite;
}
namespace Messages {
struct BuildEstimation;
struct CraftEstimation;
}
class BuildSlotContainer;
class CraftSlotContainer;
class IntSelector;
class KWidgetScrollView;
class ItemIconTex;
class KScrollViewBase;
class SlotContainer;

// A tag that something may get.
class CraftExpectTagItemWidget : public engine::ui::Widget {
public:
    void Set(const std::string& id, int level);
    void SetUnrevealTag(Shared::Item::TagGrade grade);  // nobody knows which

    REFLECTED_COMPONENT(CraftExpectTagItemWidget)

private:
    void Show(std::string_view text, Shared::Item::TagGrade grade);

    engine::Ref<engine::ui::Label> _nameLabel;
};

// What will come of the materials, as the server reckons: until it has, all of it is open.
class ExpectResultWidget : public engine::Component {
public:
    void Set(CraftSlotContainer& craft);  // with an amount and a chance
    void Set(BuildSlotContainer& build);
    void SetCraftEstimation(const Messages::CraftEstimation* estimation);  // null for none
    void SetBuildEstimation(const Messages::BuildEstimation* estimation);

    void OnCreate() override;

    REFLECTED_COMPONENT(ExpectResultWidget)

private:
    using Tags = engine::OrderedMap<std::string, std::int32_t>;

    void SetName(std::string_view name, const SlotContainer& slots, std::optional<int> level, int count);
    std::string CreateLevelText(const SlotContainer& slots, std::optional<int> level) const;
    void SetDurability(const engine::Vec2* durability);  // now and at most
    void SetModifiable(const int* count);
    void SetTagsInfo(const Tags* tags, int unrevealedRareTagCount);
    float UpdateTagsLayout();
    void SetTimer(float seconds);

    engine::Ref<engine::ui::Label> _helpLabel;
    engine::Ref<ItemIconTex> _iconResult;
    engine::Ref<engine::SceneObject> _rareResultEffect;
    engine::Ref<engine::ui::Label> _textName;
    engine::Ref<engine::SceneObject> _quantityWidget;
    engine::Ref<IntSelector> _quantitySelector;
    engine::Ref<engine::SceneObject> _successRateWidget;
    engine::Ref<engine::ui::Label> _textSuccessRate;
    engine::Ref<engine::ui::Sprite> _iconDurability;  // its colour tells how good it is
    engine::Ref<engine::ui::Label> _textDurability;
    engine::Ref<engine::SceneObject> _modifiableWidget;
    engine::Ref<engine::ui::Label> _textModifiableCount;
    engine::Ref<engine::SceneObject> _timerWidget;
    engine::Ref<engine::ui::Label> _textTimer;
    engine::Ref<KWidgetScrollView> _tagScrollView;
    engine::Ref<engine::ui::Widget> _expectTagsWidget;
    engine::Ref<CraftExpectTagItemWidget> _tagWidgetBase;
    engine::Ref<engine::ui::Label> _emptyTagsLabel;

    ListObjectPool<CraftExpectTagItemWidget> _tagWidgetList;
    CraftSlotContainer* _craft = nullptr;  // one of both
    BuildSlotContainer* _build = nullptr;
    bool _isNew = false;  // its tags are shown from their beginning once they are known
};
