/*
 * Chooses the form of a Korean particle that fits the word before it. EvaluateSyllable reduces the
 * word to how its last spoken syllable ends, and ParticleConverter uses that result to pick a
 * form, trying the fixed pairs first, then 으로, then particles that do not change, and at last the
 * endings of 이다. The work is done on whole characters rather than bytes, since a syllable's parts
 * are computed from its code point.
 */
#include "text/Hangul.h"

#include <algorithm>
#include <iterator>

#include "engine/text/Utf8.h"

namespace L10N {

namespace {
// Unicode orders the syllables by onset, then vowel, then final consonant: the code is 0xAC00 +
// (onset * 21 + vowel) * 28 + coda. For 과 the distance is 252, which is 9 * 28: onset 0, vowel 9,
// no coda.
constexpr int Onsets = 19, Nuclei = 21, Codas = 28;
constexpr int SilentOnset = 11;                        // ㅇ
constexpr int Eo = 4, E = 5, Yeo = 6, Ye = 7, I = 20;  // ㅓ ㅔ ㅕ ㅖ ㅣ
static_assert(Onsets * Nuclei * Codas == 0xD7A3 - 0xAC00 + 1);

std::u32string ToCharacters(std::string_view text) {
    std::u32string characters;
    while (!text.empty())
        characters += engine::TakeCharacter(text);
    return characters;
}

std::string ToText(std::u32string_view characters) {
    std::string text;
    for (const char32_t character : characters)
        engine::AppendUtf8(text, character);
    return text;
}

// What is spoken: without the part from the first to the last parenthesis, and without punctuation.
std::u32string Spoken(std::u32string text) {
    const std::size_t open = text.find(U'('), close = text.rfind(U')');
    if (open != std::u32string::npos && close != std::u32string::npos && open < close)
        text.erase(open, close - open + 1);
    // Dropping commas also turns "1,000" into "1000", so that its zeros are counted in one run.
    std::erase_if(text, [](char32_t c) {
        return std::u32string_view(U"!@#$%^*?,.:;'\"[]{}<>").find(c) != std::u32string_view::npos;
    });
    return text;
}

bool IsDigit(char32_t character) {
    return character >= U'0' && character <= U'9';
}

// The last syllable of a number that is read aloud: 300 ends in 백.
char32_t LastSpokenDigit(std::u32string_view text) {
    std::size_t zeros = 0;
    while (zeros < text.size() && text[text.size() - 1 - zeros] == U'0')
        ++zeros;
    const bool hasDigitBefore = zeros < text.size() && IsDigit(text[text.size() - 1 - zeros]);
    // Without trailing zeros the last digit decides: 305 ends in 오. Zeros with no digit before
    // them, as in "0", are read 영.
    if (zeros == 0 || !hasDigitBefore)
        return U"영일이삼사오육칠팔구"[zeros ? 0 : text.back() - U'0'];
    static constexpr struct {
        std::size_t Zeros;
        char32_t Unit;
    } units[] = {{1, U'십'},  {2, U'백'},  {3, U'천'},  {4, U'만'},  {8, U'억'},  {12, U'조'}, {16, U'경'}, {20, U'해'},
                 {24, U'자'}, {28, U'양'}, {32, U'구'}, {36, U'간'}, {40, U'정'}, {44, U'재'}, {48, U'극'}, {52, U'사'},
                 {56, U'기'}, {60, U'타'}, {64, U'의'}, {68, U'수'}, {72, U'겁'}, {76, U'업'}};
    char32_t last = units[0].Unit;
    // Relies on the rising order of the table, as the last unit that fits wins. Five zeros still
    // give 만, because 100000 is read 십만.
    for (const auto& unit : units)
        if (unit.Zeros <= zeros)
            last = unit.Unit;
    return last;
}
}

SyllableInfo Hangul::EvaluateSyllable(std::string_view text) {
    const std::u32string spoken = Spoken(ToCharacters(text));
    if (spoken.empty())
        return {};
    const char32_t last = IsDigit(spoken.back()) ? LastSpokenDigit(spoken) : spoken.back();
    // Foreign letters end here, and the default result says that the ending is unknown.
    if (!IsSyllable(last))
        return {};
    // The remainder is the final consonant: 0 means none and 8 is ㄹ, as in 서울.
    const auto coda = (last - 0xAC00) % Codas;
    return {true, coda != 0, coda == 8};
}

std::string Hangul::ParticleConverter(std::string_view particle, const SyllableInfo& info) {
    std::u32string letters = ToCharacters(particle);
    // In each pair the first letter follows a consonant and the second a vowel. Either may be
    // given: 를 after 책 becomes 을. After an unknown ending both are written, as in "을(를)".
    static constexpr std::u32string_view pairs[] = {U"을를", U"아야", U"이가", U"은는", U"과와"};
    if (letters.size() == 1)
        for (const std::u32string_view pair : pairs)
            if (pair.find(letters[0]) != std::u32string_view::npos)
                return !info.IsKnown ? ToText(std::u32string{pair[0], U'(', pair[1], U')'})
                                     : ToText(pair.substr(info.HasCoda ? 0 : 1, 1));

    for (const std::u32string_view start : {U"으로", U"(으)로", U"로"})
        if (letters.starts_with(start)) {
            // ㄹ counts as a vowel here: 서울로, but 책으로. What follows is kept, so 으로부터 becomes 로부터
            // after 서울.
            const bool isShort = !info.HasCoda || info.HasRieulCoda;
            return (!info.IsKnown ? "(으)로"
                    : isShort     ? "로"
                                  : "으로") +
                   ToText(std::u32string_view(letters).substr(start.size()));
        }

    static constexpr std::u32string_view whole[] = {U"의", U"도", U"만", U"보다", U"부터", U"까지", U"마저", U"조차"};
    // These have to be caught before TryParseIda, which would take 도 for an ending and write 이도
    // after a consonant.
    if (std::find(std::begin(whole), std::end(whole), letters) != std::end(whole) || letters.starts_with(U'에') ||
        letters.starts_with(U'께') || letters.starts_with(U'하'))
        return std::string(particle);
    return TryParseIda(letters, info);
}

// Forms of 이다 and its endings: 책이다, 사과다; 책이었다, 사과였다.
std::string Hangul::TryParseIda(std::u32string_view particle, const SyllableInfo& info) {
    // Brings the spellings 이다, (이)다 and 다 to the same ending, 다, before the right start is put
    // back.
    std::u32string ending(particle.starts_with(U'이') ? particle.substr(1) : particle);
    for (std::size_t at; (at = ending.find(U"(이)")) != std::u32string::npos;)
        ending.erase(at, 3);
    if (ending.empty())
        return {};
    // These two keep their vowel: 책이여, not 책이어.
    if (ending != U"여" && ending != U"시여") {
        if (!IsSyllable(ending[0]))
            return {};
        const auto index = static_cast<int>(ending[0] - 0xAC00);
        const int onset = index / (Nuclei * Codas), nucleus = index / Codas % Nuclei;
        if (onset == SilentOnset) {
            // An ending such as 입니다 already contains the vowel of 이 and is the same after every
            // word.
            if (nucleus == I)
                return ToText(ending);
            // After a consonant or an unknown ending the long form is used, after a vowel the
            // contracted one: 었다 becomes 였다, and 에요 becomes 예요. It works in both directions, so 였다
            // after 책 gives 이었다.
            const bool isLong = !info.IsKnown || info.HasCoda;
            const int changed = isLong ? (nucleus == Yeo  ? Eo
                                          : nucleus == Ye ? E
                                                          : nucleus)
                                       : (nucleus == Eo  ? Yeo
                                          : nucleus == E ? Ye
                                                         : nucleus);
            // One vowel is 28 codes wide, so onset and coda stay as they are: from 였 to 었 is a
            // step of -56.
            ending[0] += static_cast<char32_t>((changed - nucleus) * Codas);
        }
    }
    return (!info.IsKnown ? "(이)" : info.HasCoda ? "이" : "") + ToText(ending);
}
}
