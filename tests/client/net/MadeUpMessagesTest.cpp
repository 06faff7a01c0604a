// Whatever a server or another player's changed client sends may cost that message, but never the game: every kind of
// message, filled with what no proper server sends, reaches a player who stands on the island with his screens open.
// They are the same ones each time. To try others: MADE_UP_SEED=5 ./test --gtest_filter='*MadeUp*'

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <ctime>
#include <fstream>

#include "engine/math/Random.h"
#include "engine/render/NullDevice.h"
#include "engine/text/Concat.h"
#include "engine/types/TextForm.h"
#include "engine/types/Type.h"
#include "messages/world/Session.h"
#include "net/AllMessages.h"
#include "net/Connections.h"
#include "tests/client/messages/Samples.h"
#include "tests/client/support/IslandTest.h"
#include "testservers/Buildings.h"
#include "ui/UIUtility.h"
#include "world/TerrainA6.h"

namespace {

using engine::Concat;

// Has to divide the work without gaps: the loop below steps by this number and the suite starts
// one share for each remainder.
constexpr int Shares = 8;  // that run side by side
constexpr int Rounds = 4;  // how often each kind of message comes

constexpr const char* Screens[] = {
    "Inventory",    "Chat",   "Mail",          "Faction", "Party", "Social", "Event",  "Market",     "Shop",
    "Emotion",      "Pet",    "Music",         "Config",  "Map",   "Clan",   "Skill",  "Character",  "Timeline",
    "Encyclopedia", "Recipe", "LearningGuide", "Quest",   "Menu",  "Estate", "Status", "Development"};

// Several scripts, signs that are joined or that no font has, markup, placeholders, and far too much.
const std::vector<std::string> Texts{"",
                                     "안녕🙂 반가워🙂",
                                     "👩‍👩‍👧‍👦 🏳️‍🌈 🇰🇷 👍🏽",
                                     "e\u0301\u0302\u0303 \u200D\u200D\uFE0F",
                                     "שלום עולם \u202Eمرحبا",
                                     "สวัสดีครับ",
                                     "नमस्ते क्षत्रिय",
                                     "島の暮らし、始まる",
                                     "\u0001\n\r\t\u2028 \uFFFF",
                                     "[size=9999]가[/size][FF0000][b]",
                                     "[_99999]나[_x1e30]",
                                     "{0} {1:을} {",
                                     "../../etc\\..",
                                     "ui://Inventory",
                                     "https://[",
                                     "-9223372036854775808",
                                     std::string(3000, 'W'),
                                     std::string(300, '\n')};

// Many of these lie at the edges of integer types or far outside them. 9007199254740993 is the
// first whole number that a double can't hold, so it becomes 9007199254740992. NAN is unequal even
// to itself and slips through plain range checks.
const std::vector<double> Numbers{0,
                                  1,
                                  2,
                                  3,
                                  5,
                                  10,
                                  72,
                                  40,
                                  100,
                                  14400,
                                  8000,
                                  1'700'000'000,
                                  -1,
                                  0.5,
                                  127,
                                  255,
                                  32768,
                                  65535,
                                  60000,
                                  2147483647,
                                  -2147483648.0,
                                  4294967295.0,
                                  9007199254740993.0,
                                  -9e18,
                                  1e30,
                                  -1e38,
                                  1e300,
                                  INFINITY,
                                  -INFINITY,
                                  NAN};

// Labels are laid out only where something is drawn.
struct WithDevice {
    engine::NullDevice Device;
};

// WithDevice comes first among the bases, so the device is there before the island is set up and
// goes only after it is torn down.
class MadeUpMessages : WithDevice, public OnTheIsland, public testing::WithParamInterface<int> {
protected:
    // Half of what is named is there.
    Temptations Tempting() const {
        Temptations tempting{Texts, Numbers};
        const auto add = [&](const std::string& known) {
            // Each known name goes in twice, to weigh against the made-up texts: nine names give
            // eighteen entries, as many as Texts has.
            tempting.Texts.push_back(known);
            tempting.Texts.push_back(known);
        };
        for (const auto& [id, look] : server->Looks)
            add(id);
        int left = 10;
        for (const auto& [id, building] : server->Buildings->All) {
            add(id);
            tempting.Numbers.push_back(building.Look.EntityType);
            // Counted after the building was added, so ten of them are taken.
            if (--left == 0)
                break;
        }
        return tempting;
    }

    // Sessions is checked as well because the test takes its first element.
    bool IsInTheGame() const {
        return Session::IsMainScene() && Session::IsReady() && Connections::Frontend().Connected() &&
               !server->Sessions.empty();
    }

    void Open(const char* screen) {
        app.Hold(engine::Key::Escape, TestApp::FrameTime);
        UIUtility::OpenUri("", Concat("ui://", screen));
    }
};
}

TEST_P(MadeUpMessages, NeverEndTheGame) {
    const char* wish = std::getenv("MADE_UP_SEED");
    // Without the variable, or with one that is no number, the seed is 0.
    const int seed = wish ? std::atoi(wish) : 0;
    const auto messages = AllMessages();
    const int count = Rounds * static_cast<int>(messages.size());
    // Each share writes a file of its own, since they run at the same time.
    std::ofstream sent(Concat(testing::TempDir(), "made-up-messages-", GetParam()));  // the last one is to blame
    const auto note = [&](const engine::Type& type, const void* message) {
        // std::endl also flushes, and the message is noted before it is sent. If the game crashes
        // on it, it is already in the file.
        sent << engine::TextForm(type, message) << std::endl;
    };
    // The lambda below holds this by reference, so it also sees the names that are collected after
    // a new start.
    Temptations tempting = Tempting();

    // Every other answer to what the game asks for is wrong in one place.
    const auto damage = [&](const engine::Type& type, const void* message) {
        const auto known = std::ranges::find(messages, &type, &MessageClass::Type);
        // An empty message tells the server to send its own answer unchanged. That is the case for
        // half of the answers by chance, and for types that are not in the list.
        if (known == messages.end() || engine::Random::Range(0, 2) == 0)
            return MessageClass::Message(nullptr, nullptr);
        auto damaged = known->Make();
        // The server's message is only lent to us, so a copy is spoiled and not the original.
        engine::CopyValue(type, damaged.get(), message);
        Spoil(type, damaged.get(), tempting);
        note(type, damaged.get());
        return damaged;
    };

    // Share 3 takes the messages 3, 11, 19 and so on. As i runs through the list Rounds times,
    // each kind comes up again under another i and so with another seed.
    for (int i = GetParam(), turn = 0; i < count; i += Shares, ++turn) {
        const MessageClass& message = messages[static_cast<std::size_t>(i) % messages.size()];
        if (message.Type == &Messages::Evicted::Reflection || message.Type == &Messages::Emigrated::Reflection)
            continue;  // they end the stay, as they should
        // An earlier message may have thrown the player out. The names are collected again because
        // the new start brings other entities.
        if (!IsInTheGame()) {
            SetUp();
            tempting = Tempting();
        }
        // Seeded for each message and after any new start, so what is made up does not depend on
        // the random numbers used before. With seed 5, message 12 gets 5,000,027.
        engine::Random::Seed(static_cast<std::uint64_t>(seed) * 1'000'003 + static_cast<std::uint64_t>(i));
        const auto made = message.Make();
        FillWithSamples(*message.Type, made.get(), &tempting);
        note(*message.Type, made.get());
        auto& session = *server->Sessions.front();
        session.SendBytes(session.Frame(*message.Type, made.get()));

        // Set before a screen is opened, so that the answers to its requests can be damaged too.
        server->Replace = damage;
        // A new screen comes every ten turns, and each share begins at another one: at turn 20,
        // share 3 opens Screens[5], which is Social.
        if (turn % 10 == 0)
            Open(Screens[static_cast<std::size_t>(turn / 10 + GetParam()) % std::size(Screens)]);
        // std::clock measures processor time, so waiting for the other shares does not count.
        const std::clock_t start = std::clock();
        Wait(2 * TestApp::FrameTime);
        // Taken back before the next turn, where SetUp may need proper answers, and before the
        // check, which leaves the test when it fails.
        server->Replace = nullptr;
        // Whole seconds are compared, so anything below ten passes. A message that makes the game
        // work for longer counts as ending it.
        ASSERT_LT((std::clock() - start) / CLOCKS_PER_SEC, 10) << engine::TextForm(*message.Type, made.get());
    }
}

// The range starts at 0 and ends before Shares, which gives every remainder the loop needs.
INSTANTIATE_TEST_SUITE_P(Share, MadeUpMessages, testing::Range(0, Shares));
