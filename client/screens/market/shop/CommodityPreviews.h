#pragma once

#include <functional>
#include <string_view>

#include "market/shop/CommodityPreview.h"
#include "ui/TooltipBase.h"
#include "uikit/RectLayout.h"

namespace engine::ui {
class Label;
class Sprite;
}
class ItemIconTex;
class KScrollView;
class SelectableButton;
class SelectableWidget;
class TweenerPlayer;
class UIModelViewer;

namespace UI::Shop {

using Logic::Shop::CommodityPreview;

// One thing that is in a commodity: a small picture and a few signs.
class CommodityModelPreviewWidget : public engine::ui::Widget {
public:
    void Set(const CommodityPreview& data);

    REFLECTED_COMPONENT(CommodityModelPreviewWidget)

private:
    engine::Ref<engine::ui::Sprite> _plainSprite;
    engine::Ref<ItemIconTex> _itemSprite;
    engine::Ref<engine::ui::Label> _label;
};

// Plays a motion in the preview.
class CommodityPreviewMotionWidget : public engine::ui::Widget {
public:
    void Set(std::string_view title, std::function<void()> callback);

    REFLECTED_COMPONENT(CommodityPreviewMotionWidget)

private:
    engine::Ref<SelectableWidget> _selectable;
    engine::Ref<engine::ui::Label> _buttonText;
    int _margin = 20;
};

// Shows an animal, or the player in the clothes that he may buy.
class CommodityModelPreviewPopup : public TooltipBase {
public:
    void Set(const CommodityPreview& data, std::function<void()> selected);  // who wants it is led on to the commodity

    REFLECTED_COMPONENT(CommodityModelPreviewPopup)

protected:
    void OnAwake() override;
    void UpdateLayout() override;
    void OnShow() override;
    void OnHide() override;

private:
    void ShowModel();
    void FillMotions();

    engine::Ref<TweenerPlayer> _showTweener;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<UIModelViewer> _uiModelViewer;
    engine::Ref<SelectableButton> _confirmButton;
    engine::Ref<SelectableButton> _cancelButton;
    engine::Ref<engine::ui::Widget> _motionViewWidget;
    engine::Ref<KScrollView> _motionScrollView;
    RectLayout _layout;
    CommodityPreview _data;
};
}
