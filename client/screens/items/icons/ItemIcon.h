#pragma once

#include <functional>
#include <vector>

#include "core/Point2.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/Widget.h"
#include "items/ItemData.h"

namespace engine::ui {
class Label;
class Sprite;
}
class ItemGradeViewer;
class ItemIconTex;
class ItemList;
class ItemModifiedCountViewer;

// One item in a list of items: its picture, how good it is, and what there is to know about it at a glance.
class ItemIcon : public engine::Component, public engine::ui::TouchHandler {
public:
    using ItemPtr = Logic::Item::ItemPtr;
    using Hook = std::function<void(ItemIcon&)>;

    enum class Mode { Enabled, Disabled, DisabledWithSelectionMark };
    enum class MultiIconMode { Check, Index };  // selected ones have a tick, or the number of their turn
    REFLECTED_MEMBER_ENUM(MultiIconMode)

    static const engine::Color DurabilityWarningColor;
    static const engine::Color DurabilityDestroyedColor;

    struct MultiSelector {  // what marks it where several can be selected
        engine::Ref<engine::SceneObject> Parent;
        engine::Ref<engine::ui::Sprite> CheckSprite;
        engine::Ref<engine::ui::Label> IndexLabel;
        engine::Ref<engine::ui::Sprite> IndexBg;
        REFLECTED
    };
    struct Options {
        engine::Color SelectorColorEnabled;
        engine::Color SelectorColorDisabled;
        engine::Color LevelColorNormal;
        engine::Color LevelColorWarning;
        REFLECTED
    };

    // Touches, for the list.
    Hook OnItemClick;
    std::function<void(ItemIcon&, bool)> OnItemTouch;
    std::function<void(ItemIcon&, engine::Vec2)> OnItemDrag;
    Hook OnItemDragOver;
    Hook OnItemLongTouch;

    bool Valid = false;  // it shows an item of the fill that is under way
    Point2 Pos;          // column and row

    void Set(const ItemPtr& item);
    const ItemPtr& Item() const { return _item; }
    bool Selected() const { return _selected; }
    void SetSelected(bool isSelected);  // a selected item is no longer new
    Mode IconMode() const { return _iconMode; }
    void SetIconMode(Mode mode);
    void SetMultiMode(MultiIconMode mode);
    void SetLevelWarning(bool isWarned);
    bool Locked() const;
    void SetLocked(bool isLocked);
    bool IsSelectable() const { return _iconMode == Mode::Enabled; }
    void RefreshSelector();

    int Width() const { return _item ? _item->Width : 0; }  // in cells
    int Height() const { return _item ? _item->Height : 0; }
    engine::ui::Widget& Widget() const { return *Object().Get<engine::ui::Widget>(); }
    void SetWidgetSize(int width, int height, float scale);
    void SetPosition(const engine::Vec3& position, bool instant);  // glides there, or fades in where it was not yet
    void UpdateTick();

    void OnClick() override { Call(OnItemClick); }
    void OnPress(bool isDown) override {
        if (OnItemTouch)
            OnItemTouch(*this, isDown);
    }
    void OnDrag(engine::Vec2 delta) override {
        if (OnItemDrag)
            OnItemDrag(*this, delta);
    }
    void OnDragOver(engine::SceneObject*) override { Call(OnItemDragOver); }
    void OnLongPress() override { Call(OnItemLongTouch); }
    void OnCreate() override;
    void OnDisable() override { _isPlaced = false; }

    REFLECTED_COMPONENT(ItemIcon)

private:
    void Call(const Hook& hook) {
        if (hook)
            hook(*this);
    }
    ItemList* Parent();
    void RefreshIconMode();
    void RefreshDurabilityInfo();
    void RefreshGaugeInfo();
    void OnChangeSize();
    void OnUpdateBottomLeftWidgets();

    engine::Ref<ItemIconTex> _itemIcon;
    engine::Ref<ItemGradeViewer> _itemGradeViewer;
    engine::Ref<ItemModifiedCountViewer> _itemModifiedCountViewer;
    engine::Ref<engine::ui::Sprite> _gauge;  // how full a container is
    engine::Ref<engine::ui::Sprite> _selector;
    MultiSelector _multiSelector;
    engine::Ref<engine::ui::Sprite> _selectBg;
    engine::Ref<engine::ui::Sprite> _disableBg;
    engine::Ref<engine::SceneObject> _equipMacker;
    engine::Ref<engine::ui::Sprite> _lockedIcon;
    engine::Ref<engine::SceneObject> _newIcon;
    engine::Ref<engine::ui::Label> _itemLv;
    engine::Ref<engine::ui::Sprite> _durabilityWarning;
    engine::Ref<engine::SceneObject> _warpLockObject;
    Options _options;

    ItemPtr _item;
    engine::Ref<ItemList> _parent;
    bool _selected = false;
    Mode _iconMode = Mode::Enabled;
    MultiIconMode _multiIconMode = MultiIconMode::Check;
    bool _isPlaced = false;
    float _refreshDurabilityCheckTime = 0;  // game time; 0 for never
    int _selectorUpdateFrame = 0;
};
