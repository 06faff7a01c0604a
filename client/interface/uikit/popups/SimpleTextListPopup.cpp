/*
 * Fills a scroll view with one node for each text and blurs the UI while the popup shows. Set
 * stores the title and the texts, FillData makes the nodes and sizes them to their text, and
 * UpdateLayout scrolls back to the start.
 */
#include "uikit/popups/SimpleTextListPopup.h"

#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "ui/UIUtility.h"
#include "uikit/BlurController.h"
#include "uikit/scroll/KScrollView.h"

REFLECT_COMPONENT(SimpleTextListPopup, TooltipBase, FIELDS(_titleLabel, _kScrollView), CALLS())

namespace {
// BlurOn and BlurOff must get the same name, or the blur would not be released.
constexpr std::string_view OwnBlur = "TextListPopup";
}

void SimpleTextListPopup::OnAwake() {
    RaisePanels();
    engine::SceneObject* parent = Object().Parent();
    engine::ui::Anchors& anchors = Widget().Anchor;
    // Shares of the parent without offsets: 70% of its width and 80% of its height, in the middle.
    anchors.Left.Set(parent, 0.15f, 0);
    anchors.Bottom.Set(parent, 0.1f, 0);
    anchors.Right.Set(parent, 0.85f, 0);
    anchors.Top.Set(parent, 0.9f, 0);
    Widget().UpdateAnchors();
}

void SimpleTextListPopup::OnEnable() {
    TooltipBase::OnEnable();
    Place().SetLocalPosition(engine::Vec3(0));
}

void SimpleTextListPopup::Set(std::string title, std::vector<std::string> list) {
    _title = std::move(title);
    _textList = std::move(list);
}

void SimpleTextListPopup::FillData() {
    UIUtility::SetLabelText(_titleLabel, _title);
    if (!_kScrollView)
        return;
    // Anchors settle from the outside in, the popup before its nodes, so that each text is
    // measured at its final width.
    UIUtility::UpdateAnchors(&Object());
    auto& nodes = _kScrollView->Nodes();
    nodes.BeginLoad();
    for (const std::string& text : _textList) {
        engine::SceneObject* node = nodes.GetNext();
        const engine::SceneObject* line = node ? node->FindBelow("Label") : nullptr;
        auto* label = line ? line->Get<engine::ui::Label>() : nullptr;
        if (!label)
            continue;
        UIUtility::UpdateAnchors(node);
        label->SetText(text);
        // The label's top offset counts for both ends: a text 40.2 high with an offset of 10 gives
        // 61.
        node->Get<engine::ui::Widget>()->SetHeight(static_cast<int>(std::ceil(label->PrintedSize().y)) +
                                                   2 * std::abs(label->Anchor.Top.Absolute));
    }
    nodes.EndLoad();
}

void SimpleTextListPopup::UpdateLayout() {
    if (_kScrollView)
        _kScrollView->ResetPosition();
    UIUtility::UpdateAnchors(&Object());
}

void SimpleTextListPopup::OnShow() {
    TooltipBase::OnShow();
    BlurController::BlurOn(OwnBlur, BlurController::Mask::UI);
}

void SimpleTextListPopup::OnHide() {
    TooltipBase::OnHide();
    BlurController::BlurOff(OwnBlur);
}
