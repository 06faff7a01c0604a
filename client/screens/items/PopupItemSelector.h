#pragma once

#include <functional>
#include <string>

#include "items/ItemData.h"
#include "ui/TooltipBase.h"
#include "uikit/RectLayout.h"
#include "uikit/SyncString.h"

class ItemInfoPopup;
class ItemList;
class KeyValueLabel;
class SelectableButton;

namespace engine::ui {
class Label;
}

// Lets the player pick items out of his own, or out of a list: something to eat, a seed, a gift. He hears what is known
// of each. The answer comes once, however it ends:
//
//   auto* selector = UIManager::Popup()->Tooltip<PopupItemSelector>();
//   selector->Title(T::_("음식 먹기")).Filter(isFood).OnConfirmed([](const ItemPtr& food) { if (food) ... });
//   selector->Show();
class PopupItemSelector : public TooltipBase {
public:
    using ItemData = Logic::Item::ItemData;
    using ItemDataList = Logic::Item::ItemDataList;
    using ItemPtr = Logic::Item::ItemPtr;
    using ItemDelegate = std::function<void(const ItemPtr&)>;           // null for none
    using ItemListDelegate = std::function<void(const ItemDataList*)>;  // null when he did not confirm

    PopupItemSelector& Items(ItemDataList items);  // otherwise those of the player
    PopupItemSelector& Filter(std::function<bool(const ItemData&)> filter);
    PopupItemSelector& SelectableCount(int count);  // one, unless given; -1 for any number
    // The helper is a line below the title. A tap on the title may explain it.
    PopupItemSelector& Title(const SyncString& title, const SyncString& subTitle = {},
                             std::function<void()> onTitleClick = {}, std::string_view helper = {});
    PopupItemSelector& ConfirmText(std::string text);
    PopupItemSelector& AutoFillText(std::string text);  // while nothing is picked
    PopupItemSelector& CancelText(std::string text);
    PopupItemSelector& OnConfirmed(ItemDelegate callback);
    PopupItemSelector& OnConfirmed(ItemListDelegate callback);
    PopupItemSelector& OnChanged(ItemDelegate callback);  // what he touched last
    PopupItemSelector& OnChanged(ItemListDelegate callback);

    bool DragLock() const override { return true; }

    REFLECTED_COMPONENT(PopupItemSelector)

protected:
    void OnAwake() override;
    void FillData() override;
    void UpdateLayout() override;
    void OnShow() override;
    void OnHide() override;

private:
    struct Arguments {
        ItemDataList Items;
        bool HasItems = false;
        std::function<bool(const ItemData&)> Filter;
        int SelectableCount = 1;
        bool IsTitleOverride = false;
        std::function<void()> OnClickTitle;
        std::string ConfirmText, AutoFillText, CancelText;
        ItemDelegate OnItem, OnItemChanged;
        ItemListDelegate OnList, OnListChanged;
    };

    void RefreshButtons();
    void Confirm();
    void OnUpdateSelectItem();
    void ToggleSimilarItems(const ItemPtr& item);
    void ShowInfo(const ItemPtr& item);
    void HideInfo();

    engine::Ref<ItemList> _itemList;
    engine::Ref<SelectableButton> _okBtn;
    engine::Ref<SelectableButton> _cancelBtn;
    engine::Ref<KeyValueLabel> _titleLabel;
    engine::Ref<engine::ui::Label> _helperLabel;
    engine::Ref<engine::ui::Widget> _helperWidget;
    engine::Ref<engine::SceneObject> _emptyHint;  // there is nothing to pick
    RectLayout _layout;

    Arguments _arguments;
    engine::Ref<ItemInfoPopup> _itemInfoTooltip;  // while it is shown
    int _baseWidth = 0;
};
