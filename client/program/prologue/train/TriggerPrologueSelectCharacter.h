/*
 * Declares the traveller's part in choosing a character: a touch selects him at once, and the
 * screen of the card is told his job and sex.
 */
#pragma once

#include "interaction/SelectableObject.h"
#include "shared/Player.h"

class NPCActorBehavior;

// A traveller whom the player may become.
class TriggerPrologueSelectCharacter : public SelectableObject {
public:
    void Select();
    void Unselect();
    void ChooseCharacter();
    NPCActorBehavior* Actor() const;

    void InteractionTouched() override { Select(); }
    // He offers no menu of his own, so no click on one is taken.
    bool MenuClicked(const InteractionMenuData&) override { return false; }
    bool IsCharacter() const override { return true; }

    REFLECTED_COMPONENT(TriggerPrologueSelectCharacter)

private:
    engine::Vec3 CalcDestPos() const;  // beside the seats
    void ShowBesideCard() const;
    void MaskOthers(bool mask) const;
    engine::Routine BecomePlayer();

    Shared::Player::Job _job{};
};
