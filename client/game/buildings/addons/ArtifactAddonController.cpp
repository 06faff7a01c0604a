/*
 * Carries an add-on with the finger between the bag and the walls of a house, showing preview
 * models while the real ones are hidden. A press or SelectAddon takes it in hand, dragging
 * attaches the preview to a wall or to the finger, and letting go ends in ConfirmAddon or
 * RemoveAddon. Both change only _modifyAddons, from which the house is redrawn. What leaves the
 * house is announced by OnAddonRemove; the listener answers with UnselectAnimation, Fly moves the
 * preview, and UnselectAddon puts everything back to rest.
 */
#include "buildings/addons/ArtifactAddonController.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include <glm/geometric.hpp>

#include "buildings/Artifact.h"
#include "buildings/ArtifactUtil.h"
#include "buildings/BuildSystem.h"
#include "buildings/ModelComponent.h"
#include "buildings/kinds/ModularArtifact.h"
#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Camera.h"
#include "engine/ui/TouchRouter.h"
#include "input/InputSystem.h"
#include "messages/buildings/AddOns.h"
#include "render/MainCamera.h"
#include "render/particles/ParticleManager.h"
#include "sound/SoundManager.h"
#include "uikit/PresetColor.h"
#include "world/TerrainA6.h"

using engine::SceneObject;
using engine::Time;
using engine::Vec2;
using engine::Vec3;
using engine::ui::TouchRouter;
using enum Shared::Etc::Direction;

REFLECT_COMPONENT(ArtifactAddonController, engine::Component, FIELDS(_touchBox, _placeParticle, _placeSound), CALLS())

namespace {
using ArtifactUtil::TileSize;
// Two keys, so that the carried wall and the bare one left behind can be loaded in the category
// "Wall" side by side.
constexpr const char *PreviewKey = "Preview", *ReplacementKey = "Replacement";

Vec3 GroundUnderFinger() {
    return MainCamera::ScreenPosToWorldPos(Vec3(TouchRouter::LastPosition, 0));
}
}

// The model pointers start at the invalid model instead of null, because the code below calls them
// without a check.
ArtifactAddonController::ArtifactAddonController()
    : _addonPreview(ModelComponent::InvalidModel()),
      _wallPreview(_addonPreview),
      _replacement(_addonPreview),
      _origin{_addonPreview, _addonPreview},
      _underneath(_origin) {}
ArtifactAddonController::~ArtifactAddonController() = default;

void ArtifactAddonController::Piece::SetActive(bool isActive) const {
    Wall->SetActive(isActive);
    Addon->SetActive(isActive);
}

void ArtifactAddonController::OnEnable() {
    // The same signal reports press and release; isDown tells them apart.
    TouchRouter::Pressed.Add(*this, [this](SceneObject* touched, bool isDown) { OnTouchScreen(touched, isDown); });
    TouchRouter::Dragged.Add(*this, [this](SceneObject* dragged, Vec2) { OnDragScreen(dragged); });
}

void ArtifactAddonController::OnDisable() {
    TouchRouter::Pressed.Remove(*this);
    TouchRouter::Dragged.Remove(*this);
}

void ArtifactAddonController::OnFrame() {
    Pulse();
    Fly();
}

// --- The house

ModularArtifact* ArtifactAddonController::House() const {
    return _artifact ? _artifact->GetArtifactComponent<ModularArtifact>() : nullptr;
}

Vec3 ArtifactAddonController::HousePosition() const {
    return _artifact ? _artifact->Place().Position() : Vec3(0);
}

// Wall and add-on share the position key but lie in different categories, the add-on's being the
// side's name with a suffix. A negative index or a house without walls gives a pair of invalid
// models, which callers also use to let go of a piece.
ArtifactAddonController::Piece ArtifactAddonController::PieceOf(int index) const {
    const ModularArtifact* house = House();
    const ModelComponent* walls = house ? _artifact->Models().GetCategory(ModularArtifact::Wall, false) : nullptr;
    if (index < 0 || !walls)
        return {ModelComponent::InvalidModel(), ModelComponent::InvalidModel()};
    Point2 tile;
    ModularArtifact::Direction direction;
    house->WallIndexToPos(index, tile, direction);
    const std::string key = ModularArtifact::GetWallPosKey(tile, direction), side = ModularArtifact::SideOf(direction);
    return {walls->GetModel(side, key), walls->GetModel(side + ModularArtifact::Addon, key)};
}

void ArtifactAddonController::SetArtifact(ModularArtifact& house) {
    // Comes before _artifact changes, so that the hidden models of the old house are shown again
    // and a flight is still reported.
    UnselectAddon();
    _artifact = &house.Artifact();
    _modifyAddons = house.GetAddons();
    _isModified = false;
    Enter(house);
}

void ArtifactAddonController::Meet(ModularArtifact& house) {
    // _artifact knows the house by its id, _body the object that stands for it now. Only the same
    // id in another body goes on from here.
    if (&house.Artifact() == _body || house.Artifact().EntityId != _artifact.Id())
        return;
    UnselectAddon();
    // An edited copy is kept, since the new body doesn't know those changes.
    if (!_isModified)
        _modifyAddons = house.GetAddons();
    Enter(house);
}

void ArtifactAddonController::Enter(ModularArtifact& house) {
    _body = &house.Artifact();
    if (_preview)
        _preview->Reset(_body->Object());
    // By the time of the answer this controller may be gone or may have turned to another house,
    // so both are checked.
    BuildSystem::Instance().GetAddons(house, [self = engine::Ref(this)](const ModularArtifact& known) {
        if (self && self->House() == &known)
            self->OnAddons(known.GetAddons());
    });
}

void ArtifactAddonController::Forget() {
    UnselectAddon();
    _artifact = nullptr;
    _body = nullptr;
}

void ArtifactAddonController::OnAddons(const ModularAddons& addons) {
    for (const ModularAddon& known : addons.All())  // by now he may have hung something else there
        if (ModularAddon* addon = _modifyAddons.Get(known.Index); addon && (!_isModified || !addon->Item))
            addon->Item = known.Item;
}

// Treats the four sides as upright planes and cuts the ray with each. From x = -100 with a
// direction of 0.5 along x, a side at x = 0 is met after a way of (0 + 100) / 0.5 = 200.
int ArtifactAddonController::GetTouchedWall(const ModularArtifact& house, const Vec3& corner, const engine::Ray& ray) {
    constexpr float Height = 200;
    const Point2 size = house.Artifact().Size;
    const Vec2 far = size.ToVector2() * TileSize;
    struct Side {
        int Axis;  // along which the wall lies apart from the corner
        float Distance;
        ModularArtifact::Direction Direction;
    };
    int touched = -1;
    float nearest = std::numeric_limits<float>::max();
    for (const Side& side :
         {Side{0, 0, SouthWest}, Side{2, 0, SouthEast}, Side{0, far.x, NorthEast}, Side{2, far.y, NorthWest}}) {
        const float speed = ray.Direction[side.Axis];
        const float way = (corner[side.Axis] + side.Distance - ray.Origin[side.Axis]) / speed;
        // A ray along the plane never meets it, and a way of 0 or less lies behind the ray's
        // start.
        if (speed == 0 || way <= 0)
            continue;
        const Vec3 hit = ray.Origin + ray.Direction * way - corner;
        // Heights run from 0 to 200: a hit at 150 is 50 from the middle and beats one at 20, which
        // is 80 away, even if that wall is nearer to the eye.
        const float fromMiddle = std::abs(hit.y - Height / 2);
        // Rounded, because a hit on the side at 0 may come out as -0.0001 and still has to count.
        const bool isOnWall = std::round(hit.x) >= 0 && std::round(hit.x) <= far.x && std::round(hit.z) >= 0 &&
                              std::round(hit.z) <= far.y;
        if (!isOnWall || fromMiddle > Height / 2 || fromMiddle >= nearest)
            continue;
        nearest = fromMiddle;
        // A hit exactly on the far edge would give a tile too many: with 4 tiles it yields 4 and
        // is held at 3.
        const auto tileAt = [](float way, int count) {
            return std::clamp(static_cast<int>(std::round(way) / TileSize), 0, count - 1);
        };
        touched = house.WallPosToIndex({tileAt(hit.x, size.x), tileAt(hit.z, size.y)}, side.Direction);
    }
    return touched;
}

int ArtifactAddonController::TouchedWall() const {
    const ModularArtifact* house = House();
    if (!house || !MainCamera::HasInstance())
        return -1;
    return GetTouchedWall(*house, HousePosition(), MainCamera::Instance()->Eye()->ScreenRay(TouchRouter::LastPosition));
}

void ArtifactAddonController::ShowModifiedWalls() {
    if (ModularArtifact* house = House())
        house->UpdateWalls(house->WallModel, _modifyAddons);
}

// --- The finger

void ArtifactAddonController::OnTouchScreen(const SceneObject* touched, bool isDown) {
    // A press during a flight ends it first, so that the hand is free for the next add-on. A
    // release during a flight is ignored, as the add-on has already been dealt with.
    if (isDown) {
        if (_flight)
            UnselectAddon();
        if (const int wall = touched == _touchBox ? TouchedWall() : -1; wall >= 0)
            SelectWallAddon(wall);
    } else if (_selectedAddon && !_flight) {
        if (_selectIndex < 0)
            RemoveAddon(_prevIndex);
        else
            ConfirmAddon();
    }
}

void ArtifactAddonController::OnDragScreen(const SceneObject* dragged) {
    // With something in hand the preview follows the finger. Otherwise a drag on the touch box is
    // handed on to the game.
    if (_selectedAddon && !_flight)
        AttachPreviewToWall(TouchedWall());
    else if (dragged && dragged == _touchBox)
        if (TouchEvent* touch = InputSystem::Instance().Touch().CurrentTouchEvent())
            touch->IsUITouched = false;  // the player walks
}

// --- In the hand

void ArtifactAddonController::SelectAddon(const ModularAddon& addon) {
    if (_selectedAddon)
        return;
    SelectModularAddon(addon);
    AttachPreviewToWall(-1);
}

void ArtifactAddonController::SelectWallAddon(int index) {
    const ModularAddon* addon = _modifyAddons.Get(index);
    if (_selectedAddon || !addon)
        return;
    SelectModularAddon(ModularAddon(*addon));
    // Must come before the attaching, which builds the preview and reads _prevIndex and _origin to
    // set up the bare wall.
    SetPrevIndex(index);
    AttachPreviewToWall(index);
}

void ArtifactAddonController::SelectModularAddon(const ModularAddon& addon) {
    UnselectAddon();
    _selectedAddon = addon;
    // The models are loaded only at the next AttachPreviewToWall, when it is settled whether the
    // add-on comes from a wall.
    _needPreviewUpdate = true;
    AddonSelected(&*_selectedAddon);
}

void ArtifactAddonController::SetPrevIndex(int index) {
    _prevIndex = index;
    // The former piece is shown again before its pointers are lost; otherwise it would stay
    // hidden. With -1 this only restores.
    _origin.SetActive(true);
    _origin = PieceOf(index);
    _origin.SetActive(false);
}

// The common end of every path, and harmless to repeat: without flight and selection it does
// nothing.
void ArtifactAddonController::UnselectAddon() {
    if (_flight) {
        // The flight is emptied before the signal, so that a listener that comes back here doesn't
        // report the same item twice.
        const ItemPtr item = std::exchange(_flight, {})->Item;
        AddonRemoved(item);
    }
    if (!_selectedAddon)
        return;
    SetPrevIndex(-1);
    _selectedAddon.reset();
    _selectIndex = -1;
    if (_preview)
        _preview->Clear();
    // What the preview covered must be visible again before _underneath forgets it.
    _underneath.SetActive(true);
    _addonPreview = _wallPreview = _replacement = ModelComponent::InvalidModel();
    _underneath = PieceOf(-1);
    AddonSelected(nullptr);
}

void ArtifactAddonController::UpdateAddonPreview(const ModularAddon& addon) {
    ModularArtifact* house = House();
    if (!house)
        return;
    if (!_preview)
        _preview = std::make_unique<ModelComponent>(_artifact->Object(), 0);
    // An empty door has no model of its own; it shows only in the postfix of the wall.
    const std::string wall = addon.IsEmptyDoor() ? std::string() : house->WallModel;
    _addonPreview = _preview->Load(PreviewKey, addon.IsEmptyDoor() ? std::string() : addon.ModelKey, {}, "Addon");
    _wallPreview = _preview->Load(PreviewKey, wall, addon.GetWallPostfix(), "Wall");
    _addonPreview->SetActive(false);
    _wallPreview->SetActive(false);
    // An add-on from the bag leaves no gap on a wall, so a replacement from an earlier one is
    // dropped.
    if (_prevIndex < 0) {
        _preview->Unload("Wall", ReplacementKey);
        _replacement = ModelComponent::InvalidModel();
        return;
    }
    _replacement = _preview->Load(ReplacementKey, wall, {}, "Wall");
    _replacement->SetActive(false).SetPosition(_origin.Wall->GetPosition()).SetAngle(_origin.Wall->GetAngle());
}

// The wall piece stands in where the add-on has no model.
const ArtifactAddonController::ModelPtr& ArtifactAddonController::VisiblePreview() const {
    return _addonPreview->IsNull() ? _wallPreview : _addonPreview;
}

// Positions are relative to the house, as its other models are. The angles differ because the
// add-on has its own for each direction.
void ArtifactAddonController::PlacePreview(const Vec3& position, const Vec3& addonAngle, const Vec3& wallAngle) {
    _addonPreview->SetPosition(position).SetAngle(addonAngle);
    _wallPreview->SetPosition(position).SetAngle(wallAngle);
}

void ArtifactAddonController::AttachPreviewToWall(int index) {
    if (std::exchange(_needPreviewUpdate, false))
        UpdateAddonPreview(*_selectedAddon);
    // On the same wall nothing is redone, and the glimmer keeps its beat. At -1 it goes on, since
    // the preview has to follow each move of the finger.
    if (_selectIndex >= 0 && index == _selectIndex)
        return;
    // The wall left behind is shown before _underneath is given the next one.
    _underneath.SetActive(true);
    _selectIndex = index;
    if (index < 0)
        return AttachPreviewToPoint();
    _selectedAt = Time::Now;
    _underneath = PieceOf(index);
    const ModelPtr wall = _underneath.Wall;
    // Without a wall model there the preview stays at the finger, but _selectIndex keeps the wall.
    if (wall->IsNull()) {
        AttachPreviewToPoint();
    } else {
        Point2 tile;
        ModularArtifact::Direction direction;
        House()->WallIndexToPos(index, tile, direction);
        PlacePreview(wall->GetPosition(), _selectedAddon->GetAngle(direction), wall->GetAngle());
        _addonPreview->SetActive(true);
        _wallPreview->SetActive(true);
        _underneath.SetActive(false);
        // The bare wall fills the old place only while the add-on is shown on another wall; on its
        // own wall the preview covers the gap itself.
        _replacement->SetActive(_prevIndex >= 0 && _prevIndex != index && !_origin.Wall->IsNull());
    }
    if (_prevIndex == index)
        _underneath = PieceOf(-1);  // the place that it came from is hidden anyway
}

void ArtifactAddonController::AttachPreviewToPoint() {
    _underneath = PieceOf(-1);
    _addonPreview->SetActive(true);
    _wallPreview->SetActive(_addonPreview->IsNull());
    _replacement->SetActive(true);
    // The ground at (620, 0, 340) and a house at (500, 0, 300) give (120, 0, 40).
    PlacePreview(GroundUnderFinger() - HousePosition(), Vec3(0), Vec3(0));
}

// --- Let go

void ArtifactAddonController::ConfirmAddon() {
    const int to = _selectIndex, from = _prevIndex;
    std::optional<ModularAddon> pushedOff;
    // Only an add-on from the bag can push one off: Set hands back what hung there. One from
    // another wall is moved within the list.
    if (from < 0)
        pushedOff = _modifyAddons.Set(to, *_selectedAddon);
    else
        _modifyAddons.Move(from, to);
    ShowModifiedWalls();
    // Copied now, because UpdateAddonPreview below exchanges the models that they are read from.
    const Vec3 place = VisiblePreview()->GetPosition(), angle = VisiblePreview()->GetAngle();
    // Hung back where it was, it makes no effect and doesn't count as a change. From the bag, from
    // is -1 and so always differs.
    if (from != to) {
        const Vec3 position = place + HousePosition();
        ParticleManager::Emit(_placeParticle, {.Position = position, .Rotation = engine::FromEulerAngles(angle)});
        SoundManager::PlayEvent(_placeSound, SoundPosition::Fix(position));
        _isModified = true;
    }
    if (from < 0)
        AddonPlaced(_selectedAddon->Item);
    if (!pushedOff || !pushedOff->Item)
        return UnselectAddon();
    // The add-on pushed off takes over the preview at the same place, while the new one already
    // hangs on the redrawn house. The selection lasts until the flight to the bag is over.
    _underneath.SetActive(true);
    UpdateAddonPreview(*pushedOff);
    PlacePreview(place, angle, angle);
    _addonPreview->SetActive(true);
    _wallPreview->SetActive(_addonPreview->IsNull());
    _removedItem = pushedOff->Item;
    OnAddonRemove(_removedItem);
}

// What is not known yet can't be given back: it stays where it hung.
void ArtifactAddonController::RemoveAddon(int index) {
    const ModularAddon* addon = index < 0 ? &*_selectedAddon : _modifyAddons.Get(index);
    if (!addon || !addon->Item)
        return UnselectAddon();
    // Kept in a member, because UnselectAnimation is told only the target and takes the item from
    // here.
    _removedItem = addon->Item;
    _replacement->SetActive(false);
    // An add-on from the bag never hung in the list, so there the house stays as it is.
    if (index >= 0) {
        _modifyAddons.Remove(index);
        ShowModifiedWalls();
        _origin.SetActive(true);
        _isModified = true;
    }
    OnAddonRemove(_removedItem);
}

void ArtifactAddonController::UnselectAnimation(const Vec3& uiPosition) {
    constexpr float Speed = 3000;
    if (!_artifact)
        return;
    const Vec3 from = VisiblePreview()->GetPosition() + HousePosition();
    // The flight's length sets its time: 1500 units take half a second.
    const float seconds = glm::distance(from, MainCamera::UIPosToWorldPos(uiPosition)) / Speed;
    _flight = Flight{_removedItem, from, uiPosition, Time::Now, Time::Now + seconds};
}

// In a bow, to where its place in the bag is by now.
void ArtifactAddonController::Fly() {
    constexpr float Bow = 0.1f;
    if (!_flight || !_artifact)
        return;
    // Also keeps the division below from a zero span: when Since equals Until, the flight is
    // already over.
    if (Time::Now >= _flight->Until)
        return UnselectAddon();
    // Worked out anew in each frame, since the world position behind a point of the screen shifts
    // with the camera.
    const Vec3 way = MainCamera::UIPosToWorldPos(_flight->ToUI) - _flight->From;
    const float share = (Time::Now - _flight->Since) / (_flight->Until - _flight->Since);
    // A parabola: 0 at both ends, 0.75 after a quarter of the way and 1 in the middle, where the
    // preview is a tenth of the ground distance off the straight line.
    const float height = 1 - (2 * share - 1) * (2 * share - 1);
    const Vec3 aside = Vec3(-way.z, 0, way.x) * (way.x < way.z ? -Bow : Bow);
    const Vec3 place = _flight->From + way * share + aside * height - HousePosition();
    _addonPreview->SetPosition(place);
    _wallPreview->SetPosition(place);
}

// It glimmers while it would hang on a wall.
void ArtifactAddonController::Pulse() {
    if (!_selectedAddon || !_preview)
        return;
    // Off the walls the default colour is set, which takes the glimmer away again.
    engine::Color color;
    if (_selectIndex >= 0) {
        // Starts at 1 when the wall is reached, falls to 0 after half a second and repeats every
        // second. A channel of 0.4 with white at 0.5 becomes 0.7.
        const float white = (std::cos(2 * std::numbers::pi_v<float> * (Time::Now - _selectedAt)) + 1) / 2;
        const engine::Color green = PresetColor::UILightGreen;
        const auto blend = [white](float value) { return value + (1 - value) * white; };
        color = {blend(green.R), blend(green.G), blend(green.B), 1};
    }
    _addonPreview->SetColor(color);
    _wallPreview->SetColor(color);
}
