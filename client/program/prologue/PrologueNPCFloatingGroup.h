#pragma once

#include <string>
#include <vector>

#include "core/CoroutineBinder.h"
#include "ui/UIBase.h"

namespace engine::ui {
class Label;
class Sprite;
class Widget;
}
class IBubbleTalkable;

// Names and speech of those in the prologue whom no server knows.
class PrologueNPCFloatingGroup : public UIBase {
public:
    // Lines of one dialogue replace each other, whoever speaks: they share the trigger. A clamped tag stays on the
    // screen.
    void Add(IBubbleTalkable& talker, const engine::Component* trigger, bool isClampPos);
    void SetNametag(const IBubbleTalkable& talker, std::string_view name);
    void ShowChatMsg(const IBubbleTalkable& talker, std::string_view message, const engine::Component* trigger);
    void HideChatMsg(const IBubbleTalkable& talker, const engine::Component* trigger);

    void OnFirstFrame() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(PrologueNPCFloatingGroup)

private:
    struct PosInfo {
        IBubbleTalkable* Talker;
        engine::Ref<engine::SceneObject> Body;  // the talker's; he is gone with it
        engine::Ref<engine::SceneObject> FloatingUI;
        engine::Ref<engine::ui::Label> Nametag, ChatLabel;
        engine::Ref<engine::ui::Sprite> ChatBubble;
        const engine::Component* Trigger;
        bool IsClampPos;
    };
    PosInfo* Find(const IBubbleTalkable& talker);
    engine::Routine CoShowChatMsg(engine::Ref<engine::ui::Sprite> bubble);

    engine::Ref<engine::SceneObject> _floatingUI;
    float _playerHeightOffset = 30;
    engine::Color _localPlayerNameColor;
    std::vector<PosInfo> _targets;
    CoroutineBinder _chatBinder;
};
