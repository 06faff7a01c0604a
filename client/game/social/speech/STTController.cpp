/*
 * Follows one attempt at speech recognition through its states, which the events of SpeechToText
 * move forward. InstallEvent must run before the first attempt, or neither results nor state
 * changes arrive. A start sets JustStart, speech moves it on, and a result or a cancel brings it
 * back to None.
 */
#include "social/speech/STTController.h"

#include "engine/app/SpeechRecognizer.h"
#include "social/speech/SpeechToText.h"

void STTController::InstallEvent() {
    // Dropping the earlier subscriptions lets this run again without handling an event twice.
    _recogniser.Stop();
    _recogniser.Hear(SpeechToText::OnError, [this](int code) { onError(code); });
    _recogniser.Hear(SpeechToText::OnSuccess,
                     [this](const std::string& text, const std::string& confidence) { onSuccess(text, confidence); });
    _recogniser.Hear(SpeechToText::OnPartialResult, [this](const std::string& text) { OnSTTPartialResult(text); });
    _recogniser.Hear(SpeechToText::OnBeginningOfSpeech, [this] { _sttState = State::BeginningOfSpeech; });
    _recogniser.Hear(SpeechToText::OnEndOfSpeech, [this] {
        _sttState = State::EndOfSpeech;
        OnEndOfSpeech();
    });
}

void STTController::StartSTT_IfCan() {
    if (STTStarted())
        return;
    _sttState = State::JustStart;
    ClearResult();
    SpeechToText::CancelSpeech();
    SpeechToText::StartSpeech();
}

void STTController::StopSTT() {
    if (!STTStarted())
        return;
    SpeechToText::StopListening();
    // Once speech has begun the state stays, so STTStarted remains true while the result is
    // awaited.
    if (_sttState != State::JustStart)
        return;
    SpeechToText::CancelSpeech();  // he has not said a word
    _sttState = State::None;
}

void STTController::Cleanup() {
    SpeechToText::StopListening();
    SpeechToText::CancelSpeech();
    _sttState = State::None;
}

void STTController::onSuccess(const std::string& text, const std::string& confidence) {
    _latestRecognizedText = text;
    // Cleaning up before the signal lets a handler start the next attempt at once, since
    // STTStarted is already false.
    Cleanup();
    OnSTTProcessed(true, text, confidence);
}

void STTController::onError(int code) {
    if (_sttState == State::EndOfSpeech) {
        Cleanup();
        OnSTTProcessed(false, {}, {});
    }
    if (code == engine::SpeechRecognizer::ClientError) {
        SpeechToText::ResetRecognizer();
        _sttState = State::None;
    }
}
