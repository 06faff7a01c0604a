/*
 * Turns microphone sound into notes. Once Listen has stored the callback and started the
 * microphone, each frame fetches the latest block and passes it to Analyse, which drops quiet
 * blocks, detects a note and keeps it in a ring of recent detections. A note is told only when
 * enough of the ring agrees and it differs from the last one told.
 */
#include "sound/music/PitchInput.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/objects/ReflectComponent.h"
#include "engine/sound/PitchDetector.h"

REFLECT_COMPONENT(PitchInput, engine::Component,
                  FIELDS(_pitchTimeInterval, _cumulativeDetections, _minVolumeDB, _midiThreshold, _detectMin,
                         _detectMax),
                  CALLS())

PitchInput::PitchInput() = default;
PitchInput::~PitchInput() = default;

bool PitchInput::Listen(OnMidi onMidi) {
    _onMidi = std::move(onMidi);
    _data.resize(static_cast<std::size_t>(engine::Microphone::Rate * _pitchTimeInterval / 1000));
    return _isListening = _microphone.Start();
}

void PitchInput::Stop() {
    _onMidi = {};
    _isListening = false;
    _microphone.Stop();
}

void PitchInput::OnFrame() {
    if (!_isListening)
        return;
    _microphone.Latest(_data);
    Analyse(_data);
}

void PitchInput::Analyse(const std::vector<float>& samples) {
    const float power = std::inner_product(samples.begin(), samples.end(), samples.begin(), 0.0f);
    // The mean square against RefValue squared: an RMS of 0.1 gives 0 dB, and the default limit of
    // -17 dB is an RMS of about 0.014.
    const float level = 10 * std::log10(power / static_cast<float>(samples.size()) / (RefValue * RefValue));
    // Written as a negation so that NaN, which an empty block yields, counts as silence too.
    if (!(level >= _minVolumeDB)) {
        // Forgetting the last note lets the same one be told again after a pause.
        _prevMidi = -1;
        _detectionsMade.fill(0);
        return;
    }
    if (!_detector)
        _detector = std::make_unique<engine::PitchDetector>(engine::Microphone::Rate);
    // Keeps the modulo below from dividing by zero and the ring within its array.
    _cumulativeDetections = std::clamp(_cumulativeDetections, 1, MaxDetectionsAllowed);
    _detectionsMade[static_cast<std::size_t>(_detectionPointer)] = _detector->Detect(samples);
    _detectionPointer = (_detectionPointer + 1) % _cumulativeDetections;

    const int midi = MidiOfMost();
    if (midi < _detectMin || midi > _detectMax || (_prevMidi >= 0 && std::abs(midi - _prevMidi) <= _midiThreshold))
        return;
    _prevMidi = midi;
    if (_onMidi)
        _onMidi(midi);
}

// The note that most of the last blocks had; 0 when they disagree.
int PitchInput::MidiOfMost() const {
    // With 5 detections the limit is 5 / 2 + 1 = 3, so four must be equal. The 0 for disagreement
    // lies below the default _detectMin, so Analyse tells nothing.
    const auto last = _detectionsMade.begin() + _cumulativeDetections;
    for (auto midi = _detectionsMade.begin(); midi != last; ++midi)
        if (std::count(_detectionsMade.begin(), last, *midi) > _cumulativeDetections / 2 + 1)
            return *midi;
    return 0;
}
