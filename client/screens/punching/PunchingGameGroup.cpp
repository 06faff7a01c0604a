/*
 * Offers a paid try at a punching machine. The interaction handler remembers the machine and opens
 * the popup; the challenge button then closes it and asks the combat system to start the battle
 * there.
 */
#include "punching/PunchingGameGroup.h"

#include "buildings/Artifact.h"
#include "combat/CombatSystem.h"
#include "engine/objects/ReflectComponent.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/Inventory.h"
#include "items/InventorySystem.h"
#include "items/WalletExtension.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "uikit/SelectableButton.h"

using L10N::T;
using Shared::Economy::Currency;

REFLECT_COMPONENT(PunchingGameGroup, UIBase,
                  FIELDS((_challengeButton, Required), (_cancelButton, Required), _insertCoinAudio, _startGameAudio),
                  CALLS())

static constexpr std::int64_t GameMoney = 100;

void PunchingGameGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    InteractionSystem::Instance().AddInteractionHandler(
        InteractionData::Interaction::OnePunch, [self = engine::Ref(this)](const InteractionObject& target) {
            // The handler stays with the interaction system, so it checks that this group still
            // exists before using it.
            if (!self)
                return;
            // A target that is not an Artifact leaves this null; the challenge button then starts
            // no battle.
            self->_machine = dynamic_cast<Artifact*>(target.ImmovableTarget());
            self->Open();
        });
    _challengeButton->Clicked.Add(*this, &PunchingGameGroup::ChallengeButtonClicked);
    _challengeButton->SetText(T::_("도전 ({0})", Logic::Item::Inventory::CurrencyFormat(GameMoney, Currency::TStone)));
    _cancelButton->Clicked.Add(*this, [this] { Close(); });
    OnOpenSucceed.Add(*this, [this] { SoundManager::PlayEvent(_insertCoinAudio, SoundPosition::Empty); });
    for (const AudioClipType* sound : {&_insertCoinAudio, &_startGameAudio})
        SoundManager::PrepareEvent(*sound);
}

// The server takes the coin, and refuses players who have none.
void PunchingGameGroup::ChallengeButtonClicked() {
    // The local balance decides only about the sound. With 99 coins the start sound is missing,
    // yet the request below still goes out, because the decision lies with the server.
    if (WalletExtension::GetBalance(InventorySystem::Wallet(), Currency::TStone) >= GameMoney)
        SoundManager::PlayEvent(_startGameAudio, SoundPosition::Empty);
    Close();
    // The machine can disappear while the popup is open, so the reference is resolved only now.
    if (Artifact* machine = _machine.Get())
        CombatSystem::Instance().TryServerSideBattleEnter(&machine->Object());
}
