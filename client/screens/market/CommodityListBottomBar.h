/*
 * Declares the bar that offers buying, marking as favourite and a search for similar products; it
 * only signals the first and the last, and its owner carries them out.
 */
#pragma once

#include <functional>
#include <string>

#include "engine/events/Signal.h"
#include "engine/objects/SceneObject.h"
#include "market/Commodity.h"

namespace engine::ui {
class Label;
}
class AnimationWidget;
class Selectable;
class SelectableButton;

namespace UI::Market {

class MarketFavoritesButton;

// What a buyer can do with the product that he has picked.
class CommodityListBottomBar : public engine::Component {
public:
    using CommodityPtr = Logic::Market::CommodityPtr;

    engine::Signal<> BuyButtonClicked;
    engine::Signal<> PrototypeSearchClicked;  // shows others of the kind

    void Show(const CommodityPtr& commodity, std::function<void(const CommodityPtr&)> favoriteChanged);  // null hides
    void Hide();

    void OnCreate() override;

    REFLECTED_COMPONENT(CommodityListBottomBar)

private:
    void InitTaxTooltip();

    engine::Ref<SelectableButton> _buyButton;
    engine::Ref<AnimationWidget> _animationWidget;
    engine::Ref<SelectableButton> _searchButton;
    engine::Ref<MarketFavoritesButton> _favoritesButton;
    engine::Ref<Selectable> _taxTooltip;
    engine::Ref<engine::ui::Label> _taxTooltipLabel;
    // The buy button's own text, taken on the first Show as the template for prices; empty means
    // not read yet.
    std::string _buyButtonTextFormat;
};
}
