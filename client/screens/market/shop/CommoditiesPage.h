#pragma once

#include <array>
#include <functional>
#include <string>
#include <vector>

#include "engine/objects/SceneObject.h"
#include "market/shop/ShopTabs.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Widget;
}
class SelectableButton;

namespace UI::Shop {

class CommodityListBase;

// The page of one tab of the shop: its commodities in a list that suits them, and what the player pays with below.
class CommoditiesPage : public engine::Component {
public:
    void Init(std::function<void(const std::string& commodityId)> selected);
    void Show(TabType tabType, const Logic::Shop::CommodityList& commodities, bool reset);
    void Hide() { Object().SetActive(false); }

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(CommoditiesPage)

private:
    enum class ListType { Recommend, Full, Grid, Single };
    enum class ButtonAction { Voucher, PaidCurrency };

    static ListType ListOf(TabType tabType);
    void MakeBottomBar(const Logic::Shop::CommodityList& commodities);
    void UpdateMileageAmountLabel();
    void OnClickActionButton(int index);

    std::vector<engine::Ref<CommodityListBase>> _lists;  // by ListType
    engine::Ref<engine::ui::Widget> _bottomBarWidget;
    engine::Ref<SelectableButton> _buttonBase;
    engine::Ref<engine::ui::Label> _mileableAmountLabel;
    engine::Ref<engine::SceneObject> _notReadyYet;
    ListObjectPool<SelectableButton> _buttons;
    std::vector<ButtonAction> _buttonActions;  // of the buttons
    bool _isMileageInfo = false;
};
}
