#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "core/KSingleton.h"
#include "core/Point2.h"
#include "engine/events/Signal.h"
#include "shared/Artifact.h"

namespace Building {
class Blueprint;
}
namespace Messages {
struct AppearArtifact;
struct DisappearEntities;
struct DisappearEntity;
}
class Artifact;
class ArtifactComponent;

// The buildings that the client knows: those around the player. They come and go as the server says, and go by
// themselves when the player has left them behind. Whoever needs one for longer than a moment has an `EntityRef`.
class ArtifactManager : public KSingleton<ArtifactManager> {
public:
    engine::Signal<Artifact&> Added;    // it has no state yet
    engine::Signal<Artifact&> Removed;  // is about to go

    Artifact* Find(std::string_view id) const;  // null for none
    const std::map<std::string, engine::Ref<Artifact>, std::less<>>& All() const { return _artifacts; }

    // Null for a type without a blueprint. One that is there already stays as it is.
    Artifact* Add(const std::string& entityId, const Point2& worldTile, std::uint16_t entityType,
                  Shared::Artifact::Rotation rotation, const Point2& size, int height);
    void AddArtifact(const Messages::AppearArtifact& message, double eventTime = 0);
    bool RemoveArtifact(std::string_view id);
    void Remove(Artifact& artifact);
    void RemoveAll();

    bool HandleDisappearMsg(const Messages::DisappearEntity& message);  // false when it is no building
    void HandleDisappearEntitiesMsg(const Messages::DisappearEntities& message);

    static void ArtifactIntoTileObject(Artifact& artifact);  // onto the tiles that are loaded
    static std::unique_ptr<ArtifactComponent> MakeComponentScript(std::string_view name);  // null when it needs none

    // Kinds that stand in the folder of another feature are registered there:
    //
    //   const ArtifactManager::Kind<Cage> cages("Cage");
    template <class T>
    struct Kind {
        explicit Kind(std::string_view name) {
            MoreKinds()[name] = []() -> std::unique_ptr<ArtifactComponent> { return std::make_unique<T>(); };
        }
    };

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(ArtifactManager)

private:
    using Makers = std::map<std::string_view, std::unique_ptr<ArtifactComponent> (*)()>;
    static Makers& MoreKinds();

    Artifact& Create(const Building::Blueprint& blueprint);
    void RemoveFarArtifacts();
    void ListenToPlayer();
    static void TellWhoIsInside(const Artifact& artifact);
    void OnTileChanged(const Point2& previous);

    std::map<std::string, engine::Ref<Artifact>, std::less<>> _artifacts;
};
