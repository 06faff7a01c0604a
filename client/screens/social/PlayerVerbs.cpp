// What one can have with another player by touching him.
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "player/PlayerBehavior.h"
#include "social/ChattingGroup.h"
#include "social/PartySystem.h"
#include "social/PlayerInfoPopup.h"
#include "ui/UIManager.h"

using InteractionData::Interaction;

namespace {
// Registers what each verb does to a touched player. The wrapper in `add` passes on only the id,
// and does nothing if the target is no PlayerBehavior or has no id yet, so the deeds can count on
// a non-empty one.
const InteractionSystem::Verbs playerVerbs([](InteractionSystem& interactions) {
    const auto add = [&](Interaction verb, void (*deed)(const std::string& entityId)) {
        // `deed` is captured by value because the handler outlives this call of `add`; being a
        // plain function pointer, it takes only lambdas without captures.
        interactions.AddInteractionHandler(verb, [deed](const InteractionObject& target) {
            const auto* player = dynamic_cast<const PlayerBehavior*>(target.CharacterTarget());
            if (player && !player->EntityId.empty())
                deed(player->EntityId);
        });
    };
    add(Interaction::GetProfile, [](const std::string& id) { UI::PlayerInfoPopup::RequestShow(id); });
    add(Interaction::Whisper, [](const std::string& id) {
        if (auto* chat = UIManager::FindScript<UI::ChattingGroup>())
            chat->Open(id);
    });
    add(Interaction::InviteIntoParty, [](const std::string& id) {
        if (Logic::PartySystem::Instance().CanInvite(id))
            Logic::PartySystem::Instance().InviteIntoParty(id);
    });
});
}
