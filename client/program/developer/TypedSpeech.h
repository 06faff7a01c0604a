#pragma once

#include "engine/app/SpeechRecognizer.h"
#include "engine/objects/Ref.h"

namespace engine::ui {
class TextInput;
}

// "Hears" what is typed, for trying what players do with their voice. Return, or a touch, ends the speech.
class TypedSpeech : public engine::SpeechRecognizer {
public:
    void StartSpeech(Listener& listener) override;
    void StopSpeech() override;
    void CancelSpeech() override;
    void ResetRecognizer() override { CancelSpeech(); }

private:
    void Hear();
    void Finish();

    Listener* _listener = nullptr;  // while it listens
    bool _hasBegun = false;
    engine::Ref<engine::ui::TextInput> _typed;
};
