/*
 * Carries calls from the game to the device's recogniser and its answers back. The listener wraps
 * an answer in an action and queues it under a lock, and OnFrame later takes the whole queue and
 * runs it, so the signals fire from the frame loop and not from the recogniser's callback.
 */
#include "social/speech/SpeechToText.h"

#include <mutex>
#include <utility>
#include <vector>

#include "engine/app/SpeechRecognizer.h"
#include "engine/log/Guarded.h"
#include "engine/objects/ReflectComponent.h"

using engine::SpeechRecognizer;

REFLECT_COMPONENT(SpeechToText, engine::Component, FIELDS(), CALLS())

namespace {
// Guards actionQueue, which is filled from whatever thread reports and emptied by OnFrame; touch
// the queue only while holding it.
std::mutex queueLock;
std::vector<std::function<void()>> actionQueue;

class STTListener : public SpeechRecognizer::Listener {
    void OnError(int code) override {
        SpeechToText::RunOnGameThread([code] { SpeechToText::OnError(code); });
    }
    void OnSuccess(std::string text, std::string confidence) override {
        // The closure owns both strings, because it runs after this callback has returned and its
        // parameters are gone.
        SpeechToText::RunOnGameThread([text = std::move(text), confidence = std::move(confidence)] {
            SpeechToText::OnSuccess(text, confidence);
        });
    }
    void OnPartialResult(std::string text) override {
        SpeechToText::RunOnGameThread([text = std::move(text)] { SpeechToText::OnPartialResult(text); });
    }
    void OnBeginningOfSpeech() override {
        SpeechToText::RunOnGameThread([] { SpeechToText::OnBeginningOfSpeech(); });
    }
    void OnEndOfSpeech() override {
        SpeechToText::RunOnGameThread([] { SpeechToText::OnEndOfSpeech(); });
    }
    void OnVolumeChanged(float decibels) override {
        SpeechToText::RunOnGameThread([decibels] { SpeechToText::OnRmsChanged(decibels); });
    }
};

template <class Call>
void Ask(Call call) {
    // The recogniser is looked up again for each request and not stored, so a device without one
    // simply skips the call.
    if (SpeechRecognizer* recognizer = SpeechRecognizer::Current())
        call(*recognizer);
}
}

bool SpeechToText::IsAvailable() {
    return SpeechRecognizer::Current();
}

void SpeechToText::StartSpeech() {
    // Static, because the recogniser reports to it long after StartSpeech has returned.
    static STTListener listener;
    Instance();  // who passes on what is heard
    Ask([](SpeechRecognizer& recognizer) { recognizer.StartSpeech(listener); });
}

void SpeechToText::StopListening() {
    Ask([](SpeechRecognizer& recognizer) { recognizer.StopSpeech(); });
}

void SpeechToText::CancelSpeech() {
    Ask([](SpeechRecognizer& recognizer) { recognizer.CancelSpeech(); });
}

void SpeechToText::ResetRecognizer() {
    Ask([](SpeechRecognizer& recognizer) { recognizer.ResetRecognizer(); });
}

void SpeechToText::RunOnGameThread(std::function<void()> action) {
    const std::lock_guard lock(queueLock);
    actionQueue.push_back(std::move(action));
}

// What comes while these run waits for the next frame.
void SpeechToText::OnFrame() {
    std::vector<std::function<void()>> actions;
    {
        // The lock covers only the swap. An action may itself call RunOnGameThread, which would
        // deadlock on this mutex if it were still held while the actions run.
        const std::lock_guard lock(queueLock);
        actions.swap(actionQueue);
    }
    engine::CallAll(actions);
}
