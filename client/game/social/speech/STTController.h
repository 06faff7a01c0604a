#pragma once

#include <string>

#include "core/Listener.h"
#include "engine/events/Signal.h"

// One attempt after the other to understand what the player says, from the start of listening to a text or none.
class STTController {
public:
    enum class State { None, JustStart, BeginningOfSpeech, EndOfSpeech };

    engine::Signal<bool, const std::string&, const std::string&> OnSTTProcessed;  // success, the text, how sure it is
    engine::Signal<const std::string&> OnSTTPartialResult;
    engine::Signal<> OnEndOfSpeech;

    void InstallEvent();  // listens to the device's recogniser
    void UninstallEvent() { _recogniser.Stop(); }

    bool STTStarted() const { return _sttState != State::None; }
    void StartSTT_IfCan();  // unless it listens already
    void StopSTT();

    const std::string& LatestRecognizedText() const { return _latestRecognizedText; }  // empty for none
    void ClearResult() { _latestRecognizedText.clear(); }

private:
    void Cleanup();
    void onError(int code);
    void onSuccess(const std::string& text, const std::string& confidence);

    State _sttState = State::None;
    std::string _latestRecognizedText;
    Listener _recogniser;
};
