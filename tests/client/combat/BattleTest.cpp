/*
 * Fights through the real game systems on the island of the fixture: strikes, policies, leaving,
 * death and revival, and a lost connection. Cheat messages bring about the enemy and the wound,
 * and then the tests act through buttons and systems and poll with Until for what the server makes
 * of it. The long test is one chain, and each part starts from the state that the last one left.
 */
#include "combat/ActionButton.h"
#include "combat/ActionButtonContainer.h"
#include "combat/ActionButtonGroup.h"
#include "combat/CombatSystem.h"
#include "combat/SideEffectGroup.h"
#include "creatures/AnimalBehavior.h"
#include "creatures/AnimalManager.h"
#include "interaction/InteractionSystem.h"
#include "messages/world/Cheat.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "tests/client/support/IslandTest.h"
#include "ui/UIManager.h"

namespace {

using Shared::Battle::ActionState;

class Battle : public OnTheIsland {
protected:
    static CombatSystem& Combat() { return CombatSystem::Instance(); }
    static float Life() { return Player().Life->Get(); }
};

TEST_F(Battle, ThePlayerStrikesIsStruckGetsAwayDiesAndLivesAgain) {
    Connections::Frontend().Send(Messages::Cheat{"fight 2003"});
    ASSERT_TRUE(Until([] { return Combat().CombatMode() && Player().Target(); })) << app.Log.Texts();
    const auto* enemy = Player().Target()->Get<AnimalBehavior>();
    ASSERT_TRUE(enemy);
    // Both lives are noted before the first strike, so that later losses can be measured against
    // them.
    const float life = Life(), enemysLife = enemy->Life->Get();
    const ActionButtonContainer& buttons = *UIManager::FindScript<ActionButtonGroup>()->ActionButtons();
    ActionButton* smash = buttons.FindActionButton("onehand_smash_set");
    ASSERT_TRUE(smash);
    // A button can be there and not yet be clickable, so the click waits for it.
    ASSERT_TRUE(Until([&] { return smash->IsClickable(); }));
    smash->OnClick();
    EXPECT_TRUE(Until([&] { return smash->CurState() == ActionState::Cooling; })) << "it is done, and not ready soon";
    // Both must have lost life at the same look: the strike has landed and the enemy has struck
    // back.
    EXPECT_TRUE(Until([&] { return enemy->Life->Get() < enemysLife && Life() < life; }));

    const std::string before = Combat().GetCurrentPolicyId();
    // Changes to "careful" and back again, so the fight goes on with the policy it had. The server
    // has to confirm a change, so the id is polled.
    for (const std::string& policy : {std::string("careful"), before}) {
        Combat().ChangePolicy(policy);
        EXPECT_TRUE(Until([&] { return Combat().GetCurrentPolicyId() == policy; })) << policy;
    }

    Combat().RequestServerSideBattleLeaving();
    // Leaving is a state of its own: the battle mode is still to end after it, so the two are
    // awaited one after the other.
    EXPECT_TRUE(Until([] { return Combat().CombatState() == CombatSystem::State::Leaving; }));
    EXPECT_TRUE(Until([] { return !Combat().CombatMode(); }));
    EXPECT_FALSE(PlayerController::Instance()->IsInServerSideBattle());

    Connections::Frontend().Send(Messages::Cheat{"hurt 500"});
    EXPECT_TRUE(Until([] { return !Player().IsAlive(); }));
    // A reference to the living list, not a copy, so that the polling below sees the entry once it
    // is added.
    const auto& menu = InteractionSystem::Instance().MenuList();
    EXPECT_TRUE(Until([&] { return menu.Find(InteractionData::Interaction::Revive); })) << "he has read why he died";
    PlayerController::Instance()->ResurrectionRequest({});
    EXPECT_TRUE(Until([] { return Player().IsAlive(); }));
    // Being alive and being home are awaited separately, as the move to the entry point may come
    // later than the life.
    EXPECT_TRUE(Until([this] { return Player().CurrentTile == server->EntryPoint; })) << "he wakes up at home";
    EXPECT_EQ(app.Log.Errors(), 0) << app.Log.Texts();
}

TEST_F(Battle, EndsWithTheConnection) {
    Connections::Frontend().Send(Messages::Cheat{"fight 2003"});
    ASSERT_TRUE(Until([] { return Combat().CombatMode(); }));
    // No word of the battle's end can come over a closed line, so the client has to end it by
    // itself.
    Connections::Frontend().Close(true);
    EXPECT_TRUE(Until([] { return !Combat().CombatMode(); })) << "the server knows of none when he comes back";
}
}
