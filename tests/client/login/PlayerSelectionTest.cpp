/*
 * Checks that deleting a player is reported by what really happened at the gateway, even when its
 * answer is broken or an error. Each case runs in a fresh app with one fixed answer for the
 * deletion and one for the account list.
 */
#include "login/PlayerSelectionSystem.h"

#include "start/GameManager.h"
#include "tests/support/TestApp.h"

// An answer can be lost or broken after the gateway has done what it was asked for. Its list knows then.
TEST(PlayerSelection, ADeletionIsDoneWhenTheAnswerOrTheListSaysSo) {
    constexpr const char* Marked = R"({"players": [{"player_entity_id": "ada", "deletes_at": 7}]})";
    constexpr const char* Unmarked = R"({"players": [{"player_entity_id": "ada"}]})";
    // With a broken answer, the player's deletes_at in the list decides. If the list fails too,
    // the deletion counts as failed.
    struct {
        const char* Answer;
        int Status;
        const char* List;
        bool IsDone;
    } const cases[] = {{R"({"deletes_at": 7})", 200, Marked, true},
                       {R"({"deletes)", 200, Marked, true},
                       {"", 502, Marked, true},
                       {R"({"deletes)", 200, Unmarked, false},
                       {"", 403, Unmarked, false},
                       {"", 502, R"({"error": {"message": "busy"}})", false}};
    for (const auto& [answer, status, list, isDone] : cases) {
        TestApp app;
        GameManager::SetCluster("test", "http://gateway");
        app.Http.Answer("/players/ada", answer, status);
        // The third character tells a list of players from an error, and the status is set to
        // match.
        app.Http.Answer("/accounts", list, list[2] == 'p' ? 200 : 403);
        // The words are appended, so a callback that came twice would show.
        std::string heard;
        PlayerSelectionSystem::Instance().RequestDeletePlayer(
            {.PlayerEntityId = "ada"}, [&](bool isAccepted) { heard += isAccepted ? "done " : "failed "; });
        app.Frames(5);
        EXPECT_EQ(heard, isDone ? "done " : "failed ") << answer << ' ' << status << ' ' << list;
    }
}
