#pragma once

#include <optional>

#include "engine/events/Signal.h"
#include "items/ItemData.h"
#include "messages/progression/FactionDelivery.h"
#include "messages/progression/Mission.h"
#include "uikit/AnimationWidget.h"

namespace engine::ui {
class Label;
}
class ItemIcon;
class ItemInfoContainer;
class ItemList;
class SelectableButton;

namespace UI::Faction {

// What a faction wants, and the things of the player's bag that would do.
class DeliveryWidget : public AnimationWidget {
public:
    engine::Signal<const Logic::Item::ItemDataList&> DeliveryConfirmed;

    void Set(const Messages::FactionDeliveryCondition& condition);
    SelectableButton* ConfirmButton() const { return _confirmButton; }
    ItemIcon* GetFirstSelectableEnabledItemOrNull() const;

    static bool IsWanted(const Logic::Item::ItemData& item, const Messages::ItemTodoCondition& condition);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(DeliveryWidget)

private:
    void RefreshItemList();
    void OnUpdateItemSelected();
    void UpdateTitleLabel();
    void UpdateButtonState();
    void SearchMarket() const;
    void Confirm();
    void QuickFill();

    engine::Ref<ItemList> _itemList;
    engine::Ref<engine::ui::Label> _rewardLabel;
    engine::Ref<ItemInfoContainer> _itemInfo;
    engine::Ref<SelectableButton> _confirmButton;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<SelectableButton> _marketSearchButton;
    engine::Ref<engine::SceneObject> _noItems;  // a hint while nothing in the bag would do

    Messages::FactionDeliveryCondition _condition;
    bool _isShow = false;                        // what is wanted is known
    std::optional<Messages::Mission> _mission;   // that the player does for them
    std::optional<Messages::MissionToDo> _todo;  // its next step
};
}
