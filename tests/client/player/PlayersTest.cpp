/*
 * Tests the players that a client shows, from the message that brings them in to the one that
 * takes them away. Receive hands messages straight to the frontend connection, without a server,
 * and runs a frame so that they take effect. Somebody builds a complete arrival, which the tests
 * then change through later messages or through ChangeCostume. Meshes and clothes need some frames
 * more, which is why the tests let a few pass before they look.
 */
#include <glm/geometric.hpp>

#include "engine/render/MeshRenderer.h"
#include "entities/ObjectManager.h"
#include "messages/entities/AppearPlayer.h"
#include "messages/entities/DisappearEntity.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"
#include "player/animation/PlayerAnimationClipManager.h"
#include "tests/support/TestApp.h"

namespace {

class Players : public testing::Test {
protected:
    Players() {
        // Both managers are reached through their Instance elsewhere, so they have to exist before
        // the first message comes.
        app.Objects().Create("registries").AddComponent<ObjectManager>().Object().AddComponent<PlayerManager>();
        app.Frame();
    }
    // The connections are shared by the whole program, so they are reset here, while the app, a
    // member, still exists.
    ~Players() override { Connections::Reset(); }

    template <class T>
    void Receive(const T& message) {
        Connections::Frontend().Handle(message);
        app.Frame();
    }
    static Messages::AppearPlayer Somebody(const char* id) {
        Messages::AppearPlayer message{.EntityId = id, .EntityType = 1001, .Name = "Ann"};
        // The parts of the message name their player too, and have to agree with it.
        message.Display.EntityId = message.Move.EntityId = message.Survival.EntityId = id;
        // This body decides two things the tests rely on: it is a woman's, and its hood covers the
        // hair.
        message.Display.Body = "models/people/costumes/f_body_hoody_01.prefab";
        message.Display.Hair = "models/people/costumes/f_hair_island";
        message.Move.Movements = {{.MotionName = "Barehand_Stand", .Path = {{{0, 0}, 0, 0}}}};
        // A life of 50 out of 100, so that she arrives alive.
        message.Survival.Life = std::make_shared<Gauge>(100.0f, 0.0f, Gauge::Nodes{{0, 50}});
        return message;
    }
    static PlayerManager& Manager() { return *PlayerManager::Instance(); }

    TestApp app;
};

TEST_F(Players, ComeChangeTheirLooksAndGo) {
    Receive(Somebody("ann"));
    PlayerBehavior* ann = Manager().GetPlayer("ann");
    ASSERT_TRUE(ann);
    EXPECT_FALSE(ann->IsMale);
    EXPECT_EQ(ann->GetName(), "Ann");
    EXPECT_TRUE(ann->IsAlive());

    // A PlayerDisplay is a message of its own, so a changed copy can be sent back in.
    Messages::PlayerDisplay display = ann->Display;
    display.Invisible = true;
    Receive(display);
    EXPECT_FALSE(ann->GetVisible());
    Manager().HideOtherPlayers(false);
    EXPECT_FALSE(ann->GetVisible()) << "nobody else makes an invisible player visible";

    int died = 0;
    ann->Died.Add(ann->Object(), [&](PlayerBehavior&) { ++died; });
    Messages::SurvivalUpdated dead{.EntityId = "ann"};
    // A gauge that stays at 0, which means death.
    dead.Updated["life"] = std::make_shared<Gauge>(100.0f, 0.0f, Gauge::Nodes{{0, 0}});
    Receive(dead);
    // More frames with the same empty gauge must not announce the death again.
    app.Frames(2);
    EXPECT_EQ(died, 1);

    Receive(Messages::DisappearEntity{.EntityId = "ann"});
    EXPECT_FALSE(ObjectManager::Instance()->FindObject("ann"));
}

TEST_F(Players, WearHoodsOverTheirHairAndHatsOnTop) {
    Receive(Somebody("ann"));
    PlayerBehavior& ann = *Manager().GetPlayer("ann");
    const auto isShown = [&](const char* part) {
        // A change of costume is not shown at once, so frames pass before the part is looked at.
        app.Frames(3);
        return ann.MeshObjectTransform()->FindPath(part)->OwnActive();
    };
    EXPECT_FALSE(isShown("Hair"));
    ann.ChangeCostume(CharacterCostume::CostumeType::Body, "models/people/costumes/f_body_hunter_01.prefab");
    EXPECT_TRUE(isShown("Hair"));
    // No hat has been put on yet, so the part is there but hidden.
    EXPECT_FALSE(isShown("Head"));
    ann.ChangeCostume(CharacterCostume::CostumeType::Head, "models/people/costumes/u_head_straw_02.prefab");
    EXPECT_TRUE(isShown("Head"));
    EXPECT_TRUE(ann.IsLoaded());
}

// As in a window that opens later.
TEST_F(Players, DressWhileTheyAreHidden) {
    Receive(Somebody("ann"));
    PlayerBehavior& ann = *Manager().GetPlayer("ann");
    engine::SceneObject& figure = *ann.MeshObjectTransform();
    figure.SetActive(false);
    ann.ChangeCostume(CharacterCostume::CostumeType::Hair, "models/people/costumes/f_hair_tail");
    app.Frames(3);
    figure.SetActive(true);
    // No frame runs after the figure is shown again, so the new hair has to be tied to its bones
    // by the time SetActive returns. Some bones may be null, hence the check before the name.
    const auto& bones = figure.FindPath("Hair")->Get<engine::SkinnedMeshRenderer>()->Bones;
    EXPECT_TRUE(std::ranges::any_of(bones, [](const auto& bone) { return bone && bone->Name == "Hair_Tail1"; }));
}

TEST_F(Players, MakeACrowd) {
    PlayerManager::MakePlayers(12, 500);
    app.Frames(5);
    const std::vector<PlayerBehavior*> crowd = Manager().GetPlayers();
    ASSERT_EQ(crowd.size(), 12u);
    for (const PlayerBehavior* player : crowd) {
        EXPECT_TRUE(player->IsLoaded()) << player->Display.Body;
        // They are placed within 500 of the origin; one unit is left for rounding.
        EXPECT_LT(glm::length(player->CurrentPosition()), 501);
    }
    const engine::SceneObject &one = crowd[0]->Object(), &other = crowd[1]->Object();
    const float apart = glm::distance(crowd[0]->CurrentPosition(), crowd[1]->CurrentPosition());
    // Only the radius of the second one is taken off, so the order of the two matters.
    EXPECT_NEAR(ObjectManager::GetDistanceWithTargetRadius(one, other), apart - crowd[1]->XRadius(), 0.1f);
}

TEST_F(Players, KnowAllMotionsThatTheirStatesName) {
    auto& clips = *PlayerAnimationClipManager::Instance();
    for (const char* state : {"Stand", "Run", "Water_Swim", "Water_Idle", "Rest", "Die", "Attack"})
        EXPECT_TRUE(clips.GetPlayerAnimationStateInfo(state)) << state;
    const auto* dying = clips.GetPlayerAnimationClipInfo("Barehand_Die");
    ASSERT_TRUE(dying);
    EXPECT_TRUE(dying->HasAnimTag(PlayerAnimationClipTag::Dead));
    // Clips are ranked by their tags, and dying has to outrank a jump.
    EXPECT_GT(clips.GetTagLevel(dying), clips.GetTagLevel(clips.GetPlayerAnimationClipInfo("Jump")));
    EXPECT_TRUE(clips.CheckClip(clips.GetPlayerAnimationClipInfo("Barehand_Run", "Run"), "Run Barehand_Run"));

    auto& walker = app.Objects().Create("walker").AddComponent<PlayerBehavior>();
    const auto* steps = clips.GetBlendTree("Barehand_BattleRun");
    ASSERT_TRUE(steps);
    // CalcBlendTreeClipWeight fills in the weights of entries that are already there, one for each
    // clip of the tree.
    std::vector<Player::Animation::PlayerAnimationBlendState> states(4);
    // The four clips stand a quarter turn apart, and an angle between two of them is shared by
    // both: 45 gives half to the first and half to the second. 315 lies between the fourth and the
    // first, so the circle has to close.
    const std::pair<float, std::array<float, 4>> mixes[] = {
        {0, {1, 0, 0, 0}}, {45, {.5f, .5f, 0, 0}}, {180, {0, 0, 1, 0}}, {315, {.5f, 0, 0, .5f}}};
    for (const auto& [angle, weights] : mixes) {
        walker.DirAngle = angle;
        PlayerAnimationClipManager::CalcBlendTreeClipWeight(*steps, walker, states);
        for (std::size_t i = 0; i < 4; ++i)
            EXPECT_FLOAT_EQ(states[i].Weight, weights[i]) << angle << ", clip " << i;
    }
}
}
