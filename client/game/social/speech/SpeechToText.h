#pragma once

#include <functional>
#include <string>

#include "core/KSingleton.h"
#include "engine/events/Signal.h"

// The device's speech recogniser, as the game sees it: what it hears is told on the main thread, a frame later.
class SpeechToText : public KSingleton<SpeechToText> {
public:
    static inline engine::Signal<int> OnError;
    static inline engine::Signal<const std::string&, const std::string&> OnSuccess;  // the text, and how sure it is
    static inline engine::Signal<const std::string&> OnPartialResult;
    static inline engine::Signal<> OnBeginningOfSpeech;
    static inline engine::Signal<> OnEndOfSpeech;
    static inline engine::Signal<float> OnRmsChanged;  // how loud it is, in decibels

    static bool IsAvailable();

    // They do nothing on a device without a recogniser.
    static void StartSpeech();
    static void StopListening();  // a result may still follow
    static void CancelSpeech();
    static void ResetRecognizer();

    static void RunOnGameThread(std::function<void()> action);  // from any thread

    void OnFrame() override;

    REFLECTED_COMPONENT(SpeechToText)

protected:
    bool CheckDontDestroyOnLoad() override { return true; }
};
