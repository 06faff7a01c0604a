/*
 * Switches the favourite mark of one product. A click shows the new state at once and asks
 * MarketSystem to toggle it, and the answer then sets the state that counts. _blockClick stays set
 * from request to answer, so clicks in between do nothing. Set can give the button another product
 * meanwhile, which is why answers are matched by product id.
 */
#include "market/MarketFavoritesButton.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/Tweens.h"
#include "market/MarketSystem.h"
#include "text/T.h"
#include "uikit/PresetColor.h"
#include "uikit/SelectableButton.h"

using L10N::T;

namespace UI::Market {

REFLECT_COMPONENT(MarketFavoritesButton, engine::Component, FIELDS(_favoritesButton, _description, _descAnimation),
                  CALLS())

void MarketFavoritesButton::OnCreate() {
    _favoritesButton->Clicked.Add(*this, &MarketFavoritesButton::OnClick);
}

void MarketFavoritesButton::OnEnable() {
    // Pressed is shared by the whole interface, so OnDisable has to take this handler out again.
    // The next press reported there ends the description early.
    engine::ui::TouchRouter::Pressed.Add(*this, [this](engine::SceneObject*, bool) {
        if (_descAnimation->Enabled())
            HideDescription();
    });
}

void MarketFavoritesButton::OnDisable() {
    engine::ui::TouchRouter::Pressed.Remove(*this);
}

void MarketFavoritesButton::HideDescription() {
    _descAnimation->SetEnabled(false);
    _description->SetAlpha(0);
}

void MarketFavoritesButton::ShowFavorite(bool isFavorite) {
    _favoritesButton->SetSelected(isFavorite);
    _favoritesButton->SetColor(isFavorite ? PresetColor::UIYellow : PresetColor::UIWhite);
}

void MarketFavoritesButton::Set(const CommodityPtr& commodity, FavoriteChanged favoriteChanged) {
    const MarketSystem& market = MarketSystem::Instance();
    _commodity = commodity;
    _favoriteChanged = std::move(favoriteChanged);
    // A request for the former product may still be open; its answer is dropped in OnToggled by
    // its id and must not hold up the new product.
    _blockClick = false;
    const bool isShown = commodity && !commodity->Id.empty() && market.IsFavoriteSystemOnline();
    Object().SetActive(isShown);
    if (!isShown)
        return;
    HideDescription();
    ShowFavorite(market.IsFavorite(commodity->Id));
}

void MarketFavoritesButton::OnClick() {
    // The exchange tests and sets the flag in one step. Without a product it isn't reached, so the
    // flag stays as it was.
    if (!_commodity || std::exchange(_blockClick, true))
        return;
    MarketSystem& market = MarketSystem::Instance();
    ShowFavorite(!market.IsFavorite(_commodity->Id));
    market.ToggleFavorite(_commodity->Id,
                          [self = engine::Ref(this)](bool isDone, bool isFavorite, const std::string& id) {
                              if (self)
                                  self->OnToggled(isDone, isFavorite, id);
                          });
}

void MarketFavoritesButton::OnToggled(bool isDone, bool isFavorite, const std::string& id) {
    if (!_commodity || _commodity->Id != id)
        return;
    _blockClick = false;
    // Done for a failed request too, which takes back the mark that OnClick showed in advance.
    // Only a successful one goes on to the description and the callback.
    ShowFavorite(isFavorite);
    if (!isDone)
        return;
    _description->SetText(isFavorite
                              ? T::_("아이템이 찜 목록에 등록되었습니다. \n 내 장터 > 찜 목록에서 확인 가능합니다")
                              : T::_("찜 목록 등록이 취소되었습니다."));
    _descAnimation->PlayForward();
    _descAnimation->ResetToBeginning();
    if (_favoriteChanged)
        _favoriteChanged(_commodity);
}
}
