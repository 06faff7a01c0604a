/*
 * Shows what comes with a commodity, as a small line with an icon and in a popup with a model,
 * which for a player's body can also play motions. The popup works in two steps: Set stores the
 * data and the confirm handler, and OnShow builds the model from what was stored, so Set has to
 * come before Show. Cancel hides the popup here, while confirm just runs the caller's callback,
 * which has to hide it itself.
 */
#include "market/shop/CommodityPreviews.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "market/shop/ShopPopups.h"
#include "market/shop/UIModelViewer.h"
#include "social/SocialSystem.h"
#include "text/T.h"
#include "ui/UIUtility.h"
#include "uikit/BlurController.h"
#include "uikit/ItemIconTex.h"
#include "uikit/SelectableButton.h"
#include "uikit/TweenerPlayer.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;
using ModelPreview = Logic::Shop::CommodityPreview::ModelPreview;

namespace UI::Shop {

REFLECT_COMPONENT(CommodityModelPreviewWidget, engine::ui::Widget, FIELDS(_plainSprite, _itemSprite, _label), CALLS())
REFLECT_COMPONENT(CommodityPreviewMotionWidget, engine::ui::Widget, FIELDS(_selectable, _buttonText, _margin), CALLS())
REFLECT_COMPONENT(CommodityModelPreviewPopup, TooltipBase,
                  FIELDS(_showTweener, _titleLabel, _uiModelViewer, _confirmButton, _cancelButton, _motionViewWidget,
                         _motionScrollView, _layout),
                  CALLS())

namespace {
// BlurOn and BlurOff must use the same key, so that hiding the popup ends the blur it began.
constexpr std::string_view BlurKey = "CommodityModelPreviewPopup";
}

void CommodityModelPreviewWidget::Set(const CommodityPreview& data) {
    ShowIcon(data.Icon, data.IconColor, _plainSprite, _itemSprite);
    _label->SetText(data.IconDescription);
}

void CommodityPreviewMotionWidget::Set(std::string_view title, std::function<void()> callback) {
    _buttonText->SetText(title);
    _selectable->Clicked.Set(std::move(callback));
    // Needs the new text to be set already. The fraction of a pixel is dropped and the margin
    // added on both sides: a text 101.7 wide with a margin of 20 gives 101 + 40 = 141.
    SetWidth(static_cast<int>(_buttonText->PrintedSize().x) + 2 * _margin);
    UIUtility::UpdateAnchors(&Object());
}

void CommodityModelPreviewPopup::OnAwake() {
    RaisePanels();
    _confirmButton->SetText(T::_("상품 보기"));
    _cancelButton->SetText(T::_("취소"));
    _cancelButton->Clicked.Add(*this, [this] { Hide(); });
}

void CommodityModelPreviewPopup::Set(const CommodityPreview& data, std::function<void()> selected) {
    // A copy, because the model is built later, in OnShow, when the caller's data may have gone.
    _data = data;
    _confirmButton->Clicked.Set(std::move(selected));
    _titleLabel->SetText(data.Title);
}

void CommodityModelPreviewPopup::OnShow() {
    TooltipBase::OnShow();
    BlurController::BlurOn(BlurKey, BlurController::Mask::UI);
    if (_showTweener)
        _showTweener->Play();
    ShowModel();
}

void CommodityModelPreviewPopup::OnHide() {
    TooltipBase::OnHide();
    BlurController::BlurOff(BlurKey);
}

void CommodityModelPreviewPopup::ShowModel() {
    const bool isBody = _data.ModelType == ModelPreview::PlayerBody;
    // The list is hidden when a body brings no motions of its own, as the default stance alone
    // leaves nothing to choose.
    _motionViewWidget->Object().SetActive(isBody && !_data.IncludedMotions.empty());
    if (isBody) {
        _uiModelViewer->SetPlayerModel(_data, 0.63f);
        FillMotions();
    } else if (_data.ModelType == ModelPreview::Vehicle) {
        _uiModelViewer->SetPlainModel(_data.ModelPath, {35, 180, 0}, -40, 0, {0, 20, 0},
                                      UIModelViewer::DefaultAnimalPlay(false, false));
    }
    // Runs after the motion list has been switched on or off, so the layout sees the final state.
    UpdateLayout();
}

// What he does anyway comes first.
void CommodityModelPreviewPopup::FillMotions() {
    // The motion is captured by value, since the button is clicked long after the loop that named
    // it.
    const auto add = [this](std::string_view title, const std::string& motion) {
        _motionScrollView->Nodes().GetNext()->Get<CommodityPreviewMotionWidget>()->Set(
            title, [this, motion] { _uiModelViewer->PlayPlayerMotions(motion); });
    };
    _motionScrollView->Nodes().BeginLoad();
    add(T::_("기본"), "Barehand_Stand");
    // A key without a known motion, or whose motion has no names, gets no button. Of several names
    // the first is played: one with names A and B adds a single button for A.
    for (const std::string& key : _data.IncludedMotions)
        if (const auto* motion = SocialSystem::Instance().Emotional.GetMotion(key);
            motion && !motion->MotionNames.empty())
            add(motion->Name, motion->MotionNames.front());
    _motionScrollView->Nodes().EndLoad();
    _motionScrollView->ResetPosition();
}

void CommodityModelPreviewPopup::UpdateLayout() {
    _layout.UpdateLayout();
    UIUtility::UpdateAnchors(&Object());
}
}
