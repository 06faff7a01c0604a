/*
 * Tests how Question fetches a body over HTTP, reads it into a reflected type and asks again after
 * a failure. TestApp supplies the prepared answers and counts requests in Sent, while Run lets the
 * pauses between attempts pass. The outcome and the value read arrive together in one callback.
 */
#include "core/Question.h"

#include "tests/support/TestApp.h"

using Utils::Question;
using enum Question::Outcome;

namespace {
struct Neighbour {
    std::string EntityId;
    int Level = 0;
    REFLECTED
};
// An answer without EntityId fails, though an empty one is accepted. Level may be left out, but a
// value of the wrong type fails the whole answer.
REFLECT(Neighbour, (EntityId, Required), Level)

class Question_ : public testing::Test {
protected:
    Question_() {
        Question::Unanswered.Clear();
        Question::Unanswered.Add([this] { ++complaints; });
    }
    // Unanswered is shared by the whole program and its listener holds this fixture, so it has to
    // go before the fixture does.
    ~Question_() override { Question::Unanswered.Clear(); }

    // Forgets earlier results and requests, so counts start from zero for every question; prepared
    // answers stay.
    void Ask(Question::Options options = {}) {
        heard.clear();
        app.Http.Sent.clear();
        Question::Ask<Neighbour>(
            "http://gateway/players/ada",
            [this](const Question& question, const Neighbour& neighbour) {
                heard.emplace_back(question.Result(), neighbour.EntityId);
            },
            options);
    }

    TestApp app;
    std::vector<std::pair<Question::Outcome, std::string>> heard;
    int complaints = 0;
};
}

TEST(Answers, TakeNothingBrokenForAnAnswer) {
    constexpr std::string_view good = R"({"entity_id": "ada", "level": 3})";
    struct Case {
        std::string_view Body;
        int Status;
        Question::Outcome Result;  // of the first answer; what failed is asked again
        std::string_view Id;
    };
    const Case cases[] = {
        {good, 200, Read, "ada"},
        {R"({"EntityId": "bo"})", 200, Read, "bo"},
        {R"({"entity_id": ""})", 200, Read, ""},
        {"", 404, Absent, ""},
        {"", 200, Failed, "ada"},
        {"{}", 200, Failed, "ada"},
        {"[]", 200, Failed, "ada"},
        {"null", 200, Failed, "ada"},
        {good.substr(0, good.size() / 2), 200, Failed, "ada"},
        {R"({"entity_id": "ada", "level": "high"})", 200, Failed, "ada"},
        {R"({"entity_id": ["ada"]})", 200, Failed, "ada"},
        {R"({"entity_id": null})", 200, Failed, "ada"},
        {"<html>Sign in to the hotel's network</html>", 200, Failed, "ada"},
        {good, 502, Failed, "ada"},
    };
    for (const auto& [body, status, result, id] : cases) {
        TestApp fresh;
        fresh.Http.Answer("/players", body, status);
        // The answer above is served first and this one next. A rejected body therefore shows as
        // two requests that end with "ada", while a body that is read, or a 404, settles the
        // matter with one.
        fresh.Http.Answer("/players", good);
        std::string found = "nothing yet";
        Question::Outcome outcome = Pending;
        Question::Ask<Neighbour>("http://gateway/players/ada",
                                 [&](const Question& question, const Neighbour& neighbour) {
                                     outcome = question.Result();
                                     found = neighbour.EntityId;
                                 },
                                 {});
        fresh.Run(1);
        EXPECT_EQ(outcome, result == Failed ? Read : result) << body;
        EXPECT_EQ(found, id) << body;
        EXPECT_EQ(fresh.Http.Sent.size(), result == Failed ? 2u : 1u) << body;
    }
}

TEST_F(Question_, IsAskedWithGrowingPausesAndTellsWhoWaits) {
    app.Http.Answer("/players", "", 502);
    Ask();
    app.Run(1);
    EXPECT_EQ(app.Http.Sent.size(), 2u);
    // The attempts thin out: two within the first second, but just five by the tenth, when the
    // question gives up and reports Failed.
    app.Run(9);
    EXPECT_EQ(app.Http.Sent.size(), 5u);
    EXPECT_THAT(heard, testing::ElementsAre(std::pair(Failed, "")));
    EXPECT_EQ(complaints, 0) << "nobody looks";

    // Such a question never reports failure to its callback. Because somebody waits for it,
    // Unanswered is raised instead, once and not per attempt. Fewer than 12 requests in 60 seconds
    // show that the pauses keep long.
    Ask({.NeverEnds = true, .IsAwaited = true});
    app.Run(60);
    EXPECT_TRUE(heard.empty());
    EXPECT_EQ(complaints, 1);
    EXPECT_LT(app.Http.Sent.size(), 12u);
    app.Http.Answer("/players", R"({"entity_id": "ada"})");
    // Long enough to cover the pause that is under way, so the next attempt finds the good answer.
    app.Run(25);
    EXPECT_THAT(heard, testing::ElementsAre(std::pair(Read, "ada")));
}

TEST_F(Question_, EndsWhenTheGatewayRefusesOrTheGameGoesBackToTheTitle) {
    // An error message in the body makes this a refusal that ends the question within a few
    // frames, unlike the bare 502, which is retried.
    app.Http.Answer("/players", R"({"error": {"message": "점검 중입니다."}})", 503);
    Ask();
    app.Frames(3);
    EXPECT_THAT(heard, testing::ElementsAre(std::pair(Failed, "")));

    app.Http.Fail("/players");
    Ask({.NeverEnds = true});
    app.Frames(3);
    // Ends even a question with NeverEnds: its callback hears Failed once and no second request
    // follows.
    app.Http.AbortAll();
    app.Run(5);
    EXPECT_THAT(heard, testing::ElementsAre(std::pair(Failed, "")));
    EXPECT_EQ(app.Http.Sent.size(), 1u);
}
