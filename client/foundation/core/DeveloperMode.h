#pragma once

// Whether things are shown that only developers want to see: in debug builds, and when the command line asks for it.
struct DeveloperMode {
#ifdef NDEBUG
    static inline bool IsOn = false;
#else
    static inline bool IsOn = true;
#endif
};
