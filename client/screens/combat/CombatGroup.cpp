/*
 * Switches the player between the normal, preview, battle and mount views and turns his touches
 * into requests to fight, move or throw. BattleZoomView is the one way to change the view: it
 * moves the camera and refreshes the widgets that depend on it. A tap on an enemy fills only
 * _selectedTarget; _target follows the player's own target when CombatSystem reports a change, so
 * a confirmed choice travels through CombatSystem before it is shown as the one fought.
 * OnLateFrame keeps the marks on the target, notes its death and steers after a dragged finger.
 */
#include "combat/CombatGroup.h"

#include <glm/geometric.hpp>

#include "combat/CatapultStateWidget.h"
#include "combat/ChaseSwitch.h"
#include "combat/DamageRecorder.h"
#include "combat/Inspectors.h"
#include "combat/ObjectIdentifier.h"
#include "combat/PolicySelector.h"
#include "combat/SelectTargetWidget.h"
#include "combat/TargetWidget.h"
#include "core/Preferences.h"
#include "core/Session.h"
#include "core/WorldPosition.h"
#include "engine/app/Time.h"
#include "engine/input/FrameInput.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchRouter.h"
#include "entities/ObjectManager.h"
#include "hud/alarms/AlarmGroup.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/fights/DeathActionDescriptor.h"
#include "player/riding/Driver.h"
#include "render/CameraController.h"
#include "render/MainCamera.h"
#include "render/particles/ParticleManager.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UISound.h"
#include "ui/VisibleController.h"
#include "uikit/PresetColor.h"
#include "vehicles/Catapult.h"
#include "vehicles/VehicleCatapult.h"
#include "vehicles/VehicleProp.h"
#include "world/ImmovableBase.h"

using engine::SceneObject;
using engine::Time;
using engine::Vec2;
using engine::Vec3;
using engine::ui::EventListener;
using engine::ui::TouchRouter;
using L10N::T;

namespace UI::Combat {

REFLECT_COMPONENT(CombatGroup, UIBase,
                  FIELDS(_targetWidget, _selectTargetWidget, _cataplutStateWidget, _battleZoomButton,
                         _battleZoomIconAlert, _inspectors, _pressMoveCursorSprite, _targetDebugLabel, _selectEffect,
                         _moveCursorParticle, _chaseToggleButton, _policySelector),
                  CALLS())

namespace {
constexpr const char* BattleZoomKey = "BattleZoom";
constexpr float DefaultBattleZoom = 0.567f;
constexpr float BattleMinZoom = 0.42f;
constexpr float BattleMaxZoom = 0.63f;
constexpr float OutlineWidth = 4;
constexpr Vec3 BesidePlate{90, 0, 0};  // to the right of a target's name and life

Vec3 ToUI(Vec2 pixels) {
    return MainCamera::ScreenPosToUIPos(Vec3(pixels, 0));
}
}

// The zoom is 0 until OnFirstFrame has read it, so a group destroyed before that does not
// overwrite the stored value.
void CombatGroup::OnDestroy() {
    if (_battleZoom > 0)
        Preferences::SetFloat(BattleZoomKey, _battleZoom);
}

void CombatGroup::OnFirstFrame() {
    _battleZoom = Preferences::GetFloat(BattleZoomKey, Preferences::Level::Device, DefaultBattleZoom);
    ParticleManager::Cache(_selectEffect);
    ParticleManager::Cache(_moveCursorParticle);
    _selectTargetWidget->ChangeTargetClicked.Add(*this, &CombatGroup::OnClickChangeTargetButton);
    _selectTargetWidget->CancelClicked.Add(*this, [this] { SetSelectedTarget(nullptr); });
    HideAllUI();
    _battleZoomButton->SetActive(false);
    _policySelector->Initialize();
    _policySelector->Show(false);
    // The prologue stops here: no view, combat or interaction signal is connected after this
    // point.
    if (Session::IsPrologueMode())
        return SetEnabled(false);
    EventListener::Get(*_battleZoomButton).Clicked.Add(*this, [this](SceneObject*) {
        BattleZoomView(BattleViewMode::Preview);
        UISound::PlayClick(UISound::ClickType::ButtonDefault);
    });
    CombatSystem& combat = CombatSystem::Instance();
    VehicleCatapult::AimingChanged.Add(
        *this, [this](bool isAiming) { BattleZoomView(isAiming ? BattleViewMode::Mount : BattleViewMode::Normal); });
    combat.TargetChanged.Add(*this, &CombatGroup::OnChangeTarget);
    combat.ChangedCombatMode.Add(*this, &CombatGroup::OnChangeCombatMode);
    combat.CombatStateChanged.Add(*this, &CombatGroup::OnChangeCombatState);
    combat.DamageRecorder().RecordUpdated.Add(*this, [this] {
        if (!CombatSystem::DamageLogEnabled)
            return;
        _targetDebugLabel->Object().SetActive(true);
        _targetDebugLabel->SetText(CombatSystem::Instance().DamageRecorder().GetResult());
    });
    combat.DamageRecorder().RecordEnded.Add(*this, [] {
        if (CombatSystem::DamageLogEnabled)
            UI::Alarm::AlarmGroup::ShowAlarm(
                engine::Concat("Combat Result\n", CombatSystem::Instance().DamageRecorder().GetResult()),
                "alarm_private", 20);
    });
    // In the normal view the plate shows the interaction target, so it has to follow each new
    // choice there.
    InteractionSystem::Instance().InteractionTargetSelected.Add(
        *this, [this](const InteractionObject*) { RefreshTargetWidget(); });
    _chaseToggleButton->Clicked.Add(*this, [this] { SetChaseMode(!_isChase, false); });
    if (Session::Region.Role() != Shared::Region::Role::Tutorial) {
        _battleZoomButton->SetActive(true);
        if (CameraController::HasInstance())
            CameraController::Instance()->TryOverZoom.Add(*this, &CombatGroup::OnTryOverZoom);
    }
    _besideToDos.Follow(*this, *_battleZoomButton);
}

// Touches are heard only between OnEnable and OnDisable, while the signals added in OnFirstFrame
// are not removed by OnDisable.
void CombatGroup::OnEnable() {
    TouchRouter::Clicked.Add(*this, &CombatGroup::OnScreenTouch);
    TouchRouter::Pressed.Add(*this, &CombatGroup::OnScreenPress);
    TouchRouter::Dragged.Add(*this, [this](SceneObject* touched, Vec2) { OnScreenDrag(touched); });
}

void CombatGroup::OnDisable() {
    TouchRouter::Clicked.Remove(*this);
    TouchRouter::Pressed.Remove(*this);
    TouchRouter::Dragged.Remove(*this);
}

// Also runs when combat mode ends. It hides the catapult widget regardless of the view, so
// OnChangeCombatMode has to bring that back for a player who is still mounted.
void CombatGroup::HideAllUI() {
    _targetDebugLabel->Object().SetActive(false);
    _chaseToggleButton->Object().SetActive(false);
    _selectTargetWidget->Set(nullptr);
    _inspectors->Hide();
    _pressMoveCursorSprite->SetActive(false);
    _cataplutStateWidget->Object().SetActive(false);
}

// --- Views

void CombatGroup::BattleZoomView(BattleViewMode mode) {
    if (mode == _battleView)
        return;
    // The new view must be in place before the calls below, as MoveCamera and both Refresh methods
    // read _battleView. The old one is handed on because MoveCamera needs to know whose zoom it is
    // about to leave.
    const BattleViewMode before = std::exchange(_battleView, mode);
    const bool isNormal = mode == BattleViewMode::Normal;
    InteractionSystem::Instance().SetInteractionTarget(nullptr);
    MoveCamera(before);
    // The victory sound belongs to a return to the normal view soon after a kill: with a kill at
    // 100 s it plays at 104 s, but no longer at 105 s.
    if (isNormal) {
        constexpr float VictoryTime = 5;
        if (_lastKilledAt && Time::Now < *_lastKilledAt + VictoryTime)
            SoundManager::PlayEvent("ui_battle_win");
        _inspectors->Hide();
        SetSelectedTarget(nullptr);
    }
    RefreshBattleZoomButton();
    RefreshTargetWidget();
    _cataplutStateWidget->Object().SetActive(mode == BattleViewMode::Mount);
    // Makes the next OnLateFrame look for near targets at once instead of waiting for the time set
    // before.
    _combatObjectUpdateAt = 0;
    ::VisibleController::Hide(VisibleType::Normally, !isNormal, "Battle", isNormal ? 0.2f : 0);
    // Comes last, so that listeners find the view, the camera request and the widgets already
    // changed.
    BattleZoomModeChanged(mode);
}

// Each view keeps its own zoom.
void CombatGroup::MoveCamera(BattleViewMode before) {
    constexpr auto Linear = CameraController::Ease::Linear;
    constexpr float InTime = 0.3f, OutTime = 0.5f;
    if (!CameraController::HasInstance())
        return;
    // The normal zoom is saved on leaving that view, the battle zoom only on going straight from
    // Battle to Normal. Say the player is at 1.0, enters battle at 0.567 and pinches to 0.5: on
    // return 0.5 is kept and the camera goes back to 1.0, and the next preview or battle opens at
    // 0.5. Changes made in a preview are not kept.
    const float zoom = MainCamera::HasInstance() ? MainCamera::Instance()->Zoom() : 1;
    if (before == BattleViewMode::Normal)
        _prevZoom = zoom;
    else if (before == BattleViewMode::Battle && _battleView == BattleViewMode::Normal)
        _battleZoom = zoom;
    // The range is set before the zoom in each case. In Mount both ends of the range are 0.42,
    // which leaves the player no zoom of his own.
    CameraController& camera = *CameraController::Instance();
    if (_battleView == BattleViewMode::Normal)
        camera.ZoomRange(CameraController::DefaultMinZoom, CameraController::DefaultMaxZoom, InTime, Linear)
            .Zoom(_prevZoom, InTime, Linear);
    else if (_battleView == BattleViewMode::Mount)
        camera.ZoomRange(BattleMinZoom, BattleMinZoom, OutTime, Linear).Zoom(BattleMinZoom, OutTime, Linear);
    else
        camera.ZoomRange(BattleMinZoom, BattleMaxZoom, OutTime, Linear).Zoom(_battleZoom, OutTime, Linear);
}

// Combat mode draws the player into the battle view from any other, even from a catapult. Its end
// takes back only the battle view; a preview or a mount goes on.
void CombatGroup::OnChangeCombatMode(bool isCombat) {
    if (isCombat) {
        BattleZoomView(BattleViewMode::Battle);
        // The choice outlives a battle, so it is requested again for the new one, and the switch
        // jumps to it without a tween.
        SetChaseMode(_isChase, true);
        return;
    }
    if (_battleView == BattleViewMode::Battle)
        BattleZoomView(BattleViewMode::Normal);
    MoveToCursor(false);
    HideAllUI();
    _cataplutStateWidget->Object().SetActive(_battleView == BattleViewMode::Mount);
}

// The chase switch and the policies need the state Battle itself; combat mode or another state is
// not enough.
void CombatGroup::OnChangeCombatState(CombatSystem::State state) {
    const bool isFighting = state == CombatSystem::State::Battle;
    _chaseToggleButton->Object().SetActive(isFighting);
    _policySelector->Show(isFighting);
    RefreshBattleZoomButton();
}

// Zooming on past the end of the range changes the view: an offset of -1.0 in the normal view
// opens the preview, and 0.4 in the preview closes it. Offsets of exactly -0.9 and 0.3 do nothing.
// In combat mode the view belongs to the fight and is left alone.
void CombatGroup::OnTryOverZoom(float offset) {
    constexpr float Out = -0.9f, In = 0.3f;
    if (CombatSystem::Instance().CombatMode())
        return;
    if (_battleView == BattleViewMode::Normal && offset < Out)
        BattleZoomView(BattleViewMode::Preview);
    else if (_battleView == BattleViewMode::Preview && offset > In)
        BattleZoomView(BattleViewMode::Normal);
}

// Depends on both the view and the combat state, so a change of either has to call this.
void CombatGroup::RefreshBattleZoomButton() {
    _battleZoomButton->SetActive(_battleView == BattleViewMode::Normal &&
                                 CombatSystem::Instance().CombatState() == CombatSystem::State::None);
}

void CombatGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    _besideToDos.OnScreenResized();
}

// Holding means the place where the player stands at this moment, not where he stood when the
// fight began. Without a local player no place is requested, but the choice is still kept and
// shown.
void CombatGroup::SetChaseMode(bool isChase, bool instant) {
    _isChase = isChase;
    if (isChase) {
        CombatSystem::Instance().RequestChaseTarget();
    } else if (const PlayerBehavior* player = PlayerBehavior::LocalPlayer) {
        WorldPosition place;
        place.SetFromClientPosition(player->CurrentPosition());
        CombatSystem::Instance().RequestKeepPosition(place);
    }
    _chaseToggleButton->Set(isChase, instant);
}

// --- Targets

void CombatGroup::RefreshTargetWidget() {
    DamageableEntityPtr shown;
    if (_battleView == BattleViewMode::Preview) {
        shown = _selectedTarget;
    } else if (_battleView == BattleViewMode::Battle) {
        shown = _target;
    } else if (_battleView == BattleViewMode::Normal) {
        const auto& target = InteractionSystem::Instance().Target;
        SceneObject* object = target ? target->Target() : nullptr;
        if (object && InteractionSystem::CombatTargetObjectFilter(*object) && !ObjectIdentifier::IsAlly(object))
            shown = DamageableEntity::Create(object);
    }
    _targetWidget->SetTarget(shown);
}

void CombatGroup::SelectTarget(DamageableEntityPtr target) {
    constexpr engine::Color Red{1, 0, 0, 1};
    // The first test catches the same pointer and null for null; the second catches another object
    // that stands for the same entity. Without it, a repeated report of one target would mark and
    // refresh everything again.
    if (_target == target || (IsHere(target) && IsSame(_target, target)))
        return;
    // The old outline must go before _target is overwritten, since nothing else here remembers
    // whom it was on.
    if (IsHere(_target))
        InteractionObject::Mark(_target->Object(), Red, 0);
    _target = std::move(target);
    if (IsHere(_target)) {
        InteractionObject::Mark(_target->Object(), Red, OutlineWidth);
        // Going from one target to another keeps the running effect; FollowTarget moves it to the
        // new place.
        if (!_selectParticleId)
            _selectParticleId = ParticleManager::Emit(_selectEffect, {.Position = _target->GetCurrentPosition()});
    } else {
        // A target that is no longer here ends up as null as well, so OnLateFrame does not try to
        // drop it again each frame.
        _target = nullptr;
        _targetDebugLabel->Object().SetActive(false);
        // The id returns to 0, which lets the next target emit a new effect.
        ParticleManager::Stop(std::exchange(_selectParticleId, 0), true);
    }
    RefreshTargetWidget();
    _inspectors->UpdateSelectedInspectorState(_target, _selectedTarget);
}

void CombatGroup::OnChangeTarget() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    SelectTarget(player && player->Target() ? DamageableEntity::Create(player->Target()) : nullptr);
}

// Works like SelectTarget, but for the tapped entity: a yellow outline and the widget that offers
// to confirm or cancel. Either outline is removed by setting its width to 0.
void CombatGroup::SetSelectedTarget(DamageableEntityPtr target) {
    if (_selectedTarget == target || (IsHere(target) && IsSame(_selectedTarget, target)))
        return;
    if (IsHere(_selectedTarget))
        InteractionObject::Mark(_selectedTarget->Object(), PresetColor::UIYellow, 0);
    _selectedTarget = std::move(target);
    if (IsHere(_selectedTarget))
        InteractionObject::Mark(_selectedTarget->Object(), PresetColor::UIYellow, OutlineWidth);
    RefreshTargetWidget();
    _selectTargetWidget->Set(_selectedTarget);
    _inspectors->UpdateSelectedInspectorState(_target, _selectedTarget);
}

// Outside combat mode the confirmed entity starts a battle; within it the fight only changes its
// target, and an immovable one is named together with its tile. An entity that has gone in the
// meantime sends nothing, but the selection is cleared all the same.
void CombatGroup::OnClickChangeTargetButton(const DamageableEntityPtr& entity) {
    CombatSystem& combat = CombatSystem::Instance();
    if (IsHere(entity)) {
        const auto* immovable = entity->Object()->Get<ImmovableBase>();
        if (!combat.CombatMode())
            combat.TryServerSideBattleEnter(entity->Object());
        else if (immovable)
            combat.RequestTargetChange(entity->GetEntityId(), immovable->WorldTile);
        else
            combat.RequestTargetChange(entity->GetEntityId());
    }
    SetSelectedTarget(nullptr);
}

// --- Touches on the world

void CombatGroup::OnScreenTouch(SceneObject* touched) {
    if (touched || _battleView == BattleViewMode::Normal)
        return;
    if (_battleView == BattleViewMode::Mount)
        TouchScreenInMount();
    else
        TouchScreenInBattle();
}

// A tap on no enemy sends the player there in combat mode and leaves the selection as it was.
// Without combat mode it clears the selection.
void CombatGroup::TouchScreenInBattle() {
    const Vec3 point = ToUI(TouchRouter::LastPosition);
    const DamageableEntityPtr touched = FindTouched(point);
    if (!touched && CombatSystem::Instance().CombatMode()) {
        const Vec3 place = MainCamera::UIPosToWorldPos(point);
        ShowMoveCursor(place);
        MoveTo(place, true);
        return;
    }
    SetSelectedTarget(touched);
}

// The nearest one under the finger. Those that are targets already leave the tap to others behind them.
DamageableEntityPtr CombatGroup::FindTouched(const Vec3& point) const {
    constexpr float Reach = 1.5f;
    const float zoom = MainCamera::HasInstance() ? MainCamera::Instance()->Zoom() : 1;
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    DamageableEntityPtr nearest;
    float least = 1000;  // units of the interface
    for (const DamageableEntityPtr& enemy : _enemies) {
        // The player himself is passed over too, in case he is among the entities.
        if (!IsHere(enemy) || IsSame(enemy, _target) || IsSame(enemy, _selectedTarget) ||
            (player && enemy->Object() == &player->Object()))
            continue;
        const Vec3 middle = MainCamera::WorldToUIPos(enemy->GetInteractionPosition());
        // The reach is measured in the interface and shrinks with the view. At zoom 0.5, with a
        // bound radius of 40 and a scale of 1, it is 0.5 * 1.5 * 40 = 30, so a tap 25 units from
        // the middle hits and one at 31 misses.
        const float radius = zoom * Reach * ObjectManager::GetBoundRadius(enemy->GetEntityTypeId()) *
                             enemy->Object()->Place().LocalScale().x;
        const float distance = glm::distance(Vec2(middle), Vec2(point));
        if (distance <= radius && distance < least) {
            least = distance;
            nearest = enemy;
        }
    }
    return nearest;
}

// A second finger means something other than steering, such as a pinch, so only a single one
// starts it.
void CombatGroup::OnScreenDrag(SceneObject* touched) {
    if (!touched && CombatSystem::Instance().CombatMode() && engine::CurrentInput().Touches.size() <= 1)
        MoveToCursor(true);
}

// Acts on the release that ends a drag. The cursor goes in either case, but a finger lifted over
// an object gives no last place to walk to.
void CombatGroup::OnScreenPress(SceneObject* touched, bool press) {
    if (press || !_moveToCursor || !CombatSystem::Instance().CombatMode())
        return;
    MoveToCursor(false);
    if (touched)
        return;
    const Vec3 place = MainCamera::UIPosToWorldPos(ToUI(TouchRouter::LastPosition));
    ShowMoveCursor(place);
    MoveTo(place, true);
}

void CombatGroup::MoveToCursor(bool enable) {
    if (std::exchange(_moveToCursor, enable) != enable)
        _pressMoveCursorSprite->SetActive(enable);
}

// Limits how often a held finger sends requests; taps and releases pass force and always get
// through. A forced request restarts the interval as well: after one at 10.0 s, FollowFinger can
// send again from 10.5 s.
void CombatGroup::MoveTo(const Vec3& position, bool force) {
    constexpr float Interval = 0.5f;
    if (!force && Time::Now < _availableSendMoveRequestAt)
        return;
    CombatSystem::Instance().RequestMoveTo(position);
    _availableSendMoveRequestAt = Time::Now + Interval;
}

void CombatGroup::ShowMoveCursor(const Vec3& position) const {
    ParticleManager::Emit(_moveCursorParticle, {.Position = position});
}

// Where the finger points, the catapult throws.
void CombatGroup::TouchScreenInMount() {
    // Every link from the player to the catapult's state can be absent, for instance when he
    // drives another vehicle. The tap is then dropped without a warning.
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const auto* vehicle =
        player && player->Driver() ? dynamic_cast<VehicleProp*>(player->Driver()->Vehicle()) : nullptr;
    const Artifact* building = vehicle ? vehicle->GetArtifact() : nullptr;
    const Catapult* catapult = building ? building->GetArtifactComponent<Catapult>() : nullptr;
    if (!catapult || !building->ArtifactState.Catapult)
        return;
    const Messages::CatapultState& state = *building->ArtifactState.Catapult;
    const Vec3 target = MainCamera::UIPosToWorldPos(ToUI(TouchRouter::LastPosition));
    const float distance = glm::distance(building->Center(), target);
    // Cooling is judged by the predicted server time, not by the frame time used elsewhere here.
    // It is tested before the range, so a tap gives one warning at most. Both limits are
    // inclusive: with a range of 5 to 30, a throw at exactly 5 or 30 is sent.
    if (Connections::Frontend().GetPredictedServerTime() < catapult->LastProjectile().CoolingUntil)
        return ShowCatapultWarning(T::_("아직 발사할 수 없습니다."));
    if (distance < state.AtkRangeMin)
        return ShowCatapultWarning(T::_("너무 가까워서 발사할 수 없습니다."));
    if (distance > state.AtkRangeMax)
        return ShowCatapultWarning(T::_("너무 멀어서 발사할 수 없습니다."));
    Messages::FireProjectileFromVehicle shot{building->EntityId, building->WorldTile};
    shot.TargetPosition.SetFromClientPosition(target);
    Connections::Frontend().Send(shot);
    SoundManager::PlayEvent("ui_catapult_point_click");
}

void CombatGroup::ShowCatapultWarning(std::string_view text) {
    UIManager::SystemMsg("CatapultWarning", text, 3);
    SoundManager::PlayEvent("ui_catapult_unavailable");
}

// --- Each frame

void CombatGroup::OnLateFrame() {
    if (IsHere(_target)) {
        FollowTarget();
        CheckKill();
    } else if (_target) {
        SelectTarget(nullptr);
    }
    if (_moveToCursor)
        FollowFinger();
    if (Time::Now >= _combatObjectUpdateAt)
        UpdateNearTargets();
}

void CombatGroup::FollowTarget() {
    const Vec3 place = _target->GetInteractionPosition();
    // The effect may still be loading when its id is known, so it is placed anew each frame as
    // soon as it exists. It stays at ground height, whatever the height of the target.
    if (ParticleManager::HasInstance())
        if (SceneObject* particle = ParticleManager::Instance()->GetParticleIfLoaded(_selectParticleId))
            particle->Place().SetPosition({place.x, ParticleManager::GroundHeight, place.z});
    if (_targetDebugLabel->IsActive())
        _targetDebugLabel->Place().SetLocalPosition(MainCamera::WorldToUIPos(place) + BesidePlate);
}

void CombatGroup::CheckKill() {
    // A dead target can remain the target for many frames. Remembering it makes the kill count
    // once, so the time used for the victory sound is not pushed on while the body lies there.
    if (_target->IsAlive() || IsSame(_target, _lastKilledTarget))
        return;
    _lastKilledTarget = _target;
    _lastKilledAt = Time::Now;
    DeathActionDescriptor::SetLastAction(DeathActionDescriptor::ActionType::BattleKill, _target->GetName());
}

// Runs each frame because a finger at rest sends no drags. Combat mode can end while the finger is
// down, and then the steering ends too.
void CombatGroup::FollowFinger() {
    if (!CombatSystem::Instance().CombatMode())
        return MoveToCursor(false);
    const Vec3 point = ToUI(TouchRouter::LastPosition);
    _pressMoveCursorSprite->Place().SetLocalPosition({point.x, point.y, 0});
    MoveTo(MainCamera::UIPosToWorldPos(point), false);
}
}
