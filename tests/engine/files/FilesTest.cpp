/*
 * Opens, lists and creates files below one root folder and checks that no path leads out of it.
 * The first test goes through the open modes and the listing, the second tries paths and symbolic
 * links that point elsewhere. Relative paths may use either slash, and opening for writing makes
 * the folders in between.
 */
#include "engine/files/Files.h"

#include "engine/files/WholeFile.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/TestApp.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace fs = std::filesystem;

TEST(Files, MakeTheFoldersOnTheWayAndKeepWhatWasWritten) {
    const TemporaryFolder folder;
    const Files files(folder.Path / "data");
    // A folder that does not exist lists as empty instead of failing.
    EXPECT_THAT(files.List("Players/Music", "*.mid"), IsEmpty());

    *files.Open("Players/Music/b.mid") << "first";
    *files.Open("Players\\Music\\a.mid", Files::Mode::CreateNew) << "second";
    *files.Open("Players/Music/Old/c.mid") << "third";
    *files.Open("Players/Music/note.txt") << "no song";

    const fs::path music = files.MakeFolder("Players/Music");
    EXPECT_THAT(files.List("Players/Music", "*.mid"), ElementsAre(music / "a.mid", music / "b.mid"));
    // The list is sorted by whole path when it goes into subfolders, so "Old/c.mid" comes before
    // "a.mid".
    EXPECT_THAT(files.List("Players/Music", "*.mid", true),
                ElementsAre(music / "Old/c.mid", music / "a.mid", music / "b.mid"));

    std::string text;
    *files.Open("Players\\Music/b.mid") >> text;
    EXPECT_EQ(text, "first");
    // Create empties a file that exists, CreateNew refuses it, and Open refuses one that is
    // missing. The last path fails because b.mid is a file and cannot hold another.
    files.Open("Players/Music/b.mid", Files::Mode::Create);
    EXPECT_EQ(ReadFile(music / "b.mid"), "");
    EXPECT_FALSE(files.Open("Players/Music/b.mid", Files::Mode::CreateNew));
    EXPECT_FALSE(files.Open("Players/Music/none.mid", Files::Mode::Open));
    EXPECT_FALSE(files.Open("Players/Music/b.mid/x"));
}

// Song names and ids from other players end up in paths.
TEST(Files, NeverLeaveTheirFolder) {
    const TemporaryFolder folder;
    const Files files(folder.Path / "data");
    ReplaceFile(folder.Path / "secret", "untouched");
    // The links lead to a folder outside, to a file outside and to a name that does not exist yet.
    // Opening the last for writing would create the file "new" outside the root.
    fs::create_directory_symlink(folder.Path, files.Folder() / "out");
    fs::create_symlink(folder.Path / "secret", files.Folder() / "file");
    fs::create_symlink(folder.Path / "new", files.Folder() / "dangling");

    const std::string bad[] = {"../secret",  "a/../../secret", "a\\..\\..\\secret", (folder.Path / "secret").string(),
                               "out/secret", "file",           "dangling",          ".."};
    for (const std::string& path : bad) {
        LogRecord log;
        // Create is the harshest mode to try: if a path got through, the secret would be emptied
        // or a new file would appear, which the checks below would notice.
        EXPECT_FALSE(files.Open(path, Files::Mode::Create)) << path;
        ASSERT_EQ(log.Entries.size(), 1u) << path;
        EXPECT_TRUE(log.Has("Cannot open \"" + path + "\": ")) << log.Entries[0].Text;
    }
    // Open logs a bad path and returns nothing, while MakeFolder and List throw.
    EXPECT_THROW(files.MakeFolder("../made"), BadPath);
    EXPECT_THROW(files.List("out", "*"), BadPath);
    EXPECT_EQ(ReadFile(folder.Path / "secret"), "untouched");
    EXPECT_FALSE(fs::exists(folder.Path / "new"));
    EXPECT_FALSE(fs::exists(folder.Path / "made"));

    // Links as such are allowed; what counts is that the target lies within the root.
    fs::create_directory(files.Folder() / "real");
    fs::create_directory_symlink(files.Folder() / "real", files.Folder() / "within");
    EXPECT_TRUE(files.Open("within/file"));
}
