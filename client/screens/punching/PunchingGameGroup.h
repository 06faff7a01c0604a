#pragma once

#include "player/EntityRef.h"
#include "sound/SoundTypes.h"
#include "ui/UIBase.h"

class Artifact;
class SelectableButton;

// Asks for a coin before the player hits the punching machine.
class PunchingGameGroup : public UIBase {
public:
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(PunchingGameGroup)

private:
    void ChallengeButtonClicked();

    engine::Ref<SelectableButton> _challengeButton;
    engine::Ref<SelectableButton> _cancelButton;
    AudioClipType _insertCoinAudio;
    AudioClipType _startGameAudio;
    EntityRef<Artifact> _machine;
};
