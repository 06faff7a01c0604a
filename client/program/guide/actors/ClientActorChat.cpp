/*
 * Plays the lines of a scene character while the player is close, the body is to be rendered and
 * no guide dialogue is open. Watch checks this once a second and starts or ends the talk when the
 * answer changes. In a group only the leader watches, and he passes each start and end on to all
 * members, himself included. Each member then runs his own Talk, with his own lines and delay.
 */
#include "guide/actors/ClientActorChat.h"

#include <algorithm>

#include <glm/geometric.hpp>

#include "engine/math/Random.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/objects/World.h"
#include "engine/routines/Routine.h"
#include "guide/scenes/DialogueGroup.h"
#include "player/CharacterBehavior.h"
#include "player/PlayerBehavior.h"
#include "social/ChatableBase.h"
#include "social/SocialSystem.h"
#include "text/LocalizeSystem.h"
#include "ui/UIManager.h"

REFLECT(ClientActorChat::DialogElem, text, duration, emotion)
REFLECT_COMPONENT(ClientActorChat, ActorPart,
                  FIELDS(_dialogs, _beginDelay, _randomSequence, _chatActivateDistance, _groupTag), CALLS())

void ClientActorChat::OnFirstFrame() {
    _owner = Object().Get<CharacterBehavior>();
    if (!_owner)
        return;
    _ownerChatter = ChatableBase::Of(*_owner);
    // The group has to be known before the next check, which asks who leads it.
    if (IsGroupChatter())
        FindGroup();
    if (!_dialogs.empty() && (!IsGroupChatter() || AmIGroupLeader()))  // a leader speaks for his group
        StartRoutine(Watch());
}

void ClientActorChat::OnDisable() {
    EndDialog();
}

// The first of them leads.
void ClientActorChat::FindGroup() {
    // Each member claims the lead unless another already holds it. Of A, B and C, A runs first and
    // finds no leader, so it leads; B and C then find A. The list includes the member itself, so
    // the leader's loops reach him too.
    _groupLeader = this;
    _groupMembers.clear();
    for (ClientActorChat* other : Object().Owner().FindAll<ClientActorChat>())
        if (other->_groupTag == _groupTag) {
            _groupMembers.emplace_back(other);
            if (other != this && other->AmIGroupLeader())
                _groupLeader = other;
        }
}

bool ClientActorChat::IsPlayerInChatArea() const {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    return player && glm::distance(player->CurrentPosition(), Place().Position()) < _chatActivateDistance;
}

bool ClientActorChat::IsChatAvailable() const {
    // One member with the player in his area is enough to make the whole group talk. Members that
    // are gone are skipped.
    return IsGroupChatter()
               ? std::ranges::any_of(_groupMembers, [](const auto& one) { return one && one->IsPlayerInChatArea(); })
               : IsPlayerInChatArea();
}

bool ClientActorChat::IsBodyVisible() const {
    return _owner && _owner->WillBeRendered();
}

engine::Routine ClientActorChat::Watch() {
    // The wait stands in the loop header, so the continue below also passes through it.
    for (bool wasAvailable = false;; co_await engine::Seconds(1)) {
        const auto* guide = UIManager::FindScript<DialogueGroup>();
        const bool isAvailable = IsBodyVisible() && !(guide && guide->IsOpened()) && IsChatAvailable();
        // The new state is stored and the old one compared: only a change goes on, so a running
        // talk is not started again each second.
        if (std::exchange(wasAvailable, isAvailable) == isAvailable)
            continue;
        if (isAvailable)
            BeginAllDialogs();
        else
            EndAllDialogs();
    }
}

void ClientActorChat::BeginAllDialogs() {
    // Somebody without a group never gets a leader, so he takes this way too. He keeps his cursor,
    // while a group starts again from the first line to stay together.
    if (!AmIGroupLeader())
        return BeginDialog(false);
    for (const auto& member : _groupMembers)
        if (member)
            member->BeginDialog(true);
}

void ClientActorChat::EndAllDialogs() {
    if (!AmIGroupLeader())
        return EndDialog();
    for (const auto& member : _groupMembers)
        if (member)
            member->EndDialog();
}

void ClientActorChat::BeginDialog(bool resetCursor) {
    // Stops a talk that may still run, so that there are never two at once for one speaker.
    EndDialog();
    if (resetCursor)
        _cursor = 0;
    _isTalking = true;
    _talk.Start(*this, Talk());
}

void ClientActorChat::EndDialog() {
    // Does nothing when nobody is talking, so it can be called at any time, as OnDisable does.
    if (!std::exchange(_isTalking, false))
        return;
    if (_ownerChatter)
        SocialSystem::Instance().HideChat(*_ownerChatter);
    _talk.Stop();
}

engine::Routine ClientActorChat::Talk() {
    // The delay applies to each start of the talk, not just to the first.
    co_await engine::Seconds(_beginDelay);
    while (!_dialogs.empty()) {
        // A copy, as it is still needed after the wait. The cursor moves on only after that wait,
        // so a line that was cut short is said again if the cursor is kept.
        const DialogElem line = _dialogs[_cursor % _dialogs.size()];
        if (!line.text.empty())
            Say(line);
        co_await engine::Seconds(line.duration);
        const int count = static_cast<int>(_dialogs.size());
        // In sequence the step is 1: three lines go 0, 1, 2 and 0 again. At random it is at least
        // 1 and wraps round the end in the same way; a single line has a step of 0 and repeats.
        const int step = !_randomSequence ? 1 : count > 1 ? engine::Random::Range(1, count) : 0;
        _cursor = (_cursor + static_cast<std::size_t>(step)) % _dialogs.size();
    }
}

void ClientActorChat::Say(const DialogElem& line) const {
    if (!_owner || !_ownerChatter)
        return;
    ChatData::ChatStruct chat;
    chat.EntityId = _owner->EntityId;
    chat.Chatter = _ownerChatter;
    // The same time that Talk waits before the next line.
    chat.Duration = line.duration;
    chat.Type = ChatData::ChannelType::System;
    chat.IsVolatile = true;
    chat.Name = _ownerChatter->ChatterName();
    chat.Emotion = static_cast<ChatData::PortraitEmotion>(line.emotion);
    chat.Body = Messages::RadioNotice{.Text = {std::string(LocalizeSystem::Get(line.text))}};
    SocialSystem::Instance().AddChat(std::move(chat));
}
