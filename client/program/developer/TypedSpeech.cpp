/*
 * Acts as a speech recognizer on top of a text field: typing gives partial results, and losing the
 * selection ends the speech with a success or an error. _listener is set only while a speech runs,
 * and the field's events are ignored without it.
 */
#include "developer/TypedSpeech.h"

#include <utility>

#include "engine/math/Random.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/World.h"
#include "engine/ui/TextInput.h"

using engine::ui::TextInput;

void TypedSpeech::StartSpeech(Listener& listener) {
    // The field is kept between speeches, and its handlers are added only when it is made, so a
    // later speech isn't reported twice.
    if (!_typed) {
        _typed = &engine::World::Current().Create("Typed Speech").AddComponent<TextInput>();
        _typed->Changed.Add([this] { Hear(); });
        _typed->Selected.Add([this](bool isSelected) {
            if (!isSelected)
                Finish();
        });
    }
    _typed->SetValue("");
    _hasBegun = false;
    _listener = &listener;
    _typed->SetIsSelected(true);
}

void TypedSpeech::Hear() {
    constexpr float Quiet = 2, Loud = 10;  // decibels
    if (!_listener || _typed->Value().empty())
        return;
    // The speech begins with the first text that isn't empty, and only once until the next start.
    if (!std::exchange(_hasBegun, true))
        _listener->OnBeginningOfSpeech();
    _listener->OnPartialResult(_typed->Value());
    _listener->OnVolumeChanged(engine::Random::Range(Quiet, Loud));
}

void TypedSpeech::Finish() {
    constexpr int NothingUnderstood = 7;
    // Lets go of the listener before calling it, so a speech that it starts from a callback keeps
    // its new listener, and a second end does nothing.
    Listener* listener = std::exchange(_listener, nullptr);
    if (!listener)
        return;
    listener->OnEndOfSpeech();
    if (_typed->Value().empty())
        listener->OnError(NothingUnderstood);
    else
        listener->OnSuccess(_typed->Value(), "1");
}

void TypedSpeech::StopSpeech() {
    if (_typed)
        _typed->SetIsSelected(false);
}

void TypedSpeech::CancelSpeech() {
    // Must come before the field is deselected: Finish then finds no listener and reports neither
    // a result nor an error.
    _listener = nullptr;
    StopSpeech();
}
