/*
 * Records mono float samples through SDL and keeps the last second of them. Start opens the device
 * without a callback, so SDL queues what it hears until Latest fetches it. Stop leaves the kept
 * samples, and the next Start overwrites them with silence.
 */
#include "engine/sound/Microphone.h"

#include <algorithm>
#include <array>

#include <SDL.h>

#include "engine/log/Log.h"
#include "engine/text/Concat.h"

namespace engine {

bool Microphone::Start() {
    if (_device)
        return true;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
        Log::Warning(Concat("No sound can be recorded: ", SDL_GetError()));
        return false;
    }
    SDL_AudioSpec wanted{};
    wanted.freq = Rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 1;
    wanted.samples = 1024;
    // No changes to the format are allowed, so SDL converts whatever the device delivers to the
    // wanted one.
    _device = SDL_OpenAudioDevice(nullptr, 1, &wanted, nullptr, 0);
    if (!_device) {
        Log::Warning(Concat("There is no microphone: ", SDL_GetError()));
        // Undoes the SDL_InitSubSystem above, since Stop does nothing without a device.
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return false;
    }
    _heard.assign(Rate, 0);
    // SDL opens devices paused.
    SDL_PauseAudioDevice(_device, 0);
    return true;
}

void Microphone::Stop() {
    if (!_device)
        return;
    SDL_CloseAudioDevice(_device);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    _device = 0;
}

void Microphone::Latest(std::vector<float>& samples) {
    std::array<float, 4096> part;
    while (_device) {
        const std::uint32_t bytes = SDL_DequeueAudio(_device, part.data(), sizeof(part));
        if (bytes == 0)
            break;
        _heard.insert(_heard.end(), part.begin(), part.begin() + bytes / sizeof(float));
    }
    // With 44100 samples kept and 5000 new ones, the oldest 5000 go.
    if (_heard.size() > Rate)
        _heard.erase(_heard.begin(), _heard.end() - Rate);
    std::ranges::fill(samples, 0.0f);
    const std::size_t count = std::min(samples.size(), _heard.size());
    std::copy_n(_heard.end() - static_cast<std::ptrdiff_t>(count), count,
                samples.end() - static_cast<std::ptrdiff_t>(count));
}
}
