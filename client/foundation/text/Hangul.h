#pragma once

#include <string>
#include <string_view>

namespace L10N {

// What decides a particle's form: how the syllable before it ends.
struct SyllableInfo {
    bool IsKnown = false;       // false after foreign letters: then both forms are written
    bool HasCoda = false;       // it ends in a consonant
    bool HasRieulCoda = false;  // in ㄹ
};

// Korean syllables and the particles that follow them.
class Hangul {
public:
    static bool IsSyllable(char32_t character) { return character >= 0xAC00 && character <= 0xD7A3; }

    // Of the last syllable that is spoken; numbers are read aloud, and what stands in parentheses is not.
    static SyllableInfo EvaluateSyllable(std::string_view text);

    // The form of a particle, such as 을 or (으)로, behind that syllable; empty for what is no particle.
    static std::string ParticleConverter(std::string_view particle, const SyllableInfo& info);

private:
    static std::string TryParseIda(std::u32string_view particle, const SyllableInfo& info);
};
}
