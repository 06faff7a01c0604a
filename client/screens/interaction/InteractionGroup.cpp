/*
 * Turns a tap into the interaction target and keeps the mark, the menu and the camera in step with
 * it. OnPickObject lets FindPicked choose among the things under the finger and hands the choice
 * to InteractionSystem; OnSelectInteractionTarget listens to InteractionTargetSelected and does
 * the marking, the menu and the camera. Setting off, a change of combat mode or a respawn clears
 * the target, so they close the menu by the same path. Between taps, _selectedObject holds the
 * marked thing, which the next search passes over.
 */
#include "interaction/InteractionGroup.h"

#include <limits>

#include <glm/geometric.hpp>

#include "combat/CombatSystem.h"
#include "combat/ObjectIdentifier.h"
#include "core/Collisions.h"
#include "core/DeveloperMode.h"
#include "core/LayerHelper.h"
#include "core/Maths.h"
#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Device.h"
#include "engine/render/Material.h"
#include "engine/render/SpriteCollection.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/Texture.h"
#include "input/InputSystem.h"
#include "interaction/GatheringSystem.h"
#include "interaction/InteractionMenuListWidget.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "interaction/MissingToolPopup.h"
#include "map/indicators/MapIndicators.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/movement/LocalMotionUpdater.h"
#include "progression/StatisticsSystem.h"
#include "render/CameraController.h"
#include "render/MainCamera.h"
#include "timers/TimerSystem.h"
#include "ui/UIManager.h"
#include "world/TerrainA6.h"
#include "world/TileObject.h"

using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;
using InteractionData::Interaction;
using Utils::Collisions;
using Utils::LayerHelper;

REFLECT_COMPONENT(InteractionGroup, UIBase, FIELDS(_interactionMenu), CALLS())

namespace {
constexpr float CameraTime = 0.3f;  // seconds to turn to a thing

// Flat pictures have empty margins; a tap on those means what lies behind.
bool IsEmptyThere(const SceneObject& object, const engine::Hit& hit, const engine::Ray& ray) {
    const auto* sprite = object.Get<engine::SpriteRenderer>();
    const auto* box = dynamic_cast<const engine::BoxCollider*>(hit.Collider);
    const engine::SpriteDefinition* definition = sprite ? sprite->Definition() : nullptr;
    // Without a sprite definition or a box collider there is no way from the hit to a pixel, so
    // the thing counts as solid and the hit stands.
    if (!definition || !box)
        return false;
    const engine::Transform& place = object.Place();
    // Two points of the ray taken into the object's own space give its direction there.
    const Vec3 near = place.ToLocal(hit.Point), direction = place.ToLocal(hit.Point + ray.Direction) - near;
    // Slides along the ray to the plane z = 0 of the picture, as the box has depth and may be hit
    // before or behind it. With near.z = 2 and direction.z = -0.5 the quotient is -4, so the point
    // is near + 4 * direction and its z is 0. A ray along the plane would divide by zero and keeps
    // the point of the hit.
    const Vec3 point = direction.z == 0 ? near : near - direction * (near.z / direction.z);
    const Vec2 corner = Vec2(box->Center) - Vec2(box->Size) * 0.5f;
    // The point becomes a share of the box, counted from its smallest corner: for Center 0, Size 2
    // and a point at 0.5 the corner is -1 and the share 0.75. This fits the picture only as long
    // as the box covers it.
    const Vec2 pixel = definition->Pixels.At((Vec2(point) - corner) / Vec2(box->Size));
    const auto texture = sprite->Collection()->Materials.front()->Texture("_MainTex");
    // Only an alpha of exactly 0 is empty; a faint pixel still belongs to the thing. Without a
    // texture nothing counts as empty.
    return texture && texture->At(static_cast<int>(pixel.x), static_cast<int>(pixel.y)).A == 0;
}

SceneObject* GetInteractionObject(SceneObject& object) {
    // FindPicked goes on with what the filter returns, not with the owner of the collider, and
    // passes over null.
    return object.Layer() == LayerHelper::PropLayer ? InteractionSystem::PropInteractionObjectFilter(object)
                                                    : InteractionSystem::MovableInteractionObjectFilter(object);
}

void ClearTarget() {
    InteractionSystem::Instance().SetInteractionTarget(nullptr);
}
}

void InteractionGroup::OnFirstFrame() {
    _interactionMenu->OnClickInteractionMenu.Add(*this, &InteractionGroup::OnClickInteractionMenu);
    _interactionMenu->OnGatheringQueueClick.Add(
        *this, [](const std::string& id) { GatheringSystem::Instance().RemoveGatheringQueue(id); });
    InteractionSystem::Instance().InteractionTargetSelected.Add(*this, &InteractionGroup::OnSelectInteractionTarget);
    GatheringSystem::Instance().ToolMissing.Add(*this, ShowMissingTool);
    InputSystem::Instance().On(InputCommand::TouchPicking, *this, &InteractionGroup::OnPickObject);
    if (DeveloperMode::IsOn)
        InputSystem::Instance().On(InputCommand::PlayerInteractionFront, *this, &InteractionGroup::PickInFront);
    PlayerController::Instance()->MoveStarted.Add(*this, ClearTarget);
    TimerSystem::Instance().StartSubjectProgress.Add(*this, [](const std::string& subject) {
        // Gathering is the one kind of progress that leaves the target alone, so the menu with its
        // queue stays open meanwhile.
        if (subject != "collect")
            ClearTarget();
    });
    // The argument is ignored: a change in either direction drops the target.
    CombatSystem::Instance().ChangedCombatMode.Add(*this, [](bool) { ClearTarget(); });
    if (PlayerBehavior* player = PlayerBehavior::LocalPlayer) {
        // He may be dead already when his gauges arrive; then the ways back to life are offered
        // without a tap.
        player->SurvivalGaugeInitialized.Add(*this, [](CharacterBehavior& character) {
            if (!character.IsAlive())
                ShowPlayerDeadInteractionMenu();
        });
        player->Respawned.Add(*this, [](PlayerBehavior&) { ClearTarget(); });
    }
}

// As if the player had tapped what he stands before.
void InteractionGroup::PickInFront() {
    constexpr float Ahead = 50, Higher = 0.025f;  // of the screen's height
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const engine::Camera* camera = MainCamera::HasInstance() ? MainCamera::Instance()->Eye() : nullptr;
    if (!player || !camera)
        return;
    const Vec3 front = player->CurrentPosition() + Utils::Maths::CalcDirectionFromYaw(player->CurrentYaw()) * Ahead;
    TouchEvent touch;
    touch.CurrentPos = Vec2(MainCamera::WorldToScreenPos(front));
    // On a screen 1000 high this adds 25 to y.
    touch.CurrentPos.y += Higher * static_cast<float>(engine::Device::Current().Height());
    // Both places are the same, so the drag test in OnPickObject measures 0 and takes this for a
    // tap.
    touch.BeginPos = touch.CurrentPos;
    // The message only points to the local touch, so nobody may keep it beyond this call.
    OnPickObject({.PickingRay = camera->ScreenRay(touch.CurrentPos), .PickingTouchEvent = &touch});
}

void InteractionGroup::OnPickObject(const InputCommandMessage& message) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const LocalMotionUpdater* motions = PlayerController::MotionUpdater();
    // Drifting in water does not count as walking, though IsMoving is set: he can tap things on
    // the way.
    const bool isWalking = player && player->IsMoving && !(motions && motions->IsWaterCarried());
    if (!Visible() || !player || isWalking || player->IsCombatMode())
        return;
    // Comes before the checks below, so the touch is reported as picked even if he is dead or the
    // finger was dragged.
    InputSystem::Instance().Touch().NotifyObjectPicked();
    const TouchEvent& touch = *message.PickingTouchEvent;
    if (!player->IsAlive()) {
        // The dead can pick nothing; a tap only brings their menu, and not even that while a
        // target is set.
        if (!InteractionSystem::Instance().Target)
            ShowPlayerDeadInteractionMenu();
        return;
    }
    // A finger that went farther than the threshold was dragging, not tapping, and leaves the
    // target as it is.
    if (glm::distance(touch.BeginPos, touch.CurrentPos) > InputGesture::DragThreshold())
        return;
    bool isCurrentHit = false;
    // FindPicked never returns the marked thing. So a second tap on it, with nothing else there,
    // clears the target, as does a tap on nothing while something is marked. With nothing marked
    // and nothing hit, no call is made.
    if (SceneObject* picked = FindPicked(message.PickingRay, touch.CurrentPos, isCurrentHit))
        InteractionSystem::Instance().SetInteractionTarget(std::make_shared<InteractionObject>(*picked));
    else if (isCurrentHit || _selectedObject)
        ClearTarget();
}

// Of all that lies under the finger, the thing whose middle is nearest to it. Pictures hide those behind them, but for
// pale ones, through which the player sees.
SceneObject* InteractionGroup::FindPicked(const engine::Ray& ray, Vec2 finger, bool& isCurrentHit) const {
    SceneObject* picked = nullptr;
    float best = std::numeric_limits<float>::max();
    bool isHidden = false;
    const auto hits = Collisions::RayCast(ray, std::numeric_limits<float>::max(), LayerHelper::InteractionMask);
    for (const engine::Hit& hit : hits) {
        SceneObject* candidate = hit.Collider ? GetInteractionObject(hit.Collider->Object()) : nullptr;
        // What is turned down here is dropped before the test for hiding, so it hides nothing
        // behind it.
        if (!candidate || IsEmptyThere(*candidate, hit, ray) || (_filterFunc && !_filterFunc(*candidate)))
            continue;
        // The marked thing is left out before it can hide others, so tapping the same spot again
        // reaches what else lies there.
        if (candidate == _selectedObject.Get()) {
            isCurrentHit = true;
            continue;
        }
        const auto* sprite = candidate->Get<engine::SpriteRenderer>();
        // The first opaque picture passes and raises isHidden, each later opaque one is dropped.
        // Pale pictures and things without a sprite neither hide nor are hidden: of opaque A, pale
        // B and opaque C, in this order, A and B stay in the running. It rests on the hits coming
        // from near to far.
        if (sprite && sprite->Color().A >= 1 && std::exchange(isHidden, true))
            continue;
        // Stands after the test for hiding, so an opaque picture out of reach still hides those
        // behind it.
        if (InteractionObject::GetDistance(candidate) > InteractionSystem::MaxTargetDistance)
            continue;
        const Vec3 middle = MainCamera::WorldToScreenPos(InteractionObject::GetInteractionPosition(candidate, false));
        if (const float distance = glm::distance(Vec2(middle), finger); distance < best) {
            best = distance;
            picked = candidate;
        }
    }
    return picked;
}

void InteractionGroup::MarkingTarget(SceneObject* target) {
    constexpr engine::Color Ally{1, 1, 1}, Other{1, 0, 0};
    // The old mark goes first. If both are the same object, the other order would wipe the mark
    // just set. Allies are marked white, all others red.
    InteractionObject::Mark(_selectedObject, {}, 0);
    _selectedObject = target;
    InteractionObject::Mark(target, ObjectIdentifier::IsAlly(target) ? Ally : Other, 1);
}

void InteractionGroup::OnSelectInteractionTarget(const InteractionObject* target) {
    // A flag is kept because _selectedObject may have lost its object, and the camera must be
    // released even then.
    const bool hadTarget = std::exchange(_hasTarget, target);  // which may be gone by now
    MarkingTarget(target ? target->Target() : nullptr);
    if (target) {
        // In combat the target is marked, but gets neither a menu nor a turn of the camera.
        if (CombatSystem::Instance().CombatMode())
            return;
        _interactionMenu->Show();
        using enum InteractionObject::Type;
        const bool isOfWorld = target->ObjectType() == Animal || target->ObjectType() == Prop;
        if (isOfWorld && CameraController::HasInstance())
            CameraController::Instance()->Target(target->Target(), CameraTime, CameraController::Ease::Linear);
        return;
    }
    _interactionMenu->Hide();
    // Only when there was a target: clearing twice does not move the camera again.
    if (hadTarget && CameraController::HasInstance())
        CameraController::Instance()->Target(nullptr, CameraTime, CameraController::Ease::Linear);
}

void InteractionGroup::OnClickInteractionMenu(const InteractionMenuData& entry) {
    // The choice is carried out while the target is still set; clearing it comes after.
    InteractionSystem::Instance().SelectInteractionMenu(entry);
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const bool isDead = player && !player->IsAlive();  // he keeps the choice until he lives again
    if (!isDead && !InteractionData::IsKeepInteractionMenuAction(entry.Action))
        ClearTarget();
}

void InteractionGroup::ShowPlayerDeadInteractionMenu() {
    InteractionSystem& interactions = InteractionSystem::Instance();
    InteractionMenuList& menu = interactions.MenuList();
    menu.Reset();
    if (!StatisticsSystem::Instance().IsNewbie())
        menu.Add(InteractionMenuData(Interaction::SetReviveReward));
    if (MapIndicators::HasInstance() && MapIndicators::Instance()->HasOneOrMoreWarpHoles())
        menu.Add(InteractionMenuData(Interaction::ReviveAtWarphole));
    const bool isRisky = Session::Region.Role() == Shared::Region::Role::Risky;
    // One of the two is added in any case, so this menu is never empty.
    menu.Add(InteractionMenuData(isRisky ? Interaction::ReviveAtCamp : Interaction::Revive));
    interactions.ShowClientMenuList(nullptr);
}

InteractionMenuListWidget* InteractionGroup::InteractionMenu() const {
    return _interactionMenu;
}
