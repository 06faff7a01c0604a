#pragma once

#include <memory>

#include "buildings/ArtifactComponent.h"
#include "engine/events/Signal.h"

// A turn of the war for a base.
enum class WarTurn { Occupied, Unoccupied, ProtectedEnded, DefenceSuccess, AttackFail, OtherOccupied };

// Tells who holds the estate on which it stands, whether that is safe, and when either changes.
class Landowner : public ArtifactComponent {
public:
    enum class State { None, Protected, War };
    enum class Owner { None, Ally, Enemy };

    static engine::Signal<WarTurn> WarTurned;

    void ResourcesLoadCompleted() override;
    void OnRemoved() override;

    void SetState(Owner owner, State state);

private:
    void OnUpdateEstate();
    bool FindEstate(std::shared_ptr<EstateInfo>& estate) const;  // false where nothing is known of estates
    void ShowEmblem(const EstateInfo* estate);                   // of the tribe that holds the land
    void ShowProtection(float seconds);

    TimerData::TimerPtr _protectedTimer;
    State _state = State::None;
    Owner _owner = Owner::None;
};
