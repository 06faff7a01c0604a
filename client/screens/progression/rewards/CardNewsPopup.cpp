/*
 * Shows a document of cards that the player leafs through with two arrows. Load starts the request
 * and returns; when the asset arrives it is stored and the popup is marked as changed. FillData
 * turns the stored cards into nodes, UpdateLayout makes each as large as the view, and OnUpdate
 * keeps the page marks and arrows in step with the scrolling.
 */
#include "progression/rewards/CardNewsPopup.h"

#include <cmath>

#include "assets/AssetBundleManager.h"
#include "core/GettextType.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Texture.h"
#include "engine/text/Concat.h"
#include "engine/types/AssetType.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "ui/UIUtility.h"
#include "uikit/PageIndexSprite.h"
#include "uikit/scroll/KScrollView.h"

REFLECT(CardNewsAsset::Card, Texture, Subject, Explain)
REFLECT(CardNewsAsset, Cards)
REFLECT_COMPONENT(CardNewsPopup, TooltipBase, FIELDS(_close, _prev, _next, _pageIndex, _scroll), CALLS())

using engine::ui::EventListener;

void CardNewsPopup::OnAwake() {
    RaisePanels();
    EventListener::Get(*_close).Clicked.Add(*this, [this](engine::SceneObject*) { Hide(); });
    EventListener::Get(*_prev).Clicked.Add(*this, [this](engine::SceneObject*) { Move(-1); });
    EventListener::Get(*_next).Clicked.Add(*this, [this](engine::SceneObject*) { Move(1); });
}

void CardNewsPopup::Move(int by) {
    // Counts from the node being scrolled to, not the one in view, so two quick clicks from card 0
    // lead to card 2.
    _scroll->MoveToNode(_scroll->GetGoalNodeIndex() + by, false);
}

bool CardNewsPopup::Load(std::string_view newsName) {
    const std::string path = engine::Concat("UI/CardNews/", newsName, ".asset");
    // True means that the bundles know the path, not that the cards are there yet. If loading then
    // fails, the previous source stays.
    if (!AssetBundleManager::Contains(path))
        return false;
    AssetBundleManager::RequestAsset<CardNewsAsset>(*this, path, [this](const auto& asset) {
        if (!asset)
            return;
        _source = asset;
        MarkAsChanged();
    });
    return true;
}

void CardNewsPopup::FillData() {
    auto& nodes = _scroll->Nodes();
    nodes.BeginLoad();
    if (_source) {
        for (const CardNewsAsset::Card& card : _source->Cards) {
            const engine::SceneObject& node = *nodes.GetNext();
            // The three children are found by name, so the node's layout must keep these names and
            // component types.
            node.FindBelow("Texture")->Get<engine::ui::TextureWidget>()->SetMainTexture(card.Texture);
            node.FindBelow("Subject")->Get<engine::ui::Label>()->SetText(card.Subject);
            node.FindBelow("Explain")->Get<engine::ui::Label>()->SetText(card.Explain);
        }
        _pageIndex->Make(static_cast<int>(_source->Cards.size()));
    }
    nodes.EndLoad();
    // Differs from the resting offset 0, so the next OnUpdate refreshes marks and arrows even if
    // nothing has scrolled.
    _scrollOffset = -1;
}

void CardNewsPopup::UpdateLayout() {
    UIUtility::UpdateAnchors(&Object());
    // Read after the anchors are updated, since every card takes this size. The position is reset
    // at the end because the old offset belonged to the old widths.
    const engine::Vec2 view = _scroll->ViewSize();
    for (int i = 0; i < _scroll->Nodes().Count(); ++i)
        _scroll->Nodes().Get<engine::ui::Widget>(i)->SetDimensions(static_cast<int>(view.x), static_cast<int>(view.y));
    UIUtility::UpdateAnchors(&Object());
    _scroll->ResetPosition();
}

void CardNewsPopup::OnUpdate() {
    const float offset = _scroll->CurrentOffset();
    if (offset == _scrollOffset)
        return;
    _scrollOffset = offset;
    const int count = _scroll->Nodes().Count();
    // The distance from one card to the next, at least 1 to allow the divisions below. With cards
    // of 600 and a margin of 20 it is 620, so an offset of 310 puts the mark at 0.5.
    const float width = count > 0 ? std::max(1.0f, _scroll->GetNodeSize(0) + static_cast<float>(_scroll->Margin())) : 1;
    _pageIndex->Set(offset / width);
    // The arrows follow the goal, so they change while the cards still move. The 0.01 absorbs
    // rounding: 1239.9 / 620 is just under 2 and would otherwise count as page 1.
    const int page = static_cast<int>(std::floor(_scroll->GoalOffset() / width + 0.01f));
    _prev->SetActive(page > 0);
    // With 3 cards the arrow goes away on page 2. With none, 0 < -1 fails and both arrows are
    // hidden.
    _next->SetActive(page < count - 1);
}
