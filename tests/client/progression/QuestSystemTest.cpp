#include "progression/QuestSystem.h"

#include <gmock/gmock.h>

#include "core/Json.h"
#include "gamedata/Quests.h"
#include "messages/progression/Quest.h"
#include "net/Connections.h"
#include "progression/QuestCategory.h"
#include "progression/ToDoListSystem.h"
#include "progression/todos/ToDoCollection.h"
#include "tests/support/TestApp.h"
#include "ui/UIManager.h"

namespace {

using testing::ElementsAre;

class QuestSystem_ : public testing::Test {
protected:
    // The order matters: the listener is added before the categories are sent, so that it hears of
    // the one unreceived reward they report.
    QuestSystem_() {
        Yaml::QuestsYml::Initialize(std::make_shared<Yaml::QuestsYml>(Utils::Json::Read<Yaml::QuestsYml>(R"({
            "wood": {"category": "story", "subject": {"Wood": null}, "display_on_hud": true, "order": 2},
            "fire": {"category": "story", "subject": {"Fire": null}, "order": 1},
            "axe": {"category": "story", "subject": {"Axe": null}, "order": 1},
            "sea": {"category": "story", "chapter_subject": {"The sea": null}}})")));
        quests.QuestNotificationUpdated.Add([this](bool isOn) { hasNotification = isOn; });
        Handle(Messages::QuestCategories{
            {{.Category = "story", .Faction = Shared::Faction::FactionType::Lama, .UnreceivedCount = 1}}});
    }
    ~QuestSystem_() override { Connections::Reset(); }

    template <class T>
    void Handle(const T& message) {
        Connections::Frontend().Handle(message);
    }
    // Gives the ids in the order of the list. It dereferences the category, so "story" has to be
    // there.
    std::vector<std::string> Ids() {
        std::vector<std::string> ids;
        for (const auto& quest : quests.GetCategory("story")->GetQuestList())
            ids.push_back(quest.Id);
        return ids;
    }

    TestApp app;
    Logic::QuestSystem& quests = Logic::QuestSystem::Instance();
    bool hasNotification = false;
};

TEST_F(QuestSystem_, ListsWhatWaitsForItsRewardFirst) {
    auto& story = *quests.GetCategory("story");
    EXPECT_TRUE(hasNotification) << "the server says so before the list is there";
    // After the id come progress and target. Of the two quests at 1 of 5, fire goes first with
    // order 1 against 2 for wood. The id without game data is kept, at the end.
    const Messages::Quests list{"story", {{"fire", 1, 5}, {"wood", 1, 5}, {"axe", 3, 5}, {"unknown", 0, 5}}};
    // No quest in this list has reached its target, so the notification raised by the server's
    // count goes out.
    story.SetQuests(&list);
    EXPECT_THAT(Ids(), ElementsAre("axe", "fire", "wood", "unknown"));
    EXPECT_FALSE(story.HasNotification());

    // Progress 5 meets the target of 5 known from the list, so wood moves to the front although
    // the message itself says 99.
    Handle(Messages::NotifyQuestProceed{"wood", 5, 99, false});
    EXPECT_THAT(Ids(), ElementsAre("wood", "axe", "fire", "unknown"));
    EXPECT_TRUE(hasNotification);
    // Once its reward is taken, a quest drops behind all others, even the unknown one.
    Handle(Messages::QuestRewardResults{.Category = "story", .QuestId = "wood"});
    EXPECT_THAT(Ids(), ElementsAre("axe", "fire", "unknown", "wood"));
    EXPECT_FALSE(story.HasNotification());

    // The message replaces the whole set of categories instead of adding to it.
    Handle(Messages::QuestCategories{{{.Category = "daily"}, {}}});
    EXPECT_EQ(quests.GetCategory("story"), nullptr);
}

TEST_F(QuestSystem_, BeginsAChapterOnceThoughTheServerNamesItAfterEachCutLine) {
    std::vector<std::string> chapters;
    quests.ChapterStarted.Add([&](const std::string& quest) { chapters.push_back(quest); });
    // Both quests are sent twice, but only sea has a chapter_subject, so one event is expected in
    // all.
    for (int i = 0; i < 2; ++i)
        Handle(Messages::QuestStarted{"story", {{"sea", 0, 3}, {"wood", 0, 3}}});
    EXPECT_THAT(chapters, ElementsAre("sea"));
}

TEST_F(QuestSystem_, ListsQuestsAgainAfterACutLineWithoutMakingNewsOfThem) {
    app.Objects().Create("UIManager").AddComponent<UIManager>();  // no curtain hides the world
    auto& todos = ToDoListSystem::Instance();
    std::vector<bool> news;
    todos.Added.Add([&](ToDoCollection&, bool immediately) { news.push_back(!immediately); });
    for (int i = 0; i < 2; ++i) {
        // Emptying the list makes the second message list wood again. The listener notes the
        // opposite of "immediately", so true followed by false means news the first time and a
        // silent return the second.
        todos.RemoveAll();
        Handle(Messages::QuestStarted{"story", {{"wood", 1, 3}}});
        app.Run(1.5);
    }
    EXPECT_THAT(news, ElementsAre(true, false));
}

TEST_F(QuestSystem_, ShowsQuestsOnTheMainScreenUntilTheyAreDone) {
    auto& todos = ToDoListSystem::Instance();
    app.Run(2);
    // Only wood has display_on_hud in the data, so one collection comes of three quests. Its NPC
    // type follows from the faction given to the category in the fixture.
    Handle(Messages::QuestStarted{"story", {{"wood", 1, 3}, {"fire", 0, 3}, {"axe", 3, 3, true}}});
    app.Run(1.5);
    ASSERT_EQ(todos.CollectionCount(), 1);
    EXPECT_EQ(todos.GetCollection(0).Title, "Wood");
    EXPECT_EQ(todos.GetCollection(0).NPCType, NPCType::Lama);
    Handle(Messages::NotifyQuestProceed{"wood", 2, 3, false});
    EXPECT_EQ(todos.FindToDo("wood")->CurrentProgress, 2);
    Handle(Messages::NotifyQuestProceed{"wood", 3, 3, false});
    EXPECT_TRUE(todos.FindToDo("wood")->IsCompleted);
    app.Run(2.5);
    EXPECT_TRUE(todos.IsAllEmpty());
}
}
