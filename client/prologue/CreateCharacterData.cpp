/*
 * Makes up a random first character and keeps its choices consistent while the player edits them.
 * There is one costume for each gender, and _isMale decides which one counts. Names pass through
 * CleanName before they are used.
 */
#include "prologue/CreateCharacterData.h"

#include "core/ColorExtensions.h"
#include "engine/math/Random.h"
#include "engine/text/Utf8.h"
#include "prologue/appearance/ColorTable.h"

using Utils::Extensions::ToHex;

CreateCharacterData CreateCharacterData::CreateRandom(bool isMale) {
    CreateCharacterData data;
    data._isMale = isMale;
    // Both costumes are filled, so that a later switch of gender finds a voice already chosen.
    for (const bool each : {true, false})
        data.CreateRandomCostume(each);
    data.Job = static_cast<Shared::Player::Job>(engine::Random::Range(0, 8));
    return data;
}

void CreateCharacterData::CreateRandomCostume(bool isMale) {
    const auto pick = [](std::string_view table) { return ToHex(ColorTableLoader::GetRandom(table)); };
    Messages::PlayerDisplay& costume = _costumes[isMale ? 0 : 1];
    costume.BodyColor = {pick(ColorTableLoader::ClothFile), pick(ColorTableLoader::ClothFile),
                         pick(ColorTableLoader::ClothFile)};
    costume.HairColor = pick(ColorTableLoader::HairFile);
    costume.SkinColor = pick(ColorTableLoader::SkinFile);
    costume.BodySize = engine::Random::Range(SmallestBody, LargestBody);
    costume.VoiceType = engine::Random::Range(1, VoiceTypeCount + 1);
}

void CreateCharacterData::SetGender(bool isMale) {
    if (isMale == _isMale)
        return;
    // Colours and body size go along to the other gender, but the voice stays with the gender it
    // was drawn for; hence it is read after _isMale has changed and put back after the copy.
    const Messages::PlayerDisplay before = Costume();
    _isMale = isMale;
    const int voice = Costume().VoiceType;
    Costume() = before;
    Costume().VoiceType = voice;
}

std::string CreateCharacterData::CleanName(std::string_view typed) {
    constexpr int LongestInKorean = 10;
    std::string name;
    int count = 0;
    bool hasKorean = false, wasSpace = false;
    std::string cut;  // the first ten signs
    while (!typed.empty()) {
        const char32_t sign = engine::TakeCharacter(typed);
        const bool isSpace = sign == ' ' || sign == '\t';
        // A dropped bracket leaves wasSpace alone, so "a [ b" becomes "a b" with a single space.
        if (sign == '[' || sign == '|' || sign == ']' || (isSpace && wasSpace))
            continue;
        wasSpace = isSpace;
        // One sign from 0x1100 upwards makes the whole name count as Korean.
        hasKorean |= sign >= 0x1100;
        engine::AppendUtf8(name, isSpace ? U' ' : sign);
        if (++count == LongestInKorean)
            cut = name;
    }
    // Eleven Korean signs come back as the first ten; eleven Latin letters come back whole.
    return hasKorean && count > LongestInKorean ? cut : name;
}
