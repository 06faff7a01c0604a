#pragma once

#include <functional>
#include <memory>

#include "core/GameSystem.h"
#include "core/Point2.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "shared/Artifact.h"
#include "timers/Timer.h"

class Artifact;
class BuildSlotContainer;
class InteractionMenuList;
class InteractionObject;
class ModularAddons;
class ModularArtifact;
namespace Messages {
struct AddOns;
struct ArtifactBuilt;
struct ArtifactCompleted;
struct ArtifactMaterials;
struct ArtifactResponse;
struct OccupyArtifactSite;
}

// The player's side of construction: he claims a site, brings materials, builds, and puts packed buildings in their
// place. It holds the one site that he works on.
class BuildSystem : public GameSystem<BuildSystem> {
public:
    using PredictTimer = TimerData::PredictTimer;

    engine::Signal<> ArtifactOccupied;  // he has a site to work on
    engine::Signal<Artifact&> BuildFinished;
    engine::Signal<Artifact&> BuildCompleted;  // of his own
    engine::Signal<PredictTimer&> OccupyStarted, BuildStarted;
    engine::Signal<> OccupyEnded, BuildEnded;

    BuildSlotContainer& SlotContainer() { return *_slotContainer; }

    void OccupyArtifactSite(const Messages::OccupyArtifactSite& site);
    void RequestArtifactMaterials(Artifact& site);  // to go on with it
    void PutMaterials(std::function<void()> onSuccess = {});
    void Build();

    // What an item holds, once the player has walked there.
    void PlaceCapsulatedArtifact(const std::string& itemId, const std::string& icon, const Point2& tile,
                                 Shared::Artifact::Rotation rotation, const engine::Vec3& target);

    void GetAddons(ModularArtifact& house,
                   std::function<void(ModularArtifact&)> callback);  // the house learns its items
    void PlaceAddons(ModularArtifact& house, const ModularAddons& addons);
    void PlaceAddonsWhenBack(const std::string& houseId, const ModularAddons& addons);  // after a cut line

    BuildSystem();
    ~BuildSystem() override;
    void OnCreate() override;

private:
    void OnMainSceneLoaded();
    void OnOccupied(const std::string& entityId, int triesLeft);
    void Bind(Artifact& site);
    bool SetMaterials(const Messages::ArtifactMaterials& message);
    void OnArtifactCompleted(const Messages::ArtifactCompleted& message);
    void PlayBuildTimer();

    const std::unique_ptr<BuildSlotContainer> _slotContainer;
    std::unique_ptr<PredictTimer> _occupyTimer;  // null before there is an island
    std::unique_ptr<PredictTimer> _buildTimer;
};
