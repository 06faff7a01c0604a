/*
 * Fills one tab of the chat window, either from plain texts or from a conversation. The second
 * form runs the first, which drops the old subscription and resets faces and badge, and then adds
 * what the conversation knows. Tabs are used again for other chats, so _conversation decides whose
 * count is shown and whether a late answer still belongs here.
 */
#include "social/ChattingTabWidget.h"

#include <algorithm>
#include <iterator>

#include "core/Session.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "player/PlayerInfo.h"
#include "social/Conversation.h"
#include "social/PlayerInfoManager.h"
#include "social/PlayerPortrait.h"
#include "text/T.h"

using L10N::T;

namespace UI {

REFLECT_COMPONENT(ChattingTabWidget, SelectableWidget,
                  FIELDS(_portraits, _nameLabel, _subLabel, _pushStateSprite, _hideStateSprite, _badge, _badgeLabel),
                  CALLS())

void ChattingTabWidget::Set(std::string_view tabName, std::string_view subText, bool pushOff, bool hided) {
    // Must happen before the pointer is replaced, or the former chat would go on calling this tab.
    if (_conversation)
        _conversation->Notification.Changed.Remove(*this);
    _conversation = nullptr;
    _nameLabel->SetText(tabName);
    _subLabel->SetText(subText);
    _pushStateSprite->SetActive(pushOff);
    _hideStateSprite->SetActive(hided);
    ShowPortraits({});
    ShowNewCount();
}

void ChattingTabWidget::Set(const std::shared_ptr<ChatData::Conversation>& conversation, bool hided) {
    const int members = conversation->EntityCount();
    const bool isGroup = conversation->IsGroup();
    // A custom name wins, then the words for a group or an empty chat. Otherwise the name stays
    // blank until ShowPartner fills it.
    Set(!conversation->CustomName.empty() ? std::string_view(conversation->CustomName)
        : isGroup                         ? T::_("그룹 채팅")
        : conversation->IsEmpty()         ? T::_("빈 그룹")
                                          : std::string_view(),
        isGroup ? engine::Concat("[icon=icon_person:0.8] ", members) : std::string(), !conversation->PushEnabled,
        hided);
    // Only now, since the call above has set it to null.
    _conversation = conversation;
    ShowPortraits(conversation->GetEntityIds());
    conversation->Notification.Changed.Add(*this, &ChattingTabWidget::ShowNewCount);
    if (conversation->IsIndividual())
        PlayerInfoManager::AwaitPlayerInfo(conversation->RepresentId(),
                                           [self = engine::Ref(this), conversation](const Player::PlayerInfo& info) {
                                               // The answer may come when the tab is gone or shows
                                               // another chat; then it is dropped.
                                               if (self && self->_conversation == conversation)
                                                   self->ShowPartner(info);
                                           });
    ShowNewCount();
}

void ChattingTabWidget::ShowPartner(const Player::PlayerInfo& info) {
    if (_conversation->CustomName.empty())
        _nameLabel->SetText(info.Valid ? std::string_view(info.Name) : T::_("알수없음"));
    _subLabel->SetText(info.Valid ? info.GetFreq(16) : "????");
}

// One face has all the room; more of them share it.
void ChattingTabWidget::ShowPortraits(const std::vector<std::string>& entityIds) {
    constexpr int Left = 20, BesideFaces = 72;
    constexpr int Room = 52, Step = 27;
    std::vector<std::string> others;
    // The player's own id is left out, so a chat between two shows one face.
    std::ranges::copy_if(entityIds, std::back_inserter(others),
                         [](const std::string& id) { return id != Session::PlayerId; });
    const int count = static_cast<int>(std::min(others.size(), _portraits.size()));
    for (int i = 0; i < static_cast<int>(_portraits.size()); ++i) {
        const auto index = static_cast<std::size_t>(i);
        PlayerPortrait::Set(*_portraits[index], i < count ? others[index] : std::string());
        // Faces stand two in a row, centred on the origin. With three, the first two get x -13.5
        // and 13.5 at y 13.5; the third is alone in its row, so inRow is 1 and it lands at x 0, y
        // -13.5. A single face gets 0, 0.
        const int inRow = std::min(2, count - i / 2 * 2), rows = (count + 1) / 2;
        const engine::Vec2 place = engine::Vec2(i % 2 * 2 - (inRow - 1), rows - 1 - i / 2 * 2) * (Step / 2.f);
        _portraits[index]->Object().Place().SetLocalPosition({place.x, place.y, 0});
        _portraits[index]->SetDimensions(count > 1 ? Step - 2 : Room, count > 1 ? Step - 2 : Room);
    }
    // Without faces the name moves left into their room.
    _nameLabel->Anchor.Left.Absolute = count == 0 ? Left : BesideFaces;
    _nameLabel->UpdateAnchors();
}

void ChattingTabWidget::ShowNewCount() {
    const int count = _conversation ? _conversation->Notification.Count() : 0;
    _badge->SetActive(count > 0);
    _badgeLabel->SetText(engine::Concat(count));
}
}
