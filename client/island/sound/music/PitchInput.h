#pragma once

#include <array>
#include <functional>
#include <memory>
#include <vector>

#include "engine/objects/Component.h"
#include "engine/sound/Microphone.h"

namespace engine {
class PitchDetector;
}

// Turns what the player sings into notes: each new one is told once, as soon as it is held steadily.
class PitchInput : public engine::Component {
public:
    using OnMidi = std::function<void(int midi)>;

    PitchInput();
    ~PitchInput() override;

    bool Listen(OnMidi onMidi);  // false without a microphone
    void Stop();

    void OnFrame() override;

    // One block of sound, as each frame hears it.
    void Analyse(const std::vector<float>& samples);

    REFLECTED_COMPONENT(PitchInput)

private:
    static constexpr int MaxDetectionsAllowed = 50;
    static constexpr float RefValue = 0.1f;  // as loud as 0 dB

    int MidiOfMost() const;

    int _pitchTimeInterval = 100;  // milliseconds of a block
    int _cumulativeDetections = 5;
    float _minVolumeDB = -17;
    int _midiThreshold = 1;  // half tones that a voice may waver
    int _detectMin = 21, _detectMax = 108;

    engine::Microphone _microphone;
    std::unique_ptr<engine::PitchDetector> _detector;
    std::vector<float> _data;
    std::array<int, MaxDetectionsAllowed> _detectionsMade{};
    int _detectionPointer = 0;
    int _prevMidi = -1;  // after silence
    OnMidi _onMidi;
    bool _isListening = false;
};
