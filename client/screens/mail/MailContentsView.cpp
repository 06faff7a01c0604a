/*
 * Shows one mail: its texts, the gifts laid out in rows, and a button that takes the gifts or
 * throws the mail away. Set fills everything and then calls LayOut, which runs again whenever the
 * screen changes size while the view is enabled. Answers that come later, from the mail or from
 * MailSystem, check that the view still exists before they touch it.
 */
#include "mail/MailContentsView.h"

#include "clans/ClanGroup.h"
#include "clans/ClanSystem.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "mail/GiftWidget.h"
#include "mail/Mail.h"
#include "mail/MailSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;

namespace UI {

REFLECT_COMPONENT(MailContentsView, engine::Component,
                  FIELDS(_scrollView, _titleLabel, _timeLabel, _textLabel, _attachedListWidget, _attachedNodeBase,
                         (_actionButton, Required), _acceptedPlayerLabel),
                  CALLS())

void MailContentsView::OnCreate() {
    _actionButton->Clicked.Add(*this, &MailContentsView::OnClickActionButton);
    _attachedNodes.SetBase(_attachedNodeBase);
    _attachedNodes.SetUseBase(true);
    _attachedNodes.Init();
}

void MailContentsView::Set(const MailPtr& mail) {
    // Stored before the null check, so that Mail() tells of none and a late answer for the former
    // mail no longer matches. The labels keep their old contents then.
    _mail = mail;
    if (!mail)
        return;
    UIUtility::UpdateAnchors(&Object());
    std::string title;
    std::string text;
    mail->GetText(title, text);
    _titleLabel->SetText(title);
    mail->GetExpiresText().ShowIn(*_timeLabel);
    // Cleared first, since the answer may come later and the former mail's text would stand here
    // until then.
    _acceptedPlayerLabel->SetText("");
    mail->GetAcceptedText([self = engine::Ref<MailContentsView>(this), mail](const std::string& text) {
        // Another mail may be shown by now.
        if (self && self->_mail == mail)
            self->_acceptedPlayerLabel->SetText(text);
    });
    _textLabel->Object().SetActive(!text.empty());
    _textLabel->SetText(text);
    // Before LayOut, which counts the filled gifts to find the rows.
    FillGifts();
    LayOut();
    _actionButton->SetStyle(mail->Accepted ? PresetButton::Style::Border : PresetButton::Style::Solid);
    _actionButton->SetText(mail->Accepted ? T::_("버리기") : T::_("받기"));
    MailSystem::Instance().MarkMailsAsRead(*mail);
}

// As wide as the page is now.
void MailContentsView::LayOut() {
    if (!_mail)
        return;
    // Brings the anchors up to date before the breadth of the view is measured below.
    UIUtility::UpdateAnchors(&Object());
    _textLabel->SetWidth(static_cast<int>(_scrollView->ViewBreadth()));
    // The width has to be set first, because the text wraps by it. The cast cuts off the fraction
    // and the 1 makes up for it: 83.6 becomes 84.
    _textLabel->SetHeight(static_cast<int>(_textLabel->PrintedSize().y) + 1);
    PlaceGifts();
    _scrollView->ResetPosition();
}

void MailContentsView::OnEnable() {
    UIManager::ScreenResized.Add(*this, &MailContentsView::LayOut);
}

void MailContentsView::OnDisable() {
    // A view that is opened again has a working button, even if the earlier answer is still on its
    // way.
    _isWaiting = false;
    UIManager::ScreenResized.Remove(*this);
}

// Needs a mail. Whether the gifts were accepted is known for the whole mail, so they all fade
// together.
void MailContentsView::FillGifts() {
    const std::vector<Gift>& gifts = _mail->Gifts;
    _attachedListWidget->Object().SetActive(!gifts.empty());
    _attachedNodes.BeginLoad();
    for (const Gift& gift : gifts) {
        GiftWidget* node = _attachedNodes.GetNext();
        node->Object().SetActive(true);
        node->Set(gift);
        node->SetAccepted(_mail->Accepted);
    }
    _attachedNodes.EndLoad();
}

void MailContentsView::PlaceGifts() {
    constexpr float Gap = 12;
    std::vector<engine::ui::Widget*> nodes;
    for (const GiftWidget* node : _attachedNodes)
        nodes.push_back(node->Object().Get<engine::ui::Widget>());
    if (nodes.empty())
        return;
    const auto width = static_cast<int>(_scrollView->ViewBreadth());
    _attachedListWidget->SetWidth(width);
    const float nodeSize = static_cast<float>(nodes.front()->Width());
    // The last gift in a row needs no gap after it, so one Gap is added to the width. Width 500
    // and gifts of 100 give 512 / 112, so 4 in a row; 7 gifts then need (7 + 3) / 4 = 2 rows and a
    // height of 224. At least 1 keeps the divisions below from dividing by zero.
    const int perRow = std::max(1, static_cast<int>((static_cast<float>(width) + Gap) / (nodeSize + Gap)));
    const int rows = (static_cast<int>(nodes.size()) + perRow - 1) / perRow;
    _attachedListWidget->SetHeight(static_cast<int>(static_cast<float>(rows) * (nodeSize + Gap)));
    // Read only after width and height are set, since the places are reckoned from its left and
    // top edges.
    const engine::Rect area = _attachedListWidget->LocalRect();
    // Places are those of the centres. With the numbers above, gift 5 is in column 1 of row 1, at
    // 50 + 112 = 162 from the left and from the top.
    for (int i = 0; i < std::ssize(nodes); ++i)
        nodes[static_cast<std::size_t>(i)]->Place().SetLocalPosition(
            {area.X + nodeSize / 2 + static_cast<float>(i % perRow) * (nodeSize + Gap),
             area.Top() - nodeSize / 2 - static_cast<float>(i / perRow) * (nodeSize + Gap), 0});
}

void MailContentsView::OnClickActionButton() {
    // Marks the view as waiting and learns in one step whether it already was, so a second press
    // sends nothing. Without a mail the mark is not set.
    if (!_mail || std::exchange(_isWaiting, true))
        return;
    // Settled before the request, as Accepted may have changed when the answer comes.
    const bool changesTribe = _mail->IsAboutTribe() && !_mail->Accepted;
    MailSystem::Instance().AcceptOrDelete(_mail, [self = engine::Ref<MailContentsView>(this),
                                                  changesTribe](bool isDone) {
        if (self)
            self->_isWaiting = false;
        // Does not need the view, so it happens even when that is gone.
        if (auto* tribe = UIManager::FindScript<ClanGroup>(); tribe && changesTribe && isDone && ClanSystem::HasClan())
            tribe->Open(ClanGroup::ClanMenus::Members);  // where the newcomer stands now
    });
}
}
