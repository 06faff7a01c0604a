/*
 * Shows one chat tab, either with fixed texts or bound to a conversation. The version for a
 * conversation first runs the one for texts, which undoes the earlier binding, and then adds
 * portrait, title and badge. While bound, the badge follows the conversation's Notification
 * through ShowNewCount.
 */
#include "social/screens/ChattingTabWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "social/Conversation.h"
#include "social/PlayerPortrait.h"
#include "text/T.h"

using L10N::T;

namespace UI {

REFLECT_COMPONENT(ChattingTabWidget, SelectableWidget,
                  FIELDS(_portrait, _nameLabel, _subLabel, _pushStateSprite, _hideStateSprite, _badge, _badgeLabel),
                  CALLS())

void ChattingTabWidget::Set(std::string_view tabName, std::string_view subText, bool pushOff, bool hided) {
    // The same widget may be set again, and without this the earlier conversation would go on
    // calling ShowNewCount.
    if (_conversation)
        _conversation->Notification.Changed.Remove(*this);
    _conversation = nullptr;
    _nameLabel->SetText(tabName);
    _subLabel->SetText(subText);
    _pushStateSprite->SetActive(pushOff);
    _hideStateSprite->SetActive(hided);
    ShowPortrait({});
    ShowNewCount();
}

void ChattingTabWidget::Set(const std::shared_ptr<ChatData::Conversation>& conversation, bool hided) {
    const int members = conversation->EntityCount();
    // The number of members appears from three on: 5 gives the icon and "5", while 2 gives an
    // empty text.
    Set("", members > 2 ? engine::Concat("[icon=icon_person:0.8] ", members) : std::string(),
        !conversation->PushEnabled, hided);
    _conversation = conversation;
    ShowPortrait(conversation->RepresentId());
    conversation->Notification.Changed.Add(*this, &ChattingTabWidget::ShowNewCount);
    // The title may arrive late, when the tab is gone or shows another conversation, so both are
    // checked first.
    conversation->GetTitle([self = engine::Ref<ChattingTabWidget>(this), conversation](const std::string& title) {
        if (self && self->_conversation == conversation)
            self->_nameLabel->SetText(title);
    });
    ShowNewCount();
}

void ChattingTabWidget::ShowPortrait(const std::string& entityId) {
    constexpr int Left = 20, BesideFace = 72;
    PlayerPortrait::Set(*_portrait, entityId);
    // Without a portrait the name starts at 20, with one at 72 to make room for it.
    _nameLabel->Anchor.Left.Absolute = entityId.empty() ? Left : BesideFace;
    _nameLabel->UpdateAnchors();
}

void ChattingTabWidget::ShowNewCount() {
    const int count = _conversation ? _conversation->Notification.Count() : 0;
    _badge->SetActive(count > 0);
    _badgeLabel->SetText(engine::Concat(count));
}
}
