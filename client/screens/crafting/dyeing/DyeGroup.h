#pragma once

#include "items/ItemData.h"
#include "player/EntityRef.h"
#include "ui/UIBase.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class TextureWidget;
}
namespace Messages {
struct CraftEstimation;
}
class Artifact;
class ItemIconTex;
class ItemList;
class PlayerBehavior;
class RectLayoutComponent;
class SelectableButton;
class UIModelRender;
class UITitleWidget;

// The parts of a thing that are dyed apart: the one that the player picked blinks in its picture.
class DyePartsWidget : public engine::Component {
public:
    using ItemPtr = Logic::Item::ItemPtr;

    engine::Signal<> SelectPartChanged;

    void Set(const ItemPtr& item);
    void Reset();
    void Select(int index);
    int SelectedPart() const { return _selectedPart; }  // a colour channel; -1 for none

    void OnCreate() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(DyePartsWidget)

private:
    engine::Ref<engine::SceneObject> _noData;
    engine::Ref<engine::SceneObject> _partsContainer;
    engine::Ref<SelectableButton> _partButtonBase;
    engine::Ref<ItemIconTex> _iconTexture;
    engine::Color _defaultColor;
    engine::Color _selectColor1;
    engine::Color _selectColor2;
    float _blinkPeriod = 1;  // times a second

    ListObjectPool<SelectableButton> _partButtons;
    ItemPtr _item;  // null while nothing is dyed
    int _selectedPart = -1;
};

// What it will look like: clothes and weapons on a copy of the player, everything else as a picture.
class DyeResultWidget : public engine::Component {
public:
    void SetModel(const Logic::Item::ItemData& item);
    void SetUnknownModel();
    void SetColor(const ItemColor& colors);
    void SetEstimate(const Messages::CraftEstimation& estimation);
    void ResetEstimate();

    void OnCreate() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(DyeResultWidget)

private:
    void Dress(const Logic::Item::ItemData& item);

    engine::Ref<engine::ui::Widget> _modelWidget;
    engine::Ref<engine::ui::TextureWidget> _modelTexture;
    engine::Ref<ItemIconTex> _iconTexture;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _estimateLabel;

    engine::Ref<UIModelRender> _uiModelRender;
    engine::Ref<PlayerBehavior> _previewModel;
    std::string _modelPath;  // what the preview wears; empty for a picture
    std::string _iconSprite;
    bool _isEquipments = false;  // it is held, not worn
};

// Dyes one part of a thing, or takes the colour out of it, at a workbench for that.
class DyeGroup : public UIBase {
public:
    enum class Mode { Dyeing, Bleaching };
    using ItemPtr = Logic::Item::ItemPtr;

    using UIBase::Open;
    void Open(Artifact& workbench, Mode mode);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(DyeGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;

private:
    void OnUpdateInventory();
    void OnUpdateTargetItem();
    void RefreshDyeResult();
    void OnDyeApply();

    engine::Ref<UITitleWidget> _titleWidget;
    engine::Ref<RectLayoutComponent> _areas;
    engine::Ref<engine::ui::Label> _dyesListTitle;
    engine::Ref<engine::ui::Label> _dyeTargetTitle;
    engine::Ref<ItemList> _targetItemList;
    engine::Ref<ItemList> _dyeItemList;
    engine::Ref<DyePartsWidget> _dyePartsWidget;
    engine::Ref<DyeResultWidget> _dyeResultWidget;
    engine::Ref<SelectableButton> _applyButton;
    engine::Ref<engine::SceneObject> _bleachGuideMsgObj;

    EntityRef<Artifact> _workbench;
    Mode _currentMode = Mode::Dyeing;
    int _estimates = 0;  // that were asked for; only the newest one counts
};
