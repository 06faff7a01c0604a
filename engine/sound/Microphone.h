#pragma once

#include <cstdint>
#include <vector>

namespace engine {

// What the device hears from Start to Stop. Without a microphone that is nothing.
class Microphone {
public:
    static constexpr int Rate = 44'100;  // samples in a second

    Microphone() = default;
    ~Microphone() { Stop(); }
    Microphone(const Microphone&) = delete;
    Microphone& operator=(const Microphone&) = delete;

    bool Start();  // false when there is none
    void Stop();

    // Fills `samples` with the newest ones, the last at the end. Silence stands for what was before the start.
    void Latest(std::vector<float>& samples);

private:
    std::uint32_t _device = 0;
    std::vector<float> _heard;  // in the last second
};
}
