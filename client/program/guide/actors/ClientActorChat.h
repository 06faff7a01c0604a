#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/CoroutineBinder.h"
#include "social/ActorPart.h"
#include "social/ChatData.h"

class CharacterBehavior;
class ChatableBase;

// Lets somebody of a scene say his lines in speech bubbles while the player is near, alone or with all who have the
// same tag: they begin and end together.
class ClientActorChat : public ActorPart {
public:
    struct DialogElem {
        std::string text;  // the key of a text; none for a silent pause
        float duration = 1;
        int emotion = static_cast<int>(ChatData::PortraitEmotion::None);
        REFLECTED
    };

    bool IsGroupChatter() const { return !_groupTag.empty(); }
    bool AmIGroupLeader() const { return _groupLeader.Get() == this; }
    bool IsPlayerInChatArea() const;
    bool IsChatAvailable() const;

    void BeginAllDialogs();
    void EndAllDialogs();
    void BeginDialog(bool resetCursor);
    void EndDialog();

    void OnFirstFrame() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(ClientActorChat)

private:
    void FindGroup();
    bool IsBodyVisible() const;
    engine::Routine Watch();
    engine::Routine Talk();
    void Say(const DialogElem& line) const;

    std::vector<DialogElem> _dialogs;
    float _beginDelay = 0;
    bool _randomSequence = false;
    float _chatActivateDistance = 600;
    std::string _groupTag;

    std::size_t _cursor = 0;  // the line that comes next
    std::vector<engine::Ref<ClientActorChat>> _groupMembers;
    engine::Ref<ClientActorChat> _groupLeader;
    engine::Ref<CharacterBehavior> _owner;
    std::shared_ptr<ChatableBase> _ownerChatter;
    bool _isTalking = false;
    CoroutineBinder _talk;
};
