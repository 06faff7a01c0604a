/*
 * Checks how typed names are cleaned and what a character keeps when its gender is switched back
 * and forth.
 */
#include "prologue/CreateCharacterData.h"

TEST(CreateCharacterData, TakesOutOfNamesWhatTheyMayNotHold) {
    // Eleven Korean syllables are cut to ten while 25 Latin letters stay, so the limit is no plain
    // count of letters.
    const std::pair<const char*, const char*> cases[] = {
        {"[a|b]", "ab"},
        {"a  b", "a b"},
        {"a\t b", "a b"},
        {"가나다라마바사아자차카", "가나다라마바사아자차"},
        {"abcdefghijklmnopqrstuvwxy", "abcdefghijklmnopqrstuvwxy"},
    };
    for (const auto& [typed, name] : cases)
        EXPECT_EQ(CreateCharacterData::CleanName(typed), name);
}

TEST(CreateCharacterData, KeepsTheVoiceOfEachGenderAndSharesTheColours) {
    CreateCharacterData data = CreateCharacterData::CreateRandom(true);
    data.Costume().VoiceType = 3;
    data.Costume().HairColor = "112233";
    data.SetGender(false);
    EXPECT_EQ(data.Costume().HairColor, "112233");
    // This voice belongs to the other gender and must not replace the 3.
    data.Costume().VoiceType = 5;
    data.SetGender(true);
    EXPECT_EQ(data.Costume().VoiceType, 3);
}
