#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/events/Signal.h"
#include "items/TagData.h"
#include "messages/buildings/Artifact.h"
#include "messages/items/PropKey.h"
#include "shared/Estate.h"
#include "shared/Player.h"
#include "timers/Timer.h"
#include "world/ImmovableBase.h"

namespace Building {
class Blueprint;
}
namespace Messages {
struct Damage;
}
class ArtifactComponent;
class ArtifactSiteDecoration;
class DamagedEffect;
class EstateInfo;
class Model;
class ModelComponent;
class TileObject;

// A building in the world: a hut, a fence, a field. The server says where it stands, how far it is built, how it fares
// and how it looks. What is special about its kind is up to its components.
class Artifact : public ImmovableBase {
public:
    static Artifact* On(const TileObject* tile);  // null without a tile, too

    using BuildingState = Shared::Artifact::BuildingState;
    using FriendType = Shared::Player::FriendType;
    using Rights = Shared::Estate::AccessRights;

    // How the player gets at it: by a touch, by a button while he stands on it, by both, or not at all.
    enum class Interaction { Normal, TouchAndContext, Context, Disable };

    static inline engine::Signal<Artifact&> ArtifactStateChanged;
    static inline engine::Signal<Artifact&> ArtifactDisplayChanged;
    engine::Signal<> ResourceLoadCompleted;
    engine::Signal<Artifact&> DurabilityGaugeUpdated;

    // What it is.
    std::string BlueprintId;
    std::shared_ptr<Building::Blueprint> Blueprint;  // null for an unknown kind
    std::string FounderId;
    Point2 Size{1, 1};  // in tiles, from its WorldTile on
    Shared::Artifact::Rotation Rotation = Shared::Artifact::Rotation::None;
    int Height() const;  // in tiles
    bool Covers(const Point2& tile) const;
    engine::Vec2 CenterTile() const;
    std::string LocalizedName() const;
    std::string GetName() const override;  // a field is called by its crop
    Messages::PropKey GetPropKey() const { return {EntityId, WorldTile}; }

    template <class T>
    T* GetArtifactComponent() const {  // null when it has none of that kind
        for (const auto& component : _components)
            if (T* typed = dynamic_cast<T*>(component.get()))
                return typed;
        return nullptr;
    }

    // How it fares, as the server told last.
    Messages::ArtifactState ArtifactState;
    Shared::Artifact::Condition Condition = Shared::Artifact::Condition::Invalid;
    std::vector<Logic::Item::TagData> Tags;
    const Logic::Item::TagData* GetTag(std::string_view id) const;           // null for none
    const GaugePtr& Durability() const { return ArtifactState.Durability; }  // null for what does not wear out
    BuildingState BuildState() const { return ArtifactState.BuildingState; }
    bool BuildCompleted() const { return BuildState() == BuildingState::Completed; }
    TimerData::TimerPtr PostProcessTimer;  // while it is being finished; else null
    TimerData::TimerPtr ArtifactTimer;     // while it is repaired, or its crack is open

    void SetArtifactState(const Messages::ArtifactState& state, double eventTime);
    void UpdateDisplay(const Messages::ArtifactDisplay& display);
    void SetTagList(const std::vector<Messages::Tag>& tags);

    // Where it is, in the scene.
    engine::Vec3 Center() const override;
    engine::Vec3 InteractionPosition() override;
    float InteractionDistance() const override;
    engine::Vec3 LocalCenter(float height = 0) const;  // of its tiles, from its own place

    // How the player gets at it.
    std::string ContextIcon;
    Interaction InteractionType() const { return BuildCompleted() ? _interactionType : Interaction::Normal; }
    void SetInteractionType(Interaction type) { _interactionType = std::max(_interactionType, type); }

    // How it looks.
    std::string ConsiteAssetPath = "Models/Prop/system/site/site_01_1x1.prefab";  // of a tile, while it is built
    std::string ScaffoldingAssetPath = "Models/Prop/system/scaffolding/scaffolding_01_1x1.prefab";
    ModelComponent& Models() const { return *_models; }
    const engine::Color& Color() const { return _color; }
    engine::Color GetDefaultColor() const override { return _color; }
    void SetColor(const engine::Color& color) override;
    void RefreshArtifactLook();
    void Selected(bool selected) override;
    ArtifactSiteDecoration* GetSiteDecoration() const;  // the mark over the local player's own site, or null
    void CreateCollider(const engine::Vec3& size = engine::Vec3(0), const engine::Vec3& center = engine::Vec3(0));

    // Whom it belongs to, and whether the local player may use it: at once, or when the server has answered.
    std::shared_ptr<EstateInfo> GetEstateInfo() const;  // the one estate that it stands on; else null
    void CheckPermissionForMe(std::function<void(bool isAllowed)> callback) const;
    bool CheckEstatePermission(const EstateInfo* estate, FriendType friendType) const;
    bool CheckArtifactPermission(const EstateInfo* estate, FriendType friendType) const;
    Rights GetIntuitiveAccessRights() const;  // that its use takes
    static bool IsInclusiveOfAccessRights(const std::vector<std::string>& components);

    // The fight.
    void OnTakeDamage(const Messages::Damage& damage, engine::SceneObject* attacker);
    void SetEnemy(engine::SceneObject* enemy);  // for its search light

    // For the manager, which makes buildings and takes them away.
    void AddArtifactComponent(std::unique_ptr<ArtifactComponent> component);
    void Init(std::shared_ptr<Building::Blueprint> blueprint, Shared::Artifact::Rotation rotation, const Point2& size,
              int height);
    void OnAttached() override {
        ++_attachedCount;
    }  // one of its tiles, or of the house that it stands in, holds it now
    void OnDetached() override { --_attachedCount; }
    bool IsFullyAttached() const { return _attachedCount >= Size.x * Size.y; }
    void ArtifactPlaced();
    void OnPlayerEnter();
    void OnPlayerExit();
    void OnRemoved();

    void OverrideDepth(float& floor, float& d00, float& d10, float& d01, float& d11) const override;

    Artifact();
    ~Artifact() override;
    void OnDestroy() override { ClearEffect(); }

    REFLECTED_COMPONENT(Artifact)

private:
    // Copies of a template for each tile: the bare ground of a site, or scaffolding.
    struct Tiles {
        bool IsWanted = false;
        engine::Ref<engine::SceneObject> Object;
    };
    void MakeTiles(Tiles Artifact::*tiles, const std::string& path, const char* name, bool isTurned);
    static void RemoveTiles(Tiles& tiles);

    void OnUpdateBuildState();
    void PostprocessTimeUpdate();
    bool RepairTimerUpdate();
    bool CrackTimerUpdate();
    void OnDestroyed();
    void CheckDurabilityChanged(const GaugePtr& before, double eventTime);
    void OnResourcesLoaded();
    std::shared_ptr<Model> UpdatePart(std::string_view category, const std::string& key, std::string_view modelKey);
    void UpdateEffect(std::string_view key);
    void ClearEffect();
    void MakeSiteDecoration();
    void RemoveSiteDecoration();

    std::vector<std::unique_ptr<ArtifactComponent>> _components;
    std::unique_ptr<ModelComponent> _models;
    Interaction _interactionType = Interaction::Normal;
    int _height = 0;
    int _attachedCount = 0;
    engine::Color _color;
    int _particleEffectId = 0;
    Tiles _site;
    Tiles _scaffolding;
    engine::Ref<ArtifactSiteDecoration> _siteDeco;
    std::vector<engine::Ref<DamagedEffect>> _damagedEffects;
};
