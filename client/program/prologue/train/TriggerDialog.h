#pragma once

#include <string>
#include <vector>

#include "core/CoroutineBinder.h"
#include "prologue/train/SceneTriggers.h"

class IBubbleTalkable;

// People talk when the player comes near: line by line, with gestures, turned to whom they speak.
class TriggerDialog : public TriggerOnce {
public:
    struct DialogElem {
        int talkerIndex = 0;
        std::string text;  // "#key" for a text of the catalogue
        float duration = 1;
        std::string motion;
        bool _faceToPlayer = false;
        bool _localPlayerFaceToTalker = false;
        REFLECTED
    };

    void BeginEvent();  // from the first line

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(TriggerDialog)

protected:
    bool TriggerEntered(engine::Collider&) override;

private:
    engine::Routine Talk();
    void Gesture(engine::SceneObject& talker, const DialogElem& line) const;

    std::vector<engine::Ref<engine::SceneObject>> _talkers;
    std::vector<DialogElem> _dialogs;
    SceneMessage _onFinish;
    bool _isClampPos = false;
    bool _forceTriggerAtStart = false;
    CoroutineBinder _talk;
};
