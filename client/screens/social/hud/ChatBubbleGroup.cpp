/*
 * Listens to SocialSystem and shows chat lines and emoticons over their speakers, using pools of
 * cloned widgets. An event is first matched to a speaker, then to the widget already up for him,
 * or else to an idle or new one. A widget counts as idle when its own active flag is off, so the
 * pools grow just when all in them are in use. The widgets follow their speakers and time their
 * own end.
 */
#include "social/hud/ChatBubbleGroup.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/documents/Clone.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"
#include "render/MainCamera.h"
#include "social/ChatableBase.h"
#include "social/SocialSystem.h"
#include "social/hud/ChatBubble.h"
#include "sound/SoundManager.h"
#include "ui/UISpriteLabel.h"
#include "uikit/AnimationWidget.h"

REFLECT_COMPONENT(ChatBubbleGroup, UIBase, FIELDS(_chatBubble, _emoticon, _bubbleSound, _bubbleDuration), CALLS())
REFLECT_COMPONENT(EmoticonEffect, engine::Component, FIELDS(_sprite, _height), CALLS())

namespace {

// Null for who can't be seen.
std::shared_ptr<ChatableBase> FindSpeaker(const std::string& entityId) {
    // The manager may not exist yet or any more; that counts as nobody in sight.
    PlayerBehavior* player =
        PlayerManager::HasInstance() ? PlayerManager::Instance()->GetPlayerIncludeLocalPlayer(entityId) : nullptr;
    return player && player->GetVisible() ? ChatableBase::Of(*player) : nullptr;
}

// One that rests, or a new one.
template <class T>
T* TakeIdle(std::vector<engine::Ref<T>>& known, const T& pattern) {
    // Taking one does not mark it as used. Its Show has to switch it on before the next call, or
    // the same one is handed out twice.
    for (const auto& each : known)
        if (!each->Object().OwnActive())
            return each;
    engine::SceneObject& made = engine::Clone(pattern.Object(), pattern.Object().Parent());
    known.emplace_back(made.Get<T>());
    return known.back();
}
}

void ChatBubbleGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    auto& system = SocialSystem::Instance();
    system.ChatAdded.Add(*this, &ChatBubbleGroup::OnChatAdded);
    system.ChatHided.Add(*this, [this](const ChatableBase& chatter) {
        // Without `make`, hiding somebody who has no bubble creates none.
        if (ChatBubble* bubble = Get(chatter.EntityId(), false))
            bubble->Hide();
    });
    system.EmoticonShown.Add(*this, &ChatBubbleGroup::ShowEmoticon);
}

ChatBubble* ChatBubbleGroup::Get(const std::string& entityId, bool make) {
    // The active flag matters: a resting bubble still holds its last Chatter. One that is still
    // fading is found here and taken over by the new line.
    for (const auto& bubble : _chatBubbles)
        if (bubble->Object().OwnActive() && bubble->Chatter && bubble->Chatter->EntityId() == entityId)
            return bubble;
    return make ? TakeIdle(_chatBubbles, *_chatBubble) : nullptr;
}

void ChatBubbleGroup::OnChatAdded(const ChatData::ChatStruct& chat) {
    // A chatter that comes with the line is used as it is; the search by id, which needs a visible
    // player, is for the rest.
    const auto speaker = chat.Chatter ? chat.Chatter : FindSpeaker(chat.EntityId);
    if (!speaker || !UISpriteLabel::HasCharacter(chat.FindText()))
        return;
    ChatBubble& bubble = *Get(speaker->EntityId(), true);
    bubble.Set(speaker, chat);
    // Ranks count up, so the newest line lies in front, also when an older bubble is used again.
    bubble.SetRank(++_lastRank);
    bubble.Show(chat.Duration > 0 ? chat.Duration : _bubbleDuration);
    SoundManager::PlayEvent(_bubbleSound);
}

void ChatBubbleGroup::ShowEmoticon(const std::string& entityId, const Logic::Social::Emoticon& emoticon) {
    constexpr float ShownFor = 3;
    const auto speaker = FindSpeaker(entityId);
    if (!speaker || SocialSystem::Instance().IsBlocked(entityId))
        return;
    // A player has one emoticon at a time: another one replaces the picture and starts the three
    // seconds again.
    const auto shown = std::ranges::find_if(_emoticons, [&entityId](const auto& effect) {
        return effect->Object().OwnActive() && effect->Target && effect->Target->EntityId() == entityId;
    });
    EmoticonEffect* effect = shown == _emoticons.end() ? TakeIdle(_emoticons, *_emoticon) : shown->Get();
    // The target comes first, as Show places the effect at once.
    effect->Target = speaker;
    effect->Show(emoticon.UIIcon, ShownFor);
    SoundManager::PlayEvent("emoticon", SoundPosition::Fix(speaker->ChatterPosition()),
                            SoundSwitch::Set("emoticon", emoticon.Key));
}

void EmoticonEffect::Show(const std::string& sprite, float duration) {
    _sprite->SetSpriteName(sprite);
    // Set before OnLateFrame is called below, which compares it with the clock. That call puts the
    // effect over its target without waiting for the next frame.
    _hideAt = engine::Time::Now + duration;
    Object().SetActive(true);
    OnLateFrame();
    if (auto* fade = Object().Get<AnimationWidget>())
        fade->SetAlpha(1);
}

void EmoticonEffect::OnLateFrame() {
    if (!Target)
        return;
    Object().Place().SetLocalPosition(MainCamera::WorldToUIPos(Target->ChatterPosition()) +
                                      engine::Vec3(0, _height, 0));
    // It goes on following the target after its time. Shown at 10 for 3 seconds, it starts to fade
    // in the first frame at 13 or later; the zero then keeps that from happening twice.
    if (_hideAt <= 0 || engine::Time::Now < _hideAt)
        return;
    _hideAt = 0;
    if (auto* fade = Object().Get<AnimationWidget>())
        fade->SetAlpha(0);
}
