/*
 * Checks the client's side of combat with messages made by hand: battle states, warnings on the
 * ground, the sorting of damage results and the text for the dead. Messages go in through the
 * fixture's Receive; those dated by the server take effect only once the clock has reached EventAt
 * and the connection is processed, which Wait sees to. The fixture puts two players, "me" and
 * "ann", into the registries, and Session::PlayerId makes "me" the local one.
 */
#include "combat/AreaOfEffectVisualizer.h"
#include "combat/CombatSystem.h"
#include "combat/DamageIndicator.h"
#include "core/Session.h"
#include "engine/app/Time.h"
#include "entities/ObjectManager.h"
#include "messages/entities/AppearPlayer.h"
#include "messages/entities/Battle.h"
#include "messages/entities/Damage.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"
#include "player/fights/DamageEffectManager.h"
#include "player/fights/DeathActionDescriptor.h"
#include "tests/support/TestApp.h"

namespace {

using Shared::Battle::DamageEffects;
using Shared::Battle::DamageResult;
using State = CombatSystem::State;

class Combat : public testing::Test {
protected:
    Combat() {
        // Has to be set before the players appear, so that "me" is known as the local player on
        // arrival.
        Session::PlayerId = "me";
        app.Objects().Create("registries").AddComponent<ObjectManager>().Object().AddComponent<PlayerManager>();
        CombatSystem::Instance();
        app.Frame();
        for (const char* id : {"me", "ann"})
            Receive(Somebody(id));
    }
    ~Combat() override {
        Session::PlayerId.clear();
        Connections::Reset();
    }

    // Handles the message as if it had just come in and lets one frame pass, so what isn't dated
    // ahead can be checked right after.
    template <class T>
    void Receive(const T& message) {
        Connections::Frontend().Handle(message);
        app.Frame();
    }
    // Display, Move and Survival carry an entity id of their own, and all of them must name the
    // same player as the message does.
    static Messages::AppearPlayer Somebody(const std::string& id) {
        Messages::AppearPlayer message{.EntityId = id, .EntityType = 1001, .Name = id};
        message.Display.EntityId = message.Move.EntityId = message.Survival.EntityId = id;
        message.Display.Body = "models/people/costumes/f_body_hoody_01.prefab";
        message.Display.Hair = "models/people/costumes/f_hair_island";
        message.Move.Movements = {{.MotionName = "Barehand_Stand", .Path = {{{0, 0}, 0, 0}}}};
        message.Survival.Life = std::make_shared<Gauge>(100.0f, 0.0f, Gauge::Nodes{{0, 50}});
        return message;
    }
    // What the server has dated happens when the line is looked at.
    void Wait(double seconds) {
        app.Run(seconds);
        Connections::Frontend().Process();
        app.Frame();
    }
    // The buffered server time is the clock that EventAt is held against, so the dates in the
    // tests are reckoned from it and not from the engine's time.
    static double Now() { return Connections::Frontend().GetBufferedServerTime(); }
    static CombatSystem& System() { return CombatSystem::Instance(); }

    TestApp app;
};

TEST_F(Combat, ABattleLastsFromTheServersWordToTheTimeOfItsEnd) {
    std::vector<bool> modes;
    System().ChangedCombatMode.Add(app.Objects().Create("Listener"), [&](bool isOn) { modes.push_back(isOn); });
    Receive(Messages::BattleBegun{
        .EntityId = "me", .EventAt = Now(), .EnemyId = "ann", .PolicyInfos = {{"balanced", 1}, {"careful", 1}}});
    Wait(0.2);
    EXPECT_TRUE(System().CombatMode());
    EXPECT_EQ(System().CombatState(), State::Battle);
    EXPECT_EQ(System().GetValidPolicy("careful"), "careful");
    // A policy that the battle didn't offer falls back to one that it did, here "balanced".
    EXPECT_EQ(System().GetValidPolicy("unheard of"), "balanced");

    Receive(
        Messages::RunawayTimerStarted{.EntityId = "me", .EventAt = Now() + 0.5, .EnemyId = "ann", .TimeRemains = 5});
    // The timer is dated half a second ahead, so it has arrived but isn't due yet. After a wait of
    // 0.6 seconds it is, and the state turns to Leaving.
    EXPECT_EQ(System().CombatState(), State::Battle);
    Wait(0.6);
    EXPECT_EQ(System().CombatState(), State::Leaving);

    // The end of a battle counts only for the player it names. This one names "ann", so the local
    // battle goes on.
    Receive(Messages::BattleEnded{.EntityId = "ann", .EventAt = Now()});
    Wait(0.1);
    EXPECT_TRUE(System().CombatMode()) << "somebody else's battle has ended";
    Receive(Messages::BattleEnded{.EntityId = "me", .EventAt = Now()});
    Wait(0.1);
    EXPECT_EQ(System().CombatState(), State::None);
    // Just one call for the beginning and one for the end: turning to Leaving is a new state but
    // no change of the combat mode.
    EXPECT_EQ(modes, (std::vector{true, false}));
}

TEST_F(Combat, WarningsOnTheGroundCanEndSooner) {
    auto& warnings = app.Objects().Create("Attack Areas").AddComponent<AreaOfEffectVisualizer>();
    const float now = engine::Time::Now;
    // Nine seconds are longer than the test runs, so if a warning vanishes, it is because of Stop.
    const AlertTimes times{now, now + 9, now, now + 9};
    // A radius of 0 gives nothing to show, and -1 stands in place of a number that could be given
    // to Stop.
    EXPECT_EQ(warnings.ShowArc({}, 0, 0, 360, times), -1) << "it has no size";
    const int first = warnings.ShowArc({}, 100, 0, 360, times), second = warnings.ShowRect({}, 100, 50, 0, times);
    // Lets a frame pass first, as the warnings are switched on and off by their updates, then
    // counts the active ones among the children.
    const auto shown = [&] {
        app.Frame();
        return std::ranges::count_if(warnings.Object().Children(), [](const auto* alert) { return alert->IsActive(); });
    };
    EXPECT_EQ(shown(), 2);
    // The second argument is a delay in seconds: 0 ends the first warning at once, while the
    // second has one more second and is gone after 1.5.
    warnings.Stop(first, 0);
    warnings.Stop(second, 1);
    EXPECT_EQ(shown(), 1);
    app.Run(1.5);
    EXPECT_EQ(shown(), 0);
}

TEST(DamageResults, AreToldApart) {
    using Effect = DamageEffectManager::Result;
    struct Case {
        DamageResult Result;
        int Value;
        Effect Expected;
    };
    // The value matters as well as the result: a Hit of 0 shows as a Miss, and a Dodged attack is
    // a Miss even with a value of 7. Countered is shown like a plain Hit.
    for (const auto& [result, value, expected] :
         {Case{DamageResult::Hit, 7, Effect::Hit}, Case{DamageResult::Hit, 0, Effect::Miss},
          Case{DamageResult::AutoGuarded, 3, Effect::Blocked}, Case{DamageResult::Dodged, 7, Effect::Miss},
          Case{DamageResult::Countered, 4, Effect::Hit}})
        EXPECT_EQ(DamageEffectManager::ConvertToAttackResult({.Result = result, .Value = value}), expected)
            << static_cast<int>(result) << ", " << value;
    EXPECT_EQ(DamageIndicator::GetDamageString({.Result = DamageResult::Hit, .Value = 12}, false), "12");
    // An evaded attack shows the word for it, and its value of 12 must not appear.
    EXPECT_EQ(DamageIndicator::GetDamageString({.Result = DamageResult::Evaded, .Value = 12}, false), "피함");
}

TEST_F(Combat, TheDeadReadWhatTheyWereDoingAndWhoKilledThem) {
    // The last action and the last attacker are kept statically and apart from each other;
    // GetDeathMsg joins the two into one sentence.
    DeathActionDescriptor::SetLastAction(DeathActionDescriptor::ActionType::Gather, "조개");
    DeathActionDescriptor::Attacked(PlayerManager::Instance()->GetPlayer("ann"));
    const std::string message = DeathActionDescriptor::GetDeathMsg();
    // The action comes first, with the particle that fits the thing's name: 조개 ends in a vowel and
    // so takes 를. The killer's name may stand anywhere after it.
    EXPECT_TRUE(message.starts_with("조개를 채집하다가,")) << message;
    EXPECT_TRUE(message.find("ann") != std::string::npos) << message;
}
}
