#pragma once

#include <functional>
#include <string>

#include "engine/objects/SceneObject.h"
#include "market/Commodity.h"

namespace engine::ui {
class Label;
class TweenAlpha;
}
class SelectableButton;

namespace UI::Market {

// Marks a product, or takes the mark back. A line tells for a moment what has become of it.
class MarketFavoritesButton : public engine::Component {
public:
    using CommodityPtr = Logic::Market::CommodityPtr;
    using FavoriteChanged = std::function<void(const CommodityPtr&)>;

    void Set(const CommodityPtr& commodity, FavoriteChanged favoriteChanged = {});  // null hides it

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(MarketFavoritesButton)

private:
    void OnClick();
    void OnToggled(bool isDone, bool isFavorite, const std::string& id);
    void ShowFavorite(bool isFavorite);
    void HideDescription();

    engine::Ref<SelectableButton> _favoritesButton;
    engine::Ref<engine::ui::Label> _description;
    engine::Ref<engine::ui::TweenAlpha> _descAnimation;
    CommodityPtr _commodity;
    FavoriteChanged _favoriteChanged;
    bool _blockClick = false;  // the server is being asked
};
}
