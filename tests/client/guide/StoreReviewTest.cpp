/*
 * Asks for a store review and looks whether the guide turned to "ask_review", first with the time
 * of the last request and then with the stored answer in the way.
 */
#include "guide/StoreReview.h"

#include "core/Preferences.h"
#include "guide/GuideEvent.h"
#include "guide/PlayGuideSystem.h"
#include "tests/support/TestApp.h"

namespace {
struct AskedForAReview : testing::Test {
    TestApp app;
    PlayGuideSystem& guide = PlayGuideSystem::Instance();

    AskedForAReview() {
        StoreReview::LoadStorage({});
        guide.Initialize(Shared::Region::Role::Rural, {});
    }
    // Reads the current event before the guide is initialised anew; that clears the question, so
    // the next call can't mistake an old one for its own.
    bool IsAsked() {
        StoreReview::Request();
        const bool isAsked = guide.GetCurrentEvent()->Name == "ask_review";
        guide.Initialize(Shared::Region::Role::Rural, {});
        return isAsked;
    }
};
}

TEST_F(AskedForAReview, OnceADay) {
    EXPECT_TRUE(IsAsked());
    EXPECT_FALSE(IsAsked());
    constexpr const char* LongAgo = "116444736000000000";  // the first moment of 1970
    Preferences::SetString("last_store_review", LongAgo);
    EXPECT_TRUE(IsAsked());
}

TEST_F(AskedForAReview, NeverAgainOnceItIsWritten) {
    // One byte counts as an answer even when it is zero; only an empty value leaves the question
    // open.
    StoreReview::LoadStorage({{"store_review", {0}}});
    EXPECT_FALSE(IsAsked());
    StoreReview::LoadStorage({{"store_review", {}}});  // no answer
    EXPECT_TRUE(IsAsked());
}
