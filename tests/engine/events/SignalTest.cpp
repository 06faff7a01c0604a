/*
 * Checks what a signal does when its handlers change while it is being raised, and when their
 * owners are gone. Handlers write down what they hear, and the tests compare that record after
 * each raise.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/events/Signal.h"
#include "engine/objects/World.h"
#include "tests/support/TestApp.h"

namespace {

using namespace engine;
using testing::ElementsAre;

TEST(Signal, MayChangeWhileItIsRaised) {
    Signal<int> signal;
    std::vector<std::string> heard;
    // Declared ahead of the first handler, which captures it by reference, and given its value
    // only when the second one is added.
    Signal<int>::Id second = 0;
    signal.Add([&](int) {
        heard.push_back("first");
        signal.Remove(second);
        signal.Add([&](int) { heard.push_back("third"); });
    });
    second = signal.Add([&](int) { heard.push_back("second"); });
    // The second handler is removed before its turn and stays silent, and the third, added during
    // the raise, waits for the next one. The second raise adds yet another, which is not heard
    // there.
    signal(1);
    EXPECT_THAT(heard, ElementsAre("first"));
    signal(2);
    EXPECT_THAT(heard, ElementsAre("first", "first", "third"));
}

TEST(Signal, KeepsAHandlerAliveThatRemovesItself) {
    Signal<> signal;
    const auto held = std::make_shared<std::string>("kept");
    std::string heard;
    Signal<>::Id id = 0;
    id = signal.Add([held, &signal, &id, &heard] {
        // The handler goes on reading its captures after removing itself, so the signal must keep
        // it alive until it returns. The use count of 1 shows that it is let go afterwards.
        signal.Remove(id);
        heard = *held;
    });
    signal();
    EXPECT_EQ(heard, "kept");
    EXPECT_EQ(held.use_count(), 1);
}

class Hearer : public Component {
public:
    void Hear(int number) { Heard += number; }
    int Heard = 0;
};

TEST(Signal, SkipsOwnersThatAreGone) {
    TestApp app;
    Signal<int> signal;
    auto& listener = app.Objects().Create("listener").AddComponent<Hearer>();
    signal.Add(listener, &Hearer::Hear);
    signal(3);
    EXPECT_EQ(listener.Heard, 3);
    Destroy(listener.Object());
    app.Frame();
    // The owner is gone, so the handler is not called, and this raise also clears it from the
    // signal.
    signal(4);
    EXPECT_TRUE(signal.IsEmpty());
}
}
