#pragma once

#include <string_view>

#include "core/KSingleton.h"

// Plays sound events by name.
class SoundManager : public KSingleton<SoundManager> {
public:
    // Nothing happens for an empty name, and in scenes without a sound manager.
    static void PlayEvent(std::string_view name);
    static void PrepareEvent(std::string_view name);  // so that it can be heard without delay

    void ClearAll() {}  // there are no banks yet whose sounds could go on

protected:
    bool CheckDontDestroyOnLoad() override { return true; }
};
