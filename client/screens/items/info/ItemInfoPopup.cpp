/*
 * Fills a tooltip with the description of one item and publishes the size it had on waking.
 */
#include "items/info/ItemInfoPopup.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Widget.h"
#include "items/info/ItemInfo.h"

REFLECT_COMPONENT(ItemInfoPopup, TooltipBase, FIELDS(_itemInfo), CALLS())

void ItemInfoPopup::OnAwake() {
    SoundType = UISound::GroupType::NoSound;
    RaisePanels();
    _width = Widget().Width();
    _height = Widget().Height();
}

void ItemInfoPopup::FillData() {
    WakeParts();
    _itemInfo->Show(_item);
}

void ItemInfoPopup::OnHide() {
    TooltipBase::OnHide();
    // The next showing starts from the size measured in OnAwake.
    Widget().SetDimensions(_width, _height);
}
