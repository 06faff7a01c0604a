/*
 * Checks how log entries reach their subscribers: on the main thread, in the order of writing, and
 * even while a subscriber writes, throws or leaves. Errors and caught exceptions must also carry a
 * stack that leads to their origin. LogRecord gathers what is delivered during a test.
 */
#include "engine/log/Log.h"

#include <stdexcept>
#include <thread>

#include "engine/threads/MainThread.h"
#include "tests/support/TestApp.h"

using namespace engine;
using testing::HasSubstr;
using testing::StartsWith;

namespace {
// Inlined, the function might have no frame of its own, and the test looks for its name in the
// stack.
[[gnu::noinline]] void BreakTheOven() {
    throw std::runtime_error("the oven is cold");
}
[[gnu::noinline]] void TryToBake() {
    try {
        BreakTheOven();
    } catch (...) {
        Log::CurrentException("Baking");
    }
}
}

TEST(Log, ReachesSubscribersOnTheMainThreadInTheOrderOfWriting) {
    LogRecord log;
    std::thread([] {
        Log::Warning("from elsewhere");
        Log::Info("and more");
    }).join();
    EXPECT_TRUE(log.Entries.empty());
    // Writing on the main thread first delivers what other threads left waiting, which keeps the
    // order.
    Log::Info("from here");
    ASSERT_EQ(log.Entries.size(), 3u);
    EXPECT_EQ(log.Entries[0].Text, "from elsewhere");
    EXPECT_EQ(log.Entries[2].Text, "from here");
    MainThread::RunPosted();
    // The entries have been delivered already and must not come a second time.
    EXPECT_EQ(log.Entries.size(), 3u);
}

TEST(Log, LetsSubscribersWriteFailAndLeave) {
    LogRecord log;
    Log::Subscription second = 0;
    const Log::Subscription first = Log::Subscribe([&](const Log::Entry& entry) {
        if (entry.Text == "start") {
            // The second subscriber leaves while "start" is being handed round, and must not get
            // even that entry.
            Log::Unsubscribe(second);
            Log::Info("answer");
            throw std::runtime_error("broken subscriber");
        }
    });
    second = Log::Subscribe([](const Log::Entry&) { FAIL() << "it has left"; });
    Log::Info("start");
    MainThread::RunPosted();
    Log::Unsubscribe(first);
    EXPECT_TRUE(log.Has("answer"));
    EXPECT_TRUE(log.Has("broken subscriber"));
}

// Reports are told apart by their stacks, so that of an exception has to lead to its `throw`, not to the handler.
TEST(Log, TellsWhereErrorsAndExceptionsComeFrom) {
    LogRecord log;
    Log::Error("the oven smokes");
    TryToBake();
    Log::Warning("no stack for this");
    ASSERT_EQ(log.Entries.size(), 3u);
    EXPECT_THAT(log.Entries[0].Stack.Text(), HasSubstr("TellsWhereErrorsAndExceptionsComeFrom"));
    EXPECT_EQ(log.Entries[1].Text, "Baking: the oven is cold");
    EXPECT_THAT(log.Entries[1].Stack.Text(), StartsWith("(anonymous namespace)::BreakTheOven"));
    EXPECT_TRUE(log.Entries[2].Stack.IsEmpty());
}
