/*
 * Wraps aubio's pitch detection, set to answer in MIDI note numbers, and rounds its answer to a
 * whole note.
 */
#include "engine/sound/PitchDetector.h"

#include <algorithm>
#include <cmath>

#include <aubio/aubio.h>

namespace engine {

// Owns the three aubio objects for the detector's lifetime. It cannot be copied, as both copies
// would delete them.
struct PitchDetector::State {
    explicit State(int rate)
        : Pitch(new_aubio_pitch("yinfft", BlockSize, BlockSize, static_cast<uint_t>(rate))),
          Input(new_fvec(BlockSize)),
          Output(new_fvec(1)) {
        aubio_pitch_set_unit(Pitch, "midi");
    }
    ~State() {
        del_fvec(Output);
        del_fvec(Input);
        del_aubio_pitch(Pitch);
    }
    State(const State&) = delete;
    State& operator=(const State&) = delete;

    aubio_pitch_t* const Pitch;
    fvec_t* const Input;
    fvec_t* const Output;
};

PitchDetector::PitchDetector(int rate) : _state(std::make_unique<State>(rate)) {}
// Stands here because State is complete only in this file, and unique_ptr needs that to delete it.
PitchDetector::~PitchDetector() = default;

int PitchDetector::Detect(std::span<const float> samples) {
    samples = samples.last(std::min<std::size_t>(samples.size(), BlockSize));
    // The buffer is used again for each call; without this, a short block would be followed by
    // samples of the last one.
    fvec_zeros(_state->Input);
    std::ranges::copy(samples, _state->Input->data);
    aubio_pitch_do(_state->Pitch, _state->Input, _state->Output);
    const float note = _state->Output->data[0];
    // 59.7 becomes 60.
    return std::isfinite(note) && note > 0 ? static_cast<int>(std::lround(note)) : 0;
}
}
