/*
 * Tests the data behind a new character: the cleaning of its name, its costume for either gender,
 * and the clothes that follow from its job. Costume gives the look of the current gender, and
 * SetGender switches between two looks that partly share their values. DressedCostume works out
 * the body model from gender, job and state of clothing. OverwriteData goes the other way and
 * reads job and look out of an actor's parts.
 */
#include "player/appearance/CreateCharacterData.h"

TEST(CreateCharacterData, TakesOutOfNamesWhatTheyMayNotHold) {
    // Brackets and bars are dropped, and a run of blanks becomes one space. Eleven Korean or
    // twelve Thai letters are cut to ten, yet 25 Latin ones pass whole, so the limit is no plain
    // count of letters. The cut has to fall between letters, as the Korean and Thai ones take
    // three bytes each in UTF-8.
    const std::pair<const char*, const char*> cases[] = {
        {"[a|b]", "ab"},
        {"a  b", "a b"},
        {"a\t b", "a b"},
        {"가나다라마바사아자차카", "가나다라마바사아자차"},
        {"abcdefghijklmnopqrstuvwxy", "abcdefghijklmnopqrstuvwxy"},
        {"Nguyễn Thị Hồng", "Nguyễn Thị Hồng"},
        {"กขคงจฉชซญดตถ", "กขคงจฉชซญด"},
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
    // Written to the woman's look; the man's voice has to stay 3.
    data.Costume().VoiceType = 5;
    data.SetGender(true);
    EXPECT_EQ(data.Costume().VoiceType, 3);
}

TEST(CreateCharacterData, KeepsWhatBelongsToAGender) {
    CreateCharacterData data = CreateCharacterData::CreateRandom(true);
    // Set by hand, so that the test does not depend on what CreateRandom picks.
    data.Costume().Beard = "models/people/costumes/m_beard_full_01";
    // A copy, because Costume gives the woman's look after the switch.
    const Messages::PlayerDisplay man = data.Costume();
    data.SetGender(false);
    EXPECT_NE(data.Costume().Hair, man.Hair);
    EXPECT_EQ(data.Costume().Beard, "");
    EXPECT_EQ(data.Costume().BodySize, man.BodySize);
    data.SetGender(true);
    EXPECT_EQ(data.Costume().Hair, man.Hair);
    EXPECT_EQ(data.Costume().Beard, man.Beard);
}

TEST(CreateCharacterData, WearsTheClothesOfTheJob) {
    CreateCharacterData data = CreateCharacterData::CreateRandom(false);
    data.Job = Shared::Player::Job::Farmer;
    // Gender and job both go into the model's name, here f and farmer; torn clothes add a part to
    // it, and no clothes lead to a model that is the same whatever the job.
    EXPECT_EQ(data.DressedCostume().Body, "models/people/costumes/f_body_farmer_01.prefab");
    data.BodyModelType = CreateCharacterData::ClothState::Torn;
    EXPECT_EQ(data.DressedCostume().Body, "models/people/costumes/f_body_farmer_torn_01.prefab");
    data.BodyModelType = CreateCharacterData::ClothState::Nothing;
    EXPECT_EQ(data.DressedCostume().Body, "models/people/costumes/Female_inner_01.prefab");
    EXPECT_EQ(data.Costume().BodyColor->size(), 3u);
    EXPECT_EQ(data.CreatePortraitArgument().Male, false);
}

TEST(CreateCharacterData, TakesOverTheLookOfAnActor) {
    CreateCharacterData data;
    // The job is not passed on its own: it comes out of the body's name, here soldier. The beard
    // is dropped because the actor is a woman.
    data.OverwriteData(false, {{"Body", "models/people/costumes/f_body_soldier_01.prefab"},
                               {"Hair", "models/people/costumes/f_hair_bob"},
                               {"Beard", "of the wrong actor"},
                               {"Body_color_1", "112233"},
                               {"Skin_color", "F0BE94"},
                               {"Body_size", "0.9"}});
    EXPECT_FALSE(data.IsMale());
    EXPECT_EQ(data.Job, Shared::Player::Job::Soldier);
    EXPECT_EQ(data.Costume().Hair, "models/people/costumes/f_hair_bob");
    EXPECT_EQ(data.Costume().Beard, "");
    // Colours are counted from 0, so Body_color_1 is the middle one of three, and those not given
    // become black.
    EXPECT_EQ(data.Costume().BodyColor, (std::vector<std::string>{"000000", "112233", "000000"}));
    EXPECT_EQ(data.Costume().SkinColor, "F0BE94");
    EXPECT_FLOAT_EQ(data.Costume().BodySize, 0.9f);
}
