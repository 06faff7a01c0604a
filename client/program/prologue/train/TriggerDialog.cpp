/*
 * Runs a scripted conversation between characters of a scene. The first frame registers the
 * talkers with the floating name group; entering the trigger, or the start flag, then starts a
 * routine that walks through the lines. For each line it gestures, shows the text, waits and hides
 * it, and after the last it sends the finish message.
 */
#include "prologue/train/TriggerDialog.h"

#include "core/Maths.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/ui/Tweens.h"
#include "player/PlayerBehavior.h"
#include "prologue/BubbleTalkable.h"
#include "prologue/ConditionalText.h"
#include "prologue/PrologueNPCFloatingGroup.h"
#include "render/animation/AnimatingProp.h"
#include "render/bones/BoneLookAtTarget.h"
#include "ui/UIManager.h"

using engine::SceneObject;

REFLECT(TriggerDialog::DialogElem, talkerIndex, text, duration, motion, _faceToPlayer, _localPlayerFaceToTalker)
REFLECT_COMPONENT(TriggerDialog, TriggerOnce, FIELDS(_talkers, _dialogs, _onFinish, _isClampPos, _forceTriggerAtStart),
                  CALLS(BeginEvent))

void TriggerDialog::OnFirstFrame() {
    auto* names = UIManager::FindScript<PrologueNPCFloatingGroup>();
    for (const auto& talker : _talkers)
        if (auto* speaker = talker && names ? talker->Get<IBubbleTalkable>() : nullptr)
            names->Add(*speaker, this, _isClampPos);
    if (_forceTriggerAtStart)
        BeginEvent();
}

bool TriggerDialog::TriggerEntered(engine::Collider&) {
    BeginEvent();
    return true;
}

void TriggerDialog::BeginEvent() {
    _talk.Start(*this, Talk());
}

void TriggerDialog::Gesture(SceneObject& talker, const DialogElem& line) const {
    constexpr float FadeTime = 0.5f;
    PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    // Without a local player both turnings are skipped, but the motion below still plays.
    if (player && line._faceToPlayer) {
        if (auto* head = talker.Get<BoneLookAtTarget>())
            head->SetLookTarget(&player->Object(), true);
        const float yaw = Utils::Maths::CalcYawWithTarget(player->CurrentPosition(), talker.Place().Position());
        engine::ui::TweenRotation::Begin(talker, FadeTime, {0, yaw, 0}).Method = engine::ui::TweenMethod::EaseOut;
    }
    if (player && line._localPlayerFaceToTalker)
        if (auto* head = player->Object().Get<BoneLookAtTarget>())
            head->SetLookTarget(&talker, true);
    auto* motions = talker.Get<IMotionPlayable>();
    // An empty motion or "_None_" leaves the talker in his present one. A motion loops only if its
    // own wrap mode says so.
    if (motions && !line.motion.empty() && line.motion != "_None_")
        motions->CrossFade(line.motion, FadeTime, motions->GetWrapMode(line.motion) == engine::WrapMode::Loop, 0, 1);
}

engine::Routine TriggerDialog::Talk() {
    auto* names = UIManager::FindScript<PrologueNPCFloatingGroup>();
    // The routine walks over a copy of the lines, which lives as long as the loop, so a change to
    // _dialogs during a wait can't upset it.
    for (const DialogElem& line : std::vector(_dialogs)) {
        // A negative index turns into a huge unsigned number, so the one range check catches it
        // too: -1 finds no talker.
        const auto index = static_cast<std::size_t>(line.talkerIndex);
        SceneObject* talker = index < _talkers.size() ? _talkers[index].Get() : nullptr;
        const auto* speaker = talker ? talker->Get<IBubbleTalkable>() : nullptr;
        // A skipped line costs no waiting time, and the finish message is sent even if no line
        // could be shown.
        if (!speaker || !names)
            continue;
        Gesture(*talker, line);
        names->ShowChatMsg(*speaker, ConditionalText::Format(line.text), this);
        co_await engine::Seconds(line.duration);
        // The talker may have gone during the wait, and his speaker with him.
        if (_talkers[index])
            names->HideChatMsg(*speaker, this);
    }
    _onFinish.Send();
}
