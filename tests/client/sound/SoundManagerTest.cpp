#include "sound/SoundManager.h"

#include <cmath>

#include "engine/assets/Assets.h"
#include "engine/files/WholeFile.h"
#include "engine/files/ZipArchive.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"
#include "engine/sound/SoundClip.h"
#include "engine/sound/SoundEngine.h"
#include "sound/SoundEventMaterialSwitch.h"
#include "tests/support/TestApp.h"

namespace {

std::string Bank(std::string_view event, float seconds) {
    engine::SoundClip clip;
    clip.Rate = 8000;
    clip.Samples.assign(static_cast<std::size_t>(8000 * seconds), 9000);
    return engine::WriteZip(
        {{"bank.json", "{\"" + std::string(event) + "\": {\"play\": \"a\"}}"}, {"a.ogg", clip.WriteOgg()}});
}

class SoundManager_ : public testing::Test {
protected:
    SoundManager_() {
        app.Objects().Create("sounds").AddComponent<SoundManager>();
        listener.AddComponent<engine::SoundListener>();
    }
    ~SoundManager_() override {
        SoundManager::ListenerObject = nullptr;
        engine::Assets::UseOwnFolders();
    }

    void Write(const std::string& file, const std::string& bytes) {
        const auto path = folder.Path / "SoundBanks/Windows" / file;
        std::filesystem::create_directories(path.parent_path());
        engine::ReplaceFile(path, bytes);
    }
    void Initialize(const std::string& index) {
        Write("SoundbanksInfo.json", index);
        engine::Assets::UseFolder(folder.Path);
        SoundManager::Instance()->Initialize();
        app.Frames(10);
    }
    auto State() { return SoundManager::Instance()->BankLoadState(); }

    TemporaryFolder folder;
    TestApp app;
    engine::SceneObject& listener = app.Objects().Create("player");
};

constexpr const char* Index = R"({"SoundBanksInfo": {"SoundBanks": [
    {"Language": "SFX", "ShortName": "Island", "Path": "Island", "IncludedEvents": [
        {"Name": "Wave", "ObjectPath": "\\Events\\Island\\Shore\\Wave"},
        {"Name": "Song", "ObjectPath": "\\Events\\Island\\Songs\\Song"}]},
    {"Language": "SFX", "ShortName": "Songs", "Path": "songs/all"},
    {"Language": "Klingon", "ShortName": "Shore", "Path": "Nowhere", "IncludedEvents": []}]}})";

TEST_F(SoundManager_, LoadsTheBankOfAnEventWhenItIsFirstWanted) {
    Write("Island.bytes", Bank("Wave", 0.3f));
    Write("songs/all.bytes", Bank("Song", 0.3f));
    EXPECT_EQ(SoundManager::PlayEvent("Wave", SoundPosition::Empty), 1u);
    Initialize(Index);
    ASSERT_EQ(State(), SoundBanksLoader::State::Loaded);
    EXPECT_TRUE(SoundManager::IsPrepared("wave"));
    EXPECT_TRUE(SoundManager::HasEvent("SONG"));
    EXPECT_FALSE(SoundManager::IsPrepared("Song")) << "its recordings lie in a bank without events";

    const auto song = SoundManager::PlayEvent("Song", SoundPosition::Chase(&listener));
    EXPECT_TRUE(SoundManager::IsPlaying(song)) << "it is about to";
    app.Run(0.2);
    EXPECT_TRUE(SoundManager::IsPlaying(song));
    app.Run(0.3);
    EXPECT_FALSE(SoundManager::IsPlaying(song));
    EXPECT_FALSE(SoundManager::HasEvent("Whale"));

    SoundManager::Instance()->ClearAll();
    EXPECT_EQ(State(), SoundBanksLoader::State::Clear);
    EXPECT_FALSE(SoundManager::HasEvent("Wave"));
}

TEST_F(SoundManager_, TellsWhenTheBanksAreBroken) {
    const std::pair<const char*, const char*> cases[] = {
        {"", "no index"},
        {R"({"SoundBanksInfo": {}})", "an empty index"},
        {Index, "a bank that is none"},
        {R"({"SoundBanksInfo": {"SoundBanks": [{"Language": "SFX", "ShortName": "A", "Path": "A",
             "IncludedEvents": [{"Name": "Wave", "ObjectPath": "\\Events\\Wave"}]}]}})",
         "an event without a bank"}};
    for (const auto& [index, what] : cases) {
        Write("Island.bytes", "no zip");
        Initialize(index);
        EXPECT_EQ(State(), SoundBanksLoader::State::LoadFailed) << what;
    }
}

TEST_F(SoundManager_, TakesTheOldestSoundOverWhenThereAreTooMany) {
    Write("Island.bytes", Bank("Wave", 2));
    Initialize(Index);
    std::vector<std::uint32_t> waves;
    for (int i = 0; i < 24; ++i) {
        waves.push_back(SoundManager::PlayEvent("Wave", SoundPosition::Empty, SoundSwitch::Empty, i == 0));
        app.Frame();
    }
    const auto one = SoundManager::PlayEvent("Wave", SoundPosition::Empty);
    EXPECT_TRUE(SoundManager::IsPlaying(one));
    EXPECT_TRUE(SoundManager::IsPlaying(waves[0])) << "nobody takes over an exclusive one";
    EXPECT_FALSE(SoundManager::IsPlaying(waves[1]));
    // The sound that was there before ends first. That must not end the new one.
    app.Run(1.9);
    EXPECT_TRUE(SoundManager::IsPlaying(one));
    SoundManager::StopEvent(one, 0);
    app.Frames(2);
    EXPECT_FALSE(SoundManager::IsPlaying(one));
}

TEST(SoundEventMaterialSwitch, KnowsTheGroundUnderEachFoot) {
    using Switch = SoundEventMaterialSwitch;
    using Biome = Switch::Biome;
    using Level = Switch::WaterDepthLevel;
    const std::tuple<Biome, Level, const char*> cases[] = {
        {Biome::River, Level::Waist, "RiverWaist"}, {Biome::Desert, Level::Land, "DesertLand"},
        {Biome::Lake, Level::Deep, "LakeSwim"},     {Biome::Lake, Level::Land, "LakeFoot"},
        {Biome::Lava, Level::Deep, "LavaFoot"},     {Biome::Invalid, Level::Land, "Invalid"},
        {static_cast<Biome>(8), Level::Land, ""},   {static_cast<Biome>(99), Level::Land, ""}};
    const Switch ground;
    for (const auto& [biome, level, state] : cases)
        EXPECT_EQ(ground.Get(biome, level).State, state);
}
}
