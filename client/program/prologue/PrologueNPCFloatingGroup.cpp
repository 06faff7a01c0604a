/*
 * Hangs a name tag and a speech bubble over each talker handed to Add, by cloning one template per
 * talker and keeping the clones in _targets. The other calls look the talker up there, so Add has
 * to come first; for an unknown talker no name is set and no line appears. OnLateFrame drops the
 * entries whose body is gone and then moves or hides the remaining tags. A line from ShowChatMsg
 * goes away by itself, through a timed routine held in _chatBinder.
 */
#include "prologue/PrologueNPCFloatingGroup.h"

#include <algorithm>

#include "engine/documents/Clone.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/objects/World.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "market/cutscenes/CutsceneCameraController.h"
#include "prologue/BubbleTalkable.h"
#include "render/MainCamera.h"
#include "ui/UIManager.h"

using engine::SceneObject;
using engine::Vec3;

REFLECT_COMPONENT(PrologueNPCFloatingGroup, UIBase, FIELDS(_floatingUI, _playerHeightOffset, _localPlayerNameColor),
                  CALLS())

void PrologueNPCFloatingGroup::OnFirstFrame() {
    _floatingUI->SetActive(false);
}

PrologueNPCFloatingGroup::PosInfo* PrologueNPCFloatingGroup::Find(const IBubbleTalkable& talker) {
    // An entry whose body is gone doesn't count, since a new talker could sit at the same address
    // before OnLateFrame clears it. The pointer returned is into the vector and holds only until
    // an entry is added or erased.
    const auto found =
        std::ranges::find_if(_targets, [&](const PosInfo& info) { return info.Body && info.Talker == &talker; });
    return found == _targets.end() ? nullptr : &*found;
}

void PrologueNPCFloatingGroup::Add(IBubbleTalkable& talker, const engine::Component* trigger, bool isClampPos) {
    if (Find(talker))
        return;
    SceneObject& tag = engine::Clone(*_floatingUI, &Object());
    SceneObject& bubble = *tag.FindBelow("ChatBubble");
    bubble.SetActive(false);
    _targets.push_back({.Talker = &talker,
                        .Body = &talker.GetGameObject(),
                        .FloatingUI = &tag,
                        .Nametag = tag.FindBelow("Nametag")->Get<engine::ui::Label>(),
                        .ChatLabel = bubble.GetInChildren<engine::ui::Label>(true),
                        .ChatBubble = bubble.GetInChildren<engine::ui::Sprite>(true),
                        .Trigger = trigger,
                        .IsClampPos = isClampPos});
    // Has to follow the push_back, because SetNametag finds the tag through _targets.
    SetNametag(talker, "");
}

void PrologueNPCFloatingGroup::SetNametag(const IBubbleTalkable& talker, std::string_view name) {
    if (PosInfo* info = Find(talker)) {
        info->Nametag->SetText(name);
        info->Nametag->SetColor(_localPlayerNameColor);
    }
}

void PrologueNPCFloatingGroup::HideChatMsg(const IBubbleTalkable& talker, const engine::Component* trigger) {
    for (PosInfo& info : _targets)
        if (info.FloatingUI && (info.Trigger == trigger || info.Talker == &talker))
            info.ChatBubble->Object().SetActive(false);
    _chatBinder.Stop();
}

void PrologueNPCFloatingGroup::ShowChatMsg(const IBubbleTalkable& talker, std::string_view message,
                                           const engine::Component* trigger) {
    constexpr int MarginX = 20, MarginY = 22;
    // Comes before the check for an empty message, so an empty line simply clears the bubble.
    HideChatMsg(talker, trigger);
    PosInfo* info = Find(talker);
    if (!info || message.empty())
        return;
    info->ChatLabel->SetText(message);
    info->ChatBubble->Object().SetActive(true);
    // A line that ran its full time has faded the bubble to zero.
    info->ChatBubble->SetAlpha(1);
    // Measured only after SetText; a text of 100.6 by 18 gives a bubble of 120 by 40, the fraction
    // being cut.
    const engine::Vec2 size = info->ChatLabel->PrintedSize();
    info->ChatBubble->SetWidth(static_cast<int>(size.x) + MarginX);
    info->ChatBubble->SetHeight(static_cast<int>(size.y) + MarginY);
    _chatBinder.Start(*this, CoShowChatMsg(info->ChatBubble));
}

// Holds the bubble by Ref and tests it after each wait, because OnLateFrame may destroy the tag
// meanwhile. Left alone, the bubble is hidden after about 4.2 seconds.
engine::Routine PrologueNPCFloatingGroup::CoShowChatMsg(engine::Ref<engine::ui::Sprite> bubble) {
    constexpr float Shown = 4, Fading = 0.2f;
    co_await engine::Seconds(Shown);
    if (bubble)
        engine::ui::TweenAlpha::Begin(bubble->Object(), Fading, 0).Method = engine::ui::TweenMethod::EaseIn;
    co_await engine::Seconds(Fading);
    if (bubble)
        bubble->Object().SetActive(false);
}

void PrologueNPCFloatingGroup::OnLateFrame() {
    for (auto* camera : Object().Owner().FindAll<CutsceneCameraController>())
        if (camera->IsActive())
            camera->ForceUpdate();
    // Before the loop below, which dereferences the Body and Talker of every entry.
    std::erase_if(_targets, [](const PosInfo& info) {
        if (!info.Body && info.FloatingUI)
            engine::Destroy(*info.FloatingUI);
        return !info.Body;
    });
    const float right = static_cast<float>(UIManager::ScreenWidth()) / 2;
    const float top = static_cast<float>(UIManager::ScreenHeight()) / 2;
    for (const PosInfo& info : _targets) {
        const SceneObject* anchor = info.Talker->GetTalkBubbleTransform();
        const bool isShown = anchor && info.Body->IsActive() && (info.IsClampPos || info.Talker->IsTalkerVisible());
        info.FloatingUI->SetActive(isShown);
        if (!isShown)
            continue;
        Vec3 place = MainCamera::WorldToUIPos(anchor->Place().Position() + Vec3(0, _playerHeightOffset, 0));
        // The origin is the middle of the screen: at a width of 1280, an x of 700 becomes 640.
        if (info.IsClampPos)
            place = {std::clamp(place.x, -right, right), std::clamp(place.y, -top, top), place.z};
        info.FloatingUI->Place().SetLocalPosition(place);
    }
}
