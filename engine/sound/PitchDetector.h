#pragma once

#include <memory>
#include <span>

namespace engine {

// Hears which note somebody sings or plays.
class PitchDetector {
public:
    static constexpr int BlockSize = 4096;  // samples that it looks at; a shorter block ends in silence

    explicit PitchDetector(int rate);
    ~PitchDetector();

    int Detect(std::span<const float> samples);  // the number of the note, 60 for middle C; 0 for none

private:
    struct State;
    const std::unique_ptr<State> _state;
};
}
