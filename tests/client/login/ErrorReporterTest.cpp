/*
 * Checks that an error goes out once, packed and signed with the key from the service address, and
 * that its text passes the scrubber first.
 */
#include "login/ErrorReporter.h"

#include "engine/files/Gzip.h"
#include "tests/support/TestApp.h"

TEST(ErrorReporter, SendsEachErrorOnceAndPacked) {
    TestApp app;
    ErrorReporter::ServiceAddress = "https://0a:1b@errors.test/42";
    EXPECT_TRUE(ErrorReporter::HandleLog({engine::LogLevel::Error, "the mast broke", {}}));
    // The same text again is turned down, so the list of sent requests below has one entry.
    EXPECT_FALSE(ErrorReporter::HandleLog({engine::LogLevel::Error, "the mast broke", {}}));
    ErrorReporter::ServiceAddress.clear();
    ASSERT_THAT(app.Http.Sent, testing::ElementsAre("POST /api/42/store/"));
    // These two bytes open every gzip stream.
    EXPECT_TRUE(app.Http.Last->Body.starts_with("\x1f\x8b"));
    EXPECT_THAT(*engine::FindHeader(app.Http.Last->Headers, "X-Sentry-Auth"), testing::HasSubstr("sentry_key=0a"));
}

TEST(ErrorReporter, SendsWhatTheScrubberLeaves) {
    TestApp app;
    ErrorReporter::ServiceAddress = "https://0a:1b@errors.test/42";
    // When the word is absent, find gives npos, and adding 1 wraps it to 0, which leaves the text
    // as it is.
    ErrorReporter::LogScrubber = [](const std::string& text) { return text.find("secret") + 1 ? "cleaned" : text; };
    ErrorReporter::CaptureMessage("a secret", ErrorReporter::Level::Debug);
    ErrorReporter::LogScrubber = nullptr;
    ErrorReporter::ServiceAddress.clear();
    EXPECT_EQ(app.Http.Last->Body, engine::Gzip("cleaned"));
}
