#pragma once

#include <optional>

#include "engine/math/Vectors.h"
#include "engine/objects/Ref.h"

class MapSystem;

namespace Logic::Map {

// Leads the player back to where he died, while he lives on that island. Once he has been there, the place is
// forgotten.
class DeathPointHelper : public engine::Referable {
public:
    explicit DeathPointHelper(MapSystem& parent);
    void Refresh();
    void OnPlayerMoveEnded();

private:
    MapSystem& _parent;
    std::optional<engine::Vec3> _deathPosition;
};
}
