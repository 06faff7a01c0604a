#pragma once

#include <functional>
#include <string>
#include <vector>

#include "items/ItemData.h"
#include "ui/UIBase.h"

namespace engine::ui {
class Label;
}
class Artifact;
class ItemIconTex;
class RectLayoutComponent;
class RepairKitsWidget;
class SelectableButton;
class SelectableWidget;
class TweenerPlayer;
class UITitleWidget;

// What is to be repaired, how durable it is now and how durable it will be.
class RepairResultWidget : public engine::Component {
public:
    void Refresh(const Logic::Item::ItemData& item);
    void Refresh(const Artifact& building);
    void RefreshDurability(const Gauge& gauge, bool isArtifact);
    void SetShowResult(bool isShown);

    REFLECTED_COMPONENT(RepairResultWidget)

private:
    engine::Ref<ItemIconTex> _itemIconTexture;
    engine::Ref<engine::ui::Label> _textName;
    engine::Ref<engine::ui::Label> _currentDurability;
    engine::Ref<engine::ui::Label> _deltaDurability;
    engine::Ref<engine::ui::Label> _newDurability;
    engine::Ref<TweenerPlayer> _tweenerPlayer;  // on what is shown of the result
    bool _showResult = false;
};

// The window in which the player repairs something, with repair kits or for gems. Buildings are repaired on the spot.
class RepairGroup : public UIBase {
public:
    using ItemPtr = Logic::Item::ItemPtr;

    using UIBase::Open;
    void Open(const ItemPtr& item);  // only what can be repaired still
    void Open(Artifact& building);

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(RepairGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;

private:
    void ListenToRepairs();
    void OpenFor(std::string_view kitTag, int requiredValue);
    void RefreshDurability();
    void RefreshButton();
    void SetByGems(bool isOn);
    void OnApply();
    void ApplyRepair(std::vector<std::string> kitItemIds);
    void SendRepair(const std::vector<std::string>& kitItemIds);
    void StartTimer(float duration);

    engine::Ref<UITitleWidget> _titleWidget;
    engine::Ref<RectLayoutComponent> _areas;
    engine::Ref<RepairKitsWidget> _repairKitsWidget;
    engine::Ref<SelectableWidget> _warpGemRadioButton;
    engine::Ref<engine::ui::Label> _labelWarpGemRepair;
    engine::Ref<RepairResultWidget> _repairResultWidget;
    engine::Ref<SelectableButton> _applyButton;

    float _refreshDurabilityAt = 0;  // game time; 0 for never
    bool _waitForRepairing = false;  // its answer begins the work, unless the player walks away
};
