/*
 * Loads assets from a temporary folder and checks how path and type together choose the file, how
 * long loaded assets are shared, and what is logged when a file cannot be read. Each test writes
 * its files, points the asset system at the folder and loads by path. A reflected struct with an
 * enum stands for the program's own types, so JSON fields are filled by name.
 */
#include "engine/assets/Assets.h"

#include <rapidjson/document.h>

#include "engine/files/WholeFile.h"
#include "engine/types/Json.h"
#include "engine/types/Reflect.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/TestApp.h"

using namespace engine;

namespace {
enum class Mood { Calm, Wild };
REFLECTED_ENUM(Mood)
REFLECT_ENUM(Mood, Calm, Wild)

struct Beast {
    int LegCount = 0;
    Mood Usually = Mood::Calm;
    REFLECTED
};
REFLECT(Beast, LegCount, Usually)

// The program's assets are those of the test; afterwards the real ones are back.
struct OwnAssets : TemporaryFolder {
    // The asset folders are global, so they are put back in the destructor, which runs before the
    // folder's own base class is destroyed.
    void Use() const { Assets::UseFolder(Path); }
    ~OwnAssets() { Assets::UseOwnFolders(); }
};
}

TEST(Assets, AreFoundByPathAndTypeAndShared) {
    const OwnAssets folder;
    ReplaceFile(folder.Path / "resources/client_version.txt", "1.2");
    // A field may be written as "leg_count" or by its exact name, and an enum by the name of its
    // value.
    ReplaceFile(folder.Path / "resources/Beasts/raptor.json", R"({"leg_count": 2, "Usually": "Wild"})");
    ReplaceFile(folder.Path / "resources/Beasts/raptor.txt", "quick");
    ReplaceFile(folder.Path / "resources/Beasts/ant.asset", R"({"type": "Beast", "LegCount": 6})");
    // The length is given because the text begins with a zero byte, which would otherwise end it
    // at once.
    ReplaceFile(folder.Path / "resources/Colors/skin.raw", std::string("\0\xff", 2));
    ReplaceFile(folder.Path / "scenes/Title.json", "[1]");
    folder.Use();

    const auto version = Assets::Load<std::string>("client_version");
    EXPECT_EQ(*version, "1.2");
    EXPECT_EQ(*Assets::Load<std::string>("Colors/skin.raw"), std::string("\0\xff", 2));
    EXPECT_EQ(Assets::Load<JsonDocument>("scenes/Title")->Root().Size(), 1u);
    // The case of the path does not matter, and the type chooses between raptor.json and
    // raptor.txt.
    EXPECT_EQ(Assets::Load<Beast>("beasts/Raptor")->Usually, Mood::Wild);
    EXPECT_EQ(*Assets::Load<std::string>("Beasts/raptor"), "quick");
    EXPECT_EQ(*Assets::Load<std::string>("scenes/Title"), "[1]");
    // The only file of this name is a .txt, which does not count as a JSON document.
    EXPECT_FALSE(Assets::Load<JsonDocument>("client_version"));
    EXPECT_FALSE(Assets::Load<Beast>("Beasts/whale"));

    const auto beasts = Assets::LoadAll<Beast>("Beasts");
    // The two are ant.asset and raptor.json, in the order of their names, so the ant with its six
    // legs comes first. The .txt is no Beast.
    ASSERT_EQ(beasts.size(), 2u);
    EXPECT_EQ(beasts[0]->LegCount, 6);

    // Only assets that nobody holds are dropped: the version is still held above and stays "1.2",
    // while the title was a temporary and is read again with two elements.
    Assets::DropUnused();
    ReplaceFile(folder.Path / "resources/client_version.txt", "1.3");
    ReplaceFile(folder.Path / "scenes/Title.json", "[1, 2]");
    EXPECT_EQ(Assets::Load<std::string>("client_version"), version);  // still in use
    EXPECT_EQ(Assets::Load<JsonDocument>("scenes/Title")->Root().Size(), 2u);
}

TEST(Assets, NameTheFileAndThePlaceOfWhatIsWrong) {
    const OwnAssets folder;
    ReplaceFile(folder.Path / "resources/cut.json", "{\n \"leg_count\": ");
    ReplaceFile(folder.Path / "resources/odd.json", R"({"leg_count": "many"})");
    ReplaceFile(folder.Path / "resources/other.asset", R"({"type": "Tree"})");
    folder.Use();

    // A syntax error is placed by its line, a wrong value by its field as spelled in the file.
    const std::pair<std::string, std::string> broken[] = {
        {"cut", "cut.json: line 2"}, {"odd", "odd.json: leg_count: "}, {"other", "other.asset: type: "}};
    for (const auto& [path, complaint] : broken) {
        LogRecord log;
        EXPECT_FALSE(Assets::Load<Beast>(path));
        // Exactly one entry is allowed, so a failure may not be reported a second time by an outer
        // layer.
        ASSERT_EQ(log.Entries.size(), 1u) << path;
        EXPECT_TRUE(log.Has((folder.Path / "resources" / complaint).string())) << log.Entries[0].Text;
    }
}
