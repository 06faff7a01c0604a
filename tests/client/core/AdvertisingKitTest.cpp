/*
 * Checks AdvertisingKit through a fake kit that writes what reaches it into the list told. The
 * fixture empties that list, installs the fake and sets an account before a test runs, then takes
 * kit and account away again.
 */
#include "core/AdvertisingKit.h"

#include <stdexcept>
#include <string>
#include <vector>

#include <gmock/gmock.h>

#include "core/Session.h"
#include "engine/text/Concat.h"
#include "tests/support/TestApp.h"

using engine::Concat;
using testing::ElementsAre;

namespace {
std::vector<std::string> told;
// While this is true, TrackingEvent throws before it records the name. The fixture doesn't reset
// it, so a test that raises it has to lower it again.
bool isBroken = false;

struct Kit : IAdvertisingKit {
    void SetUserId(std::string_view) override {}
    void SetUserCohortVariable(int, std::string_view) override {}
    void CreatePlacement(std::string_view) override {}
    void TrackEvent(std::string_view category, std::string_view name, std::string_view account, std::int64_t) override {
        told.push_back(Concat(account, ' ', category, ' ', name));
    }
    void TrackingEvent(std::string_view name) override {
        if (isBroken)
            throw std::runtime_error("no connection");
        told.emplace_back(name);
    }
};

struct Advertising : testing::Test {
    TestApp app;
    Advertising() {
        told.clear();
        AdvertisingKit::UseKit(std::make_unique<Kit>());
        Session::AccountId = "robin";
    }
    ~Advertising() override {
        AdvertisingKit::UseKit(nullptr);
        Session::AccountId.clear();
    }
};
}

TEST_F(Advertising, HearsOfEachStepOnceForAnAccount) {
    // The second robin adds nothing to told, whereas danbi, a new account, gets both entries:
    // three rounds leave four. RaiseEventWithGuide still returns true for the repeat.
    for (const char* account : {"robin", "robin", "danbi"}) {
        Session::AccountId = account;
        AdvertisingKit::TrackEvent("Prologue", "Skipped");
        EXPECT_TRUE(AdvertisingKit::RaiseEventWithGuide("explain_urban"));
    }
    EXPECT_FALSE(AdvertisingKit::RaiseEventWithGuide("hello"));
    EXPECT_THAT(told, ElementsAre("robin Prologue Skipped", "07. Enter Civilized Islands", "danbi Prologue Skipped",
                                  "07. Enter Civilized Islands"));
}

TEST_F(Advertising, NeverDisturbsTheGameAndIsToldAgainWhatItMissed) {
    isBroken = true;
    EXPECT_NO_THROW(AdvertisingKit::TrackingEvent("01. QPSN Init"));
    isBroken = false;
    // The same name must get through now: a send that threw may not be remembered as done.
    AdvertisingKit::TrackingEvent("01. QPSN Init");
    EXPECT_THAT(told, ElementsAre("01. QPSN Init"));
}
