#pragma once

#include "items/ItemData.h"
#include "ui/TooltipBase.h"

class ItemInfoContainer;

// Describes an item over whatever shows it.
class ItemInfoPopup : public TooltipBase {
public:
    void Set(const Logic::Item::ItemPtr& item) { _item = item; }  // then Show

    // As designed; 0 in scenes without it.
    static int Width() { return _width; }
    static int Height() { return _height; }

    REFLECTED_COMPONENT(ItemInfoPopup)

protected:
    void OnAwake() override;
    void FillData() override;
    void OnHide() override;

private:
    static inline int _width = 0;
    static inline int _height = 0;

    engine::Ref<ItemInfoContainer> _itemInfo;
    Logic::Item::ItemPtr _item;
};
