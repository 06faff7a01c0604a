#include "social/speech/STTController.h"

#include "engine/app/SpeechRecognizer.h"
#include "social/speech/SpeechToText.h"

void STTController::InstallEvent() {
    SpeechToText::OnError.Add(*this, &STTController::onError);
    SpeechToText::OnSuccess.Add(*this, &STTController::onSuccess);
    SpeechToText::OnPartialResult.Add(*this, [this](const std::string& text) { OnSTTPartialResult(text); });
    SpeechToText::OnBeginningOfSpeech.Add(*this, [this] { _sttState = State::BeginningOfSpeech; });
    SpeechToText::OnEndOfSpeech.Add(*this, [this] {
        _sttState = State::EndOfSpeech;
        OnEndOfSpeech();
    });
}

void STTController::UninstallEvent() {
    SpeechToText::OnError.Remove(*this);
    SpeechToText::OnSuccess.Remove(*this);
    SpeechToText::OnPartialResult.Remove(*this);
    SpeechToText::OnBeginningOfSpeech.Remove(*this);
    SpeechToText::OnEndOfSpeech.Remove(*this);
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
