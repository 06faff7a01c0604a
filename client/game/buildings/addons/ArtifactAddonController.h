#pragma once

#include <optional>
#include <string>

#include "buildings/kinds/ModularAddons.h"
#include "engine/events/Signal.h"
#include "engine/math/Ray.h"
#include "engine/objects/Component.h"
#include "engine/objects/Ref.h"
#include "player/EntityRef.h"
#include "render/particles/ParticleType.h"
#include "sound/SoundTypes.h"

class Artifact;
class Model;
class ModelComponent;
class ModularArtifact;

// Lets the owner of a house take doors, windows and ornaments from its walls or from his bag, and hang them elsewhere.
// He works on a copy of the house's list; whoever opened the editor sends it.
class ArtifactAddonController : public engine::Component {
public:
    using ItemPtr = Logic::Item::ItemPtr;

    engine::Signal<const ModularAddon*> AddonSelected;  // null when nothing is in his hand any more
    engine::Signal<const ItemPtr&> AddonPlaced;         // from the bag, on a wall
    engine::Signal<const ItemPtr&> OnAddonRemove;  // it leaves the house: tell with UnselectAnimation where it flies
    engine::Signal<const ItemPtr&> AddonRemoved;   // it has arrived there

    void SetArtifact(ModularArtifact& house);
    void Meet(ModularArtifact& house);  // it may be the same in a new body: what he has arranged stays
    void Forget();                      // the house

    const ModularAddons& ModifyAddons() const { return _modifyAddons; }
    bool IsModified() const { return _isModified; }
    bool IsSelectAddon() const { return _selectedAddon.has_value(); }

    void SelectAddon(const ModularAddon& addon);  // from the bag
    void UnselectAddon();
    void UnselectAnimation(const engine::Vec3& uiPosition);

    // The wall that a ray meets, as its number; -1 for none. Of several, the one that it meets nearest to half its
    // height.
    static int GetTouchedWall(const ModularArtifact& house, const engine::Vec3& corner, const engine::Ray& ray);

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

    ArtifactAddonController();
    ~ArtifactAddonController() override;
    REFLECTED_COMPONENT(ArtifactAddonController)

private:
    using ModelPtr = std::shared_ptr<Model>;
    struct Piece {  // of one wall of the house
        ModelPtr Wall, Addon;
        void SetActive(bool isActive) const;
    };

    ModularArtifact* House() const;
    engine::Vec3 HousePosition() const;
    Piece PieceOf(int index) const;
    int TouchedWall() const;
    void Enter(ModularArtifact& house);
    void OnAddons(const ModularAddons& addons);
    void OnTouchScreen(const engine::SceneObject* touched, bool isDown);
    void OnDragScreen(const engine::SceneObject* dragged);

    void SelectWallAddon(int index);
    void SelectModularAddon(const ModularAddon& addon);
    void SetPrevIndex(int index);
    void UpdateAddonPreview(const ModularAddon& addon);
    void PlacePreview(const engine::Vec3& position, const engine::Vec3& addonAngle, const engine::Vec3& wallAngle);
    const ModelPtr& VisiblePreview() const;
    void AttachPreviewToWall(int index);
    void AttachPreviewToPoint();
    void ConfirmAddon();
    void RemoveAddon(int index);
    void ShowModifiedWalls();
    void Pulse();
    void Fly();

    engine::Ref<engine::SceneObject> _touchBox;  // touches beside it are no touches of the house
    ParticleType _placeParticle;
    AudioClipType _placeSound;

    EntityRef<Artifact> _artifact;
    engine::Ref<Artifact> _body;  // of the house, in which the preview hangs
    ModularAddons _modifyAddons;
    bool _isModified = false;

    std::optional<ModularAddon> _selectedAddon;
    int _prevIndex = -1;    // the wall that it was taken from; -1 for one from the bag
    int _selectIndex = -1;  // the wall on which it is shown; -1 while it follows the finger
    float _selectedAt = 0;

    std::unique_ptr<ModelComponent> _preview;
    bool _needPreviewUpdate = false;
    ModelPtr _addonPreview, _wallPreview;
    ModelPtr _replacement;       // the bare wall where it was
    Piece _origin, _underneath;  // hidden meanwhile: where it was, and where it is shown

    struct Flight {  // of what was taken off, back to the bag
        ItemPtr Item;
        engine::Vec3 From{0};
        engine::Vec3 ToUI{0};
        float Since = 0, Until = 0;
    };
    ItemPtr _removedItem;
    std::optional<Flight> _flight;
};
