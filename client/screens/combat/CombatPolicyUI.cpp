/*
 * Draws four arcs on the ground around the player's target, one for each side it can be struck
 * from, and turns a pick on that ring into a direction. OnChangeTarget fixes the radius and jumps
 * to the new target; OnLateFrame then glides after it. A pick only emits DirectionChanged, which
 * passes the side to CombatSystem; the arcs light up when its DirectionSelected comes back. The
 * wish to show directions is kept apart from whether arcs can be shown now, so it survives a
 * change of target.
 */
#include "combat/CombatPolicyUI.h"

#include <algorithm>
#include <cmath>

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "combat/CombatSystem.h"
#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "input/InputSystem.h"
#include "player/PlayerBehavior.h"
#include "render/MainCamera.h"

using engine::Time;
using engine::Vec3;

REFLECT_COMPONENT(UI::Combat::CombatPolicyUI, engine::Component,
                  FIELDS(_normalColor, _selectedColor, _circleRadiusFactor, _minCircleRadius, _maxCircleRadius,
                         _selectedArcFactor, _followTime, _deltaDistFactor, _deltaAngle),
                  CALLS())

namespace UI::Combat {

namespace {
// The order must match DamageDirection, as the enum is the index here and is made from the index
// elsewhere. A yaw of 0 points along +z and 90 along +x.
constexpr std::array<float, 4> Yaws{0, 180, -90, 90};  // by DamageDirection
constexpr float Width = 28;                            // of the ring, in units

Vec3 Towards(float yaw) {
    return {std::sin(glm::radians(yaw)), 0, std::cos(glm::radians(yaw))};
}

// The result lies within -180 to 180: from 170 to -170 the plain difference is -340, but the turn
// is 20.
float Turn(float from, float to) {  // the short way
    return std::remainder(to - from, 360.0f);
}
}

// Has to run before Refresh, since it creates the mesh that Refresh fills and the renderer shares.
void DirectionArc::Init(DamageDirection direction) {
    _direction = direction;
    auto& renderer = Object().AddComponent<engine::MeshRenderer>();
    auto material = std::make_shared<engine::Material>("Unlit/Transparent Colored");
    material->Set("_MainTex", engine::Texture::White());
    renderer.SetSharedMaterial(std::move(material));
    renderer.Shape = _mesh = std::make_shared<engine::Mesh>();
}

void DirectionArc::Refresh(float radius, const engine::Color& color) {
    constexpr float Gap = 4;  // degrees to the next one
    constexpr int Pieces = 12;
    const float middle = Yaws[static_cast<std::size_t>(_direction)], half = 45 - Gap;
    _radius = radius;
    _mesh->Clear();
    // Each piece is one quad, its corners running inner, outer, outer, inner around the edge. The
    // arc at yaw 90 reaches from 49 to 131 degrees, so each of its 12 pieces covers about 6.8.
    for (int i = 0; i < Pieces; ++i)
        for (const int end : {i, i + 1}) {
            const Vec3 way = Towards(middle - half + 2 * half * static_cast<float>(end) / Pieces);
            const Vec3 inner = way * (radius - Width), outer = way * radius;
            if (end == i)
                _mesh->Positions.insert(_mesh->Positions.end(), {inner, outer});
            else
                _mesh->Positions.insert(_mesh->Positions.end(), {outer, inner});
        }
    _mesh->Colors.assign(_mesh->Positions.size(), color);
    // The texture is plain white, so the coordinates need only the right count.
    _mesh->Uvs.resize(_mesh->Positions.size());
    _mesh->SetQuads(Pieces);
    _mesh->UpdateBounds();
    _mesh->Changed();
}

// The middle of the band as it was last drawn; an arc drawn with another radius when selected
// moves this point with it.
engine::Vec3 DirectionArc::UIPosition() const {
    const float middle = Yaws[static_cast<std::size_t>(_direction)];
    return MainCamera::WorldToUIPos(Place().ToWorld(Towards(middle) * (_radius - Width / 2)));
}

Vec3 CombatPolicyUI::ArcUIPosition(DamageDirection direction) const {
    for (const DirectionArc* arc : _arcs)
        if (arc && arc->Direction() == direction)
            return arc->UIPosition();
    return Vec3(0);
}

void CombatPolicyUI::OnFirstFrame() {
    for (std::size_t i = 0; i < _arcs.size(); ++i) {
        _arcs[i] = &Object().Owner().Create("Arc", &Object()).AddComponent<DirectionArc>();
        _arcs[i]->Init(static_cast<DamageDirection>(i));
        _arcs[i]->Object().SetActive(false);
    }
    CombatSystem& combat = CombatSystem::Instance();
    combat.TargetChanged.Add(*this, &CombatPolicyUI::OnChangeTarget);
    // The list replaces the former selection, so all arcs are cleared before the named ones are
    // lit.
    combat.DirectionSelected.Add(*this, [this](const std::vector<DamageDirection>& directions) {
        SetArcSelection(false);
        for (const DamageDirection direction : directions)
            SetArcSelection(true, direction);
    });
    combat.PolicyChanged.Add(*this,
                             [this](const std::string&) { SetDirectionEnable(CombatSystem::Instance().UseDirection); });
    DirectionChanged.Add(*this, [](DamageDirection side) { CombatSystem::Instance().SelectDirectionPolicy(side); });
    InputSystem::Instance().On(InputCommand::TouchPicking, *this,
                               [this](const InputCommandMessage& message) { OnPickObject(message); });
    // A target chosen before the signals were connected is picked up here.
    OnChangeTarget();
}

void CombatPolicyUI::OnChangeTarget() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    engine::SceneObject* target = player ? player->Target() : nullptr;
    _targetCharacter = target ? target->Get<CharacterBehavior>() : nullptr;
    if (_targetCharacter) {
        const float size = std::min(_targetCharacter->XRadius(), _targetCharacter->YRadius());
        _circleRadius = std::clamp(size * _circleRadiusFactor, _minCircleRadius, _maxCircleRadius);
        // Besides clearing the selection, this redraws every arc with the radius just computed.
        SetArcSelection(false);
        FollowTarget(1);
    }
    SetDirectionEnable(_useDirection);
}

void CombatPolicyUI::SetDirectionEnable(bool use) {
    _useDirection = use;
    for (DirectionArc* arc : _arcs)
        if (arc)
            arc->Object().SetActive(use && IsActivated());
}

// No direction means all arcs. Each one touched is redrawn, even if its selection stays the same.
void CombatPolicyUI::SetArcSelection(bool selected, std::optional<DamageDirection> direction) {
    for (DirectionArc* arc : _arcs)
        if (arc && (!direction || arc->Direction() == *direction)) {
            arc->IsSelected = selected;
            RefreshArcSprite(*arc);
        }
}

void CombatPolicyUI::RefreshArcSprite(DirectionArc& arc) const {
    if (arc.IsSelected)
        arc.Refresh(_circleRadius * _selectedArcFactor, _selectedColor);
    else
        arc.Refresh(_circleRadius, _normalColor);
}

void CombatPolicyUI::OnLateFrame() {
    if (_targetCharacter)
        FollowTarget(std::min(Time::Delta / _followTime, 1.0f));
    else if (_useDirection)
        SetDirectionEnable(true);  // he has gone
}

void CombatPolicyUI::FollowTarget(float share) {
    constexpr Vec3 OverTheGround(0, 4, 0);
    const Vec3 place = _targetCharacter->CurrentPosition();
    const float turned = _targetCharacter->CurrentYaw(), yaw = Place().EulerAngles().y;
    const bool isAnew = share >= 1;
    // The goal moves only when the target has left it by more than the tolerance, so small steps
    // and turns do not make the ring tremble. A share of 1 skips the tolerance.
    if (isAnew || glm::distance(place, _previousTargetPos) > _circleRadius * _deltaDistFactor)
        _previousTargetPos = place;
    if (isAnew || std::abs(Turn(_previousTargetYaw, turned)) > _deltaAngle)
        _previousTargetYaw = turned;
    Place().SetPosition(glm::mix(Place().Position(), _previousTargetPos + OverTheGround, share));
    Place().SetEulerAngles({0, yaw + Turn(yaw, _previousTargetYaw) * share, 0});
}

void CombatPolicyUI::OnPickObject(const InputCommandMessage& message) {
    const engine::Ray& ray = message.PickingRay;
    // A ray that does not point down never meets the ground ahead, and a level one would divide by
    // zero below.
    if (!_useDirection || !IsActivated() || ray.Direction.y >= 0)
        return;
    constexpr float Inner = 0.6f, Outer = 1.3f;  // fingers are wide
    // Meets the plane of the ring: from height 20 down to 4 with a slope of -0.8, the factor is
    // -16 / -0.8 = 20.
    const Vec3 ground = ray.Origin + ray.Direction * ((Place().Position().y - ray.Origin.y) / ray.Direction.y);
    const Vec3 way = ground - Place().Position();
    const float distance = glm::length(way);
    if (distance < _circleRadius * Inner || distance > _circleRadius * Outer)
        return;
    // Measured from the front of the ring: a pick at a world yaw of 100 on a ring turned by 30
    // gives 70, which is within 45 of 90 and so takes the fourth direction. On an exact border the
    // earlier entry wins.
    const float yaw = glm::degrees(std::atan2(way.x, way.z)) - Place().EulerAngles().y;
    for (std::size_t i = 0; i < Yaws.size(); ++i)
        if (std::abs(Turn(yaw, Yaws[i])) <= 45) {
            InputSystem::Instance().Touch().NotifyObjectPicked();
            return DirectionChanged(static_cast<DamageDirection>(i));
        }
}
}
