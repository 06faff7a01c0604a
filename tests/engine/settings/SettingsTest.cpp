/*
 * Checks that settings survive being written and read again, a process killed in the middle of
 * saving, and a damaged file. Each test works in a temporary folder and opens the same file anew
 * to see what really reached the disk. The log shows whether reading or saving went wrong.
 */
#include "engine/settings/Settings.h"

#include <csignal>
#include <limits>

#include <sys/wait.h>
#include <unistd.h>

#include "engine/files/WholeFile.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/TestApp.h"

using namespace engine;

TEST(Settings, ComeBackWithTheirKinds) {
    const TemporaryFolder folder;
    // The folder in between does not exist yet, so saving has to create it.
    const std::filesystem::path file = folder.Path / "deeper/settings.json";
    {
        // Nothing calls Save here: leaving the block has to write the file.
        Settings settings(file);
        settings.SetString("name", "곰 \"\\\n");
        // This byte is not valid UTF-8, and JSON has no number for the infinity below. Neither is
        // read back; they must not spoil the values around them.
        settings.SetString("broken text", "\xff");
        settings.SetInt("lowest", std::numeric_limits<std::int32_t>::min());
        // Has to stay a float although it has no fraction: asked for as an int it gives the
        // fallback 7.
        settings.SetFloat("whole", 2);
        settings.SetFloat("tenth", 0.1f);
        settings.SetFloat("highest", std::numeric_limits<float>::max());
        settings.SetFloat("endless", std::numeric_limits<float>::infinity());
    }
    const Settings settings(file);
    EXPECT_EQ(settings.GetString("name"), "곰 \"\\\n");
    EXPECT_EQ(settings.GetInt("lowest"), std::numeric_limits<std::int32_t>::min());
    EXPECT_EQ(settings.GetFloat("whole"), 2);
    EXPECT_EQ(settings.GetFloat("tenth"), 0.1f);
    EXPECT_EQ(settings.GetFloat("highest"), std::numeric_limits<float>::max());
    // another kind, or none at all
    EXPECT_EQ(settings.GetInt("whole", 7), 7);
    EXPECT_EQ(settings.GetString("lowest", "missing"), "missing");
    EXPECT_EQ(settings.GetString("unknown", "missing"), "missing");
}

TEST(Settings, LoseNothingWhenTheProcessDiesWhileSaving) {
    const TemporaryFolder folder;
    const std::filesystem::path file = folder.Path / "settings.json";
    Settings first(file);  // a busy machine may kill the process before its own first save
    first.SetString("long", std::string(200'000, '-'));
    first.Save();
    for (int round = 0; round < 5; ++round) {
        const pid_t saver = fork();
        if (saver == 0) {
            // The child saves without end and never returns into the test program; only the kill
            // below stops it, at whatever point it has reached.
            Settings settings(file);
            for (int i = 0;; ++i) {
                settings.SetString("long", std::string(200'000, static_cast<char>('a' + i % 26)));
                settings.Save();
            }
        }
        usleep(30'000);
        kill(saver, SIGKILL);
        // Waits until the child is really gone, so that nothing writes while the file is read.
        waitpid(saver, nullptr, 0);

        LogRecord log;
        // Each version has the same length, so any complete one will do, and a file cut short
        // would show.
        EXPECT_EQ(Settings(file).GetString("long").size(), 200'000u);
        EXPECT_EQ(log.Errors(), 0);
    }
}

TEST(Settings, SayWhatIsWrongWithTheirFileAndGoOn) {
    const TemporaryFolder folder;
    const std::filesystem::path file = folder.Path / "settings.json";
    // The text ends inside a string in its third line, which is the line the message has to name.
    const std::string broken = "{\n  \"volume\": 0.5,\n  \"name\": \"ca";
    ReplaceFile(file, broken);

    LogRecord log;
    Settings settings(file);
    EXPECT_EQ(log.Errors(), 1);
    EXPECT_TRUE(log.Has(file.string() + ": line 3")) << log.Entries[0].Text;
    EXPECT_EQ(ReadFile(file.string() + ".broken"), broken);

    // A save that fails is tried again.
    std::filesystem::create_directory(file.string() + ".new");
    // A folder now has the name of the file that saving writes first, so this save must fail.
    settings.SetInt("count", 1);
    settings.Save();
    EXPECT_TRUE(log.Has("Settings are not saved"));
    std::filesystem::remove(file.string() + ".new");
    // Nothing was set since the failure, so the value must still count as unsaved.
    settings.Save();
    EXPECT_EQ(Settings(file).GetInt("count"), 1);
}
