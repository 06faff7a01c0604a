/*
 * Checks that posted work waits for RunPosted, runs in the order of posting, and that one post
 * that throws doesn't take the next with it.
 */
#include "engine/threads/MainThread.h"

#include <stdexcept>
#include <thread>

#include "engine/log/Log.h"

using namespace engine;

TEST(MainThread, RunsPostsOfOtherThreadsInTheirOrderAndNewOnesAFrameLater) {
    std::string order;
    // Joining first makes sure that both posts are queued, and that no two threads touch the
    // string at once.
    std::thread([&] {
        MainThread::Post([&] {
            order += MainThread::IsCurrent() ? "a" : "?";
            MainThread::Post([&] { order += "c"; });
        });
        MainThread::Post([&] { order += "b"; });
    }).join();
    MainThread::RunPosted();
    EXPECT_EQ(order, "ab");
    MainThread::RunPosted();
    EXPECT_EQ(order, "abc");
}

TEST(MainThread, GoesOnAfterAPostThatThrows) {
    Log::PrintToStandardError(false);
    bool isReached = false;
    MainThread::Post([] { throw std::runtime_error("broken"); });
    MainThread::Post([&] { isReached = true; });
    MainThread::RunPosted();
    Log::PrintToStandardError(true);
    EXPECT_TRUE(isReached);
}
