/*
 * Packs small content folders and checks the returned index, the written bundles and the errors
 * for content that cannot be packed. WriteContent lays out the source files, PackAssets turns them
 * into a target folder, and FilesIn reads that folder back so that two runs can be compared byte
 * for byte.
 */
#include "tools/pack-assets/PackAssets.h"

#include "engine/assets/Bundle.h"
#include "engine/files/WholeFile.h"
#include "engine/files/ZipArchive.h"
#include "tests/support/TemporaryFolder.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

namespace fs = std::filesystem;

namespace {
// Expects a flat folder: a subfolder could not be read as a file, and the optional is dereferenced
// unchecked.
std::map<std::string, std::string> FilesIn(const fs::path& folder) {
    std::map<std::string, std::string> files;
    for (const auto& entry : fs::directory_iterator(folder))
        files[entry.path().filename()] = *engine::ReadFile(entry.path());
    return files;
}

// The references differ from the files on purpose: "models/raptor/BODY" has another case and no
// extension. Body.txt and body.prefab share a name but not a type, so both can live in one bundle.
void WriteContent(const fs::path& folder) {
    engine::ReplaceFile(folder / "Models/Raptor/body.prefab",
                        R"({"name": "Raptor", "skin": "Models/Skins/green.txt", "use": "Shared/bones"})");
    engine::ReplaceFile(folder / "Models/Raptor/Body.txt", "notes");
    engine::ReplaceFile(folder / "Models/Skins/green.txt", "green");
    engine::ReplaceFile(folder / "Stages/box.prefab", R"({"children": [{"use": "models/raptor/BODY"}]})");
    engine::ReplaceFile(folder / "Shared/bones.prefab", "{}");
    engine::ReplaceFile(
        folder / "bundles.json",
        R"({"preload": ["Shared"], "single": ["Stages"], "priorities": {"Models": 10, "Models/Skins": 600}})");
}
}

TEST(PackAssets, TurnsFoldersIntoBundlesAndTheirIndex) {
    const TemporaryFolder folder;
    WriteContent(folder.Path / "content");
    // A leftover that has to disappear: the comparison with the freshly made folder "again" at the
    // end would fail if it were still there.
    engine::ReplaceFile(folder.Path / "target/old.1.bundle", "from the last time");
    const AssetBundleInfoHolder index = PackAssets(folder.Path / "content", folder.Path / "target");

    // Raptor, Skins and the single box. Shared is preloaded and appears neither here nor among
    // raptor's dependencies, although body.prefab uses it.
    ASSERT_EQ(index.FileList.size(), 3u);
    const AssetBundleFileInfo& raptor = index.FileList[0];
    EXPECT_EQ(raptor.Name, "models$raptor.bundle");
    EXPECT_THAT(raptor.Dependencies, ElementsAre("models$skins.bundle"));
    // Raptor takes the 10 of Models, while Skins has an entry of its own, whose 600 wins over that
    // of the parent folder.
    EXPECT_EQ(raptor.Priority, 10);
    EXPECT_EQ(index.FileList[1].Priority, 600);
    EXPECT_EQ(index.FileList[2].Name, "stages$box.prefab.bundle");
    EXPECT_THAT(index.FileList[2].Dependencies, ElementsAre("models$raptor.bundle"));
    ASSERT_EQ(index.ItemList.size(), 4u);
    EXPECT_EQ(index.ItemList[1].Name, "models$raptor$body.prefab.bundle");
    EXPECT_FALSE(index.ItemList[3].SavePerDirectory);

    const auto files = FilesIn(folder.Path / "target");
    EXPECT_EQ(files.size(), 5u);
    // On disk the checksum stands between the name and the extension, unlike in the index.
    const std::string& bytes = files.at("models$raptor." + raptor.Crc + ".bundle");
    EXPECT_EQ(static_cast<int>(bytes.size()), raptor.Size);
    engine::Bundle bundle("raptor", std::make_unique<engine::ZipArchive>(bytes));
    // Asking for a string picks Body.txt rather than the prefab of the same name.
    EXPECT_EQ(*bundle.AssetStore::Load("body", engine::AssetTypeOf<std::string>()).As<std::string>(), "notes");

    // The same content gives the same bytes, whenever and in whatever order it was written.
    fs::remove_all(folder.Path / "content/Models");
    WriteContent(folder.Path / "content");
    PackAssets(folder.Path / "content", folder.Path / "again");
    EXPECT_EQ(FilesIn(folder.Path / "again"), files);
}

TEST(PackAssets, RefusesBrokenContentByFileAndPlace) {
    const std::pair<std::string, std::string> troubles[] = {
        {"{\n  \"name\": ", "Models/a.asset: line 2"},
        {"{}", "Models/a.json: has the name and type of Models/a.asset"}};
    for (const auto& [text, complaint] : troubles) {
        const TemporaryFolder folder;
        engine::ReplaceFile(folder.Path / "Models/a.asset", text);
        engine::ReplaceFile(folder.Path / "Models/a.json", "{}");
        try {
            PackAssets(folder.Path, folder.Path / "target");
            // FAIL returns from the test rather than throwing, so the handler below does not
            // swallow it.
            FAIL();
        } catch (const std::runtime_error& error) {
            EXPECT_THAT(error.what(), testing::StartsWith((folder.Path / complaint).string()));
        }
    }
}
