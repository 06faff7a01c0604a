/*
 * Declares the two parts of the selling panel: a price field and the widget around it that picks
 * items and offers them. The price field knows nothing of items; it reports through PriceChanged,
 * and its owner reads the value with GetPrice. Fee, question and tradability are static, so they
 * depend on their arguments and the market's rules, not on the panel's state.
 */
#pragma once

#include <cstdint>

#include "engine/events/Signal.h"
#include "items/ItemData.h"
#include "uikit/AnimationWidget.h"

namespace engine::ui {
class Label;
class Tweener;
}
class ItemInfoContainer;
class ItemList;
class Selectable;
class SelectableButton;
class SelectableWidget;

namespace UI::Market {

// What a seller asks for each thing.
class PriceInputWidget : public engine::Component {
public:
    // Raised on Init and on every SetPrice, even if the value is the same. Carries no price.
    engine::Signal<> PriceChanged;

    // To be called once by the owner before use; it connects the clicks and shows the first price.
    void Init();
    std::int64_t GetPrice() const { return _price; }
    void SetPrice(std::int64_t price);
    void ClearPrice() { SetPrice(0); }
    void InsertAlarm(bool on);  // reminds him of it

    REFLECTED_COMPONENT(PriceInputWidget)

private:
    void UpdatePrice();
    void OnClickPriceInput();
    void ExplainFee();

    engine::Ref<engine::SceneObject> _priceContainer;
    engine::Ref<engine::ui::Label> _priceInput;
    engine::Ref<SelectableWidget> _clearBtn;
    engine::Ref<Selectable> _taxTooltip;
    engine::Ref<engine::ui::Label> _taxTooltipLabel;
    engine::Ref<engine::ui::Tweener> _insertAlarm;
    std::int64_t _price = 0;  // T-stones
};

// Where players offer things from their bag, for a day.
class SellItemWidget : public AnimationWidget {
public:
    using ItemData = Logic::Item::ItemData;
    using ItemDataList = Logic::Item::ItemDataList;

    // With instant there is no fade and no delay, and the call takes effect even if the widget is
    // already open.
    void Open(bool instant);
    void Close(bool instant);
    static bool IsTradable(const ItemData& item);

    // What the player is asked before his things are offered, and what the offer costs him.
    static std::string QuestionFor(const ItemDataList& items, std::int64_t price);
    static std::int64_t FeeFor(std::int64_t price, double rate);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(SellItemWidget)

private:
    bool IsMultiselect() const;
    void MultiselectMode(bool enable);
    void OnUpdateInventory();
    void UpdateRegisterButton();
    void OnClickRegisterButton();
    void OnLongPress(const Logic::Item::ItemPtr& item);

    engine::Ref<ItemList> _itemList;
    engine::Ref<ItemInfoContainer> _itemInfo;
    engine::Ref<PriceInputWidget> _priceInput;
    engine::Ref<SelectableButton> _registerButton;
    engine::Ref<SelectableButton> _multiselectButton;
    // Together these two hold the whole bag, split by IsTradable and refilled on every inventory
    // update.
    ItemDataList _validItems;
    ItemDataList _invalidItems;
    // While false, UpdateRegisterButton returns at once.
    bool _isOpen = false;
};
}
