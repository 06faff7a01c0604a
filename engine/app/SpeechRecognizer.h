#pragma once

#include <memory>
#include <string>

namespace engine {

// What a device offers to turn speech into text. Phones have one; on a desktop there is none.
class SpeechRecognizer {
public:
    // Told from any thread.
    class Listener {
    public:
        virtual ~Listener() = default;
        virtual void OnError(int code) = 0;  // see ClientError
        virtual void OnSuccess(std::string text, std::string confidence) = 0;
        virtual void OnPartialResult(std::string text) = 0;
        virtual void OnBeginningOfSpeech() = 0;
        virtual void OnEndOfSpeech() = 0;
        virtual void OnVolumeChanged(float decibels) = 0;
    };
    static constexpr int ClientError = 5;  // it has to be reset before it hears again

    virtual ~SpeechRecognizer() = default;
    virtual void StartSpeech(Listener& listener) = 0;  // who stays until the program ends
    virtual void StopSpeech() = 0;                     // a result may still follow
    virtual void CancelSpeech() = 0;                   // none follows
    virtual void ResetRecognizer() = 0;

    static SpeechRecognizer* Current();  // null where there is none
    static void Use(std::unique_ptr<SpeechRecognizer> recognizer);
};
}
