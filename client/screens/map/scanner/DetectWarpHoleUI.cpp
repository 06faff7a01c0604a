/*
 * Points from the player to warp holes found by a search and to a point of interest close by. The
 * search handler stops the player and passes the results to DetectWarpHoleUI, whose scanner
 * reveals one arrow for each turn of the radar, nearest first, and then fades out. The nearby
 * marker runs on its own, shown and hidden by updates from MapSystem. Each part has a flag in
 * _enabledType, and OnLateFrame moves both as long as either flag is set. The scanner's Finished
 * signal clears its flag.
 */
#include "map/scanner/DetectWarpHoleUI.h"

#include <algorithm>
#include <cmath>

#include "core/Maths.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweener.h"
#include "interaction/InteractionSystem.h"
#include "map/MapSystem.h"
#include "map/POIUpdater.h"
#include "messages/world/WarpholeSearch.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/movement/LocalMotionUpdater.h"
#include "progression/StatisticsSystem.h"
#include "render/MainCamera.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "world/TerrainA6.h"

using engine::Vec2;
using engine::Vec3;
using L10N::T;

REFLECT(DetectWarpHoleArrow::ArrowSetting, Distance, Scale, Alpha, PulseDuration, PositionRatio)
REFLECT(DetectWarpHoleNearbyMarker::MarkerSetting, Color, Scale, PulseDuration)
REFLECT_COMPONENT(DetectWarpHoleRadar, engine::Component, FIELDS(_tweenRotationForSpinner), CALLS())
REFLECT_COMPONENT(DetectWarpHoleArrow, engine::Component,
                  FIELDS(_widgetSelf, _arrowPositioner, _tweenPosition, _arrowSettings), CALLS())
REFLECT_COMPONENT(DetectWarpHoleScanner, engine::Component,
                  FIELDS(_detectWarpHoleRadar, _tweenAlphaFadeOut, _arrowBase, _preSpinCount, _postSpinCount), CALLS())
REFLECT_COMPONENT(DetectWarpHoleNearbyMarker, engine::Component,
                  FIELDS(_texture, _tweenPosition, _markerPositioner, _minDistance, _portSetting, _warpHoleSetting,
                         _craterSetting, _crackSetting),
                  CALLS())
REFLECT_COMPONENT(DetectWarpHoleUI, engine::Component, FIELDS(_projectionObject, _scanner, _nearbyMarker), CALLS())

namespace {
void SearchForWarpholes(const InteractionObject&) {
    InteractionSystem::Instance().SearchWarpholes([](const Messages::SearchedWarpholes& found) {
        // The answer comes later, when the player or the UI may no longer exist, so each is tested
        // here.
        if (!PlayerController::HasInstance())
            return;
        // The player stands still before the scanner opens, because the start of a move hides it.
        PlayerController::Instance()->StopMove();
        PlayerController::MotionUpdater()->Motion("Warp_Find", {.Time = 5, .ForceTransition = true});
        if (DetectWarpHoleUI::HasInstance())
            DetectWarpHoleUI::Instance()->ShowScanner(found.Results);
    });
}

// Nothing here names this constant again; it exists to hand the registration to InteractionSystem
// and is not to be dropped as unused.
const InteractionSystem::Verbs warpholeVerbs([](InteractionSystem& interactions) {
    interactions.AddInteractionHandler(InteractionSystem::Interaction::SearchWarphole, SearchForWarpholes);
});

constexpr float UnitsPerMetre = 100;

int MetresBetween(const Vec3& a, const Vec3& b) {
    // The fraction is cut off: 1299 units are 12 metres. Arrow settings and the marker's least
    // distance are compared with these whole metres.
    return static_cast<int>(glm::distance(a, b) / UnitsPerMetre);
}

// Turns a pointer that points up to where the target lies on the screen, as seen from the player.
void PointTo(engine::Transform& pointer, const Vec3& player, const Vec3& target) {
    constexpr float Ahead = 300;  // far away, the camera would bend the direction
    const Vec3 way = target - player;
    // At least 1, so that a player standing right on the target does not cause a division by 0.
    const float distance = std::max(glm::length(way), 1.0f);
    // Projects the player and a point 300 units from him towards the target; their difference is
    // the direction on the screen. A nearer target gives the same line, only with the point beyond
    // it.
    const Vec2 direction(MainCamera::WorldToUIPos(player + way / distance * Ahead) - MainCamera::WorldToUIPos(player));
    // The arctangent counts from the x axis but the picture points up, hence the 90: a target
    // straight above gives 0, one to the right gives -90.
    pointer.SetLocalEulerAngles({0, 0, glm::degrees(std::atan2(direction.y, direction.x)) - 90});
}

float AngleOf(const engine::Transform& turned) {
    // The radar and the arrows both go through here, so ShowArrows compares angles on the same
    // scale.
    return Utils::Maths::PositiveAngDeg(turned.LocalEulerAngles().z);
}
}

void DetectWarpHoleRadar::OnCreate() {
    _tweenRotationForSpinner->Finished.Add(*this, [this] {
        // Each finished turn is counted and starts the next, so the radar goes on until
        // FinishSpinning. The scanner takes its whole timing from this count.
        ++_currentSpinCount;
        _tweenRotationForSpinner->ResetToBeginning();
        _tweenRotationForSpinner->PlayForward();
    });
}

float DetectWarpHoleRadar::CurrentAngle() const {
    return AngleOf(_tweenRotationForSpinner->Place());
}

void DetectWarpHoleRadar::BeginSpinning() {
    _currentSpinCount = 0;
    _tweenRotationForSpinner->ResetToBeginning();
    _tweenRotationForSpinner->PlayForward();
}

void DetectWarpHoleRadar::FinishSpinning() {
    _tweenRotationForSpinner->ResetToBeginning();
    // A reset alone would not do: the tween has to be off, or its end would start another turn.
    _tweenRotationForSpinner->SetEnabled(false);
}

void DetectWarpHoleArrow::SetTarget(const Vec3& position) {
    _targetPosition = position;
    // Forgets the setting of the former target, so the next UpdatePosition applies one even if it
    // has the same index as before.
    _currentSettingIndex = -1;
    UpdateArrowSetting();
}

void DetectWarpHoleArrow::UpdatePosition(const Vec3& playerPosition) {
    PointTo(Place(), playerPosition, _targetPosition);
    const int index = GetSettingIndexByDistance(MetresBetween(_targetPosition, playerPosition));
    // The new index is stored and the old one compared, so tween, scale and alpha are touched only
    // when the arrow enters another distance step.
    if (std::exchange(_currentSettingIndex, index) != index)
        UpdateArrowSetting();
}

int DetectWarpHoleArrow::GetSettingIndexByDistance(int distance) const {
    // The first fitting entry wins, so the settings must run from far to near. With distances 100,
    // 30 and 5, a target 50 metres away takes the second; at 3 metres none fits and -1 hides the
    // arrow.
    const auto found =
        std::ranges::find_if(_arrowSettings, [=](const ArrowSetting& setting) { return distance >= setting.Distance; });
    return found == _arrowSettings.end() ? -1 : static_cast<int>(found - _arrowSettings.begin());
}

float DetectWarpHoleArrow::CurrentAngle() const {
    return AngleOf(Place());
}

void DetectWarpHoleArrow::UpdateArrowSetting() {
    const bool isShown = _currentSettingIndex >= 0;
    // Distance switches only the positioner, while the scanner switches the arrow's own object by
    // its turn. Neither undoes the other.
    _arrowPositioner->Object().SetActive(isShown);
    if (!isShown)
        return;
    const ArrowSetting& setting = _arrowSettings[static_cast<std::size_t>(_currentSettingIndex)];
    _tweenPosition->Duration = setting.PulseDuration;
    _arrowPositioner->SetAlpha(setting.Alpha);
    _arrowPositioner->Place().SetLocalScale(Vec3(setting.Scale));
    // The ratio is a share of the widget's height: 0.4 of 300 puts the arrow 120 units out along
    // the way it points.
    _arrowPositioner->Place().SetLocalPosition(
        {0, setting.PositionRatio * static_cast<float>(_widgetSelf->Height()), 0});
}

void DetectWarpHoleScanner::OnCreate() {
    _detectWarpHoleArrows.SetBase(_arrowBase.Get());
    _detectWarpHoleArrows.Init();
    _arrowBase->Object().SetActive(false);
    _tweenAlphaFadeOut->Finished.Add(*this, &DetectWarpHoleScanner::Hide);
    // BeginFadeOut takes an enabled tween for a fade under way, so it has to be off until then.
    _tweenAlphaFadeOut->SetEnabled(false);
    Object().SetActive(false);
}

void DetectWarpHoleScanner::Show(const std::vector<Messages::SearchResult>& results, const Vec3& position) {
    _isShow = true;
    // A new search may come during the fade of the last one; left running, that fade would end in
    // Hide and close the new results.
    _tweenAlphaFadeOut->ResetToBeginning();
    _tweenAlphaFadeOut->SetEnabled(false);
    Object().SetActive(true);
    SetSearchResults(results, position);
    // Added to _postSpinCount in UpdatePosition: a modifier of 2 keeps the arrows for two more
    // turns after the last one's.
    _additionalSpinCount = static_cast<int>(StatisticsSystem::Instance().GetModifier("poi_searching_plus", 0));
    _detectWarpHoleRadar->BeginSpinning();
}

void DetectWarpHoleScanner::SetSearchResults(const std::vector<Messages::SearchResult>& results, const Vec3& position) {
    std::vector<Vec3> targets;
    for (const Messages::SearchResult& result : results)
        targets.push_back(TerrainA6::TilePositionToClientPosition(result.Tile, true));
    // The order decides the turns: the arrow at place i appears in turn i after the pre-spins, so
    // the nearest target comes first.
    std::ranges::sort(targets, {}, [&](const Vec3& target) { return glm::distance(target, position); });
    _detectWarpHoleArrows.Set(static_cast<int>(targets.size()));
    for (int i = 0; i < _detectWarpHoleArrows.Count(); ++i) {
        _detectWarpHoleArrows[i]->SetTarget(targets[static_cast<std::size_t>(i)]);
        _detectWarpHoleArrows[i]->UpdatePosition(position);
        // Setting and angle are ready by now, but the arrow stays off until ShowArrows reaches its
        // turn.
        _detectWarpHoleArrows[i]->Object().SetActive(false);
    }
}

void DetectWarpHoleScanner::UpdatePosition(const Vec3& position) {
    if (!_isShow)
        return;
    for (DetectWarpHoleArrow* arrow : _detectWarpHoleArrows)
        arrow->UpdatePosition(position);
    // Below 0 during the pre-spins, when no arrow appears. With 2 pre-spins, 3 arrows, 1 post-spin
    // and nothing added, the first arrow has its turn at count 2 and the fade begins at count 6,
    // where the index is 4.
    const int index = _detectWarpHoleRadar->CurrentSpinCount() - _preSpinCount;
    ShowArrows(index);
    if (index >= _detectWarpHoleArrows.Count() + _postSpinCount + _additionalSpinCount)
        BeginFadeOut();
}

// The one whose turn it is appears when the radar has come there; those before it have been seen.
void DetectWarpHoleScanner::ShowArrows(int index) {
    for (int i = 0; i <= index && i < _detectWarpHoleArrows.Count(); ++i) {
        DetectWarpHoleArrow& arrow = *_detectWarpHoleArrows[i];
        // The current arrow waits until the radar's angle has come down to its own: one at 270
        // appears when the radar reads 270 or less. Arrows are only switched on here, so those
        // shown stay.
        if (i < index || _detectWarpHoleRadar->CurrentAngle() <= arrow.CurrentAngle())
            arrow.Object().SetActive(true);
    }
}

void DetectWarpHoleScanner::BeginFadeOut() {
    // UpdatePosition calls this on every frame once the turns are over; without the test the fade
    // would start again each time and never end.
    if (_tweenAlphaFadeOut->Enabled())
        return;
    _tweenAlphaFadeOut->ResetToBeginning();
    _tweenAlphaFadeOut->PlayForward();
}

void DetectWarpHoleScanner::Hide() {
    // Both the end of the fade and every start of a move come here. Only the first call after a
    // Show does anything, so Finished is raised once for each showing.
    if (!std::exchange(_isShow, false))
        return;
    _detectWarpHoleRadar->FinishSpinning();
    Object().SetActive(false);
    Finished();
}

bool DetectWarpHoleNearbyMarker::Show(PointOfInterest type, const Vec3& target) {
    constexpr float MessageTime = 3;
    const MarkerSetting* setting = nullptr;
    std::string_view message;
    switch (type) {
        case PointOfInterest::Port:
            setting = &_portSetting;
            message = T::_("근처에 항구가 있습니다.");
            break;
        case PointOfInterest::Warphole:
        case PointOfInterest::CargoWarphole:
            setting = &_warpHoleSetting;
            message = T::_("근처에 워프홀이 있습니다.");
            break;
        case PointOfInterest::Crater:
            setting = &_craterSetting;
            message = T::_("근처에 크레이터가 있습니다.");
            break;
        case PointOfInterest::Crack:
            setting = &_crackSetting;
            message = T::_("근처에 균열이 있습니다.");
            break;
        default:
            // Nothing has been changed yet, so a marker shown before would stay; the caller has to
            // hide it when it gets false.
            return false;
    }
    _texture->SetColor(setting->Color);
    _texture->Place().SetLocalScale(Vec3(setting->Scale));
    _tweenPosition->Duration = setting->PulseDuration;
    _targetPosition = target;
    Object().SetActive(true);
    UIManager::SystemMsg(message, MessageTime);
    return true;
}

void DetectWarpHoleNearbyMarker::Hide() {
    Object().SetActive(false);
}

void DetectWarpHoleNearbyMarker::UpdatePosition(const Vec3& playerPosition) {
    if (!Object().IsActive())
        return;
    PointTo(Place(), playerPosition, _targetPosition);
    // Switches the positioner and not the whole object, because an inactive object would end this
    // method at the test above and the marker could not come back when the player walks away. With
    // a least distance of 5, it is hidden at 4 metres and seen at 5.
    _markerPositioner->SetActive(MetresBetween(_targetPosition, playerPosition) >= _minDistance);
}

void DetectWarpHoleUI::OnFirstFrame() {
    _scanner->Finished.Add(*this, [this] { Active(EnabledType::Scanner, false); });
    _nearbyMarker->Hide();
    MapSystem::Instance().POIs().NearbyPOIUpdated.Add(
        *this, [this](const std::optional<Logic::Map::POIUpdater::NearbyPOI>& nearby) {
            // Without a nearby point Show is not called at all; no point and a type without a
            // marker both end in hiding it.
            const bool isShown = nearby && _nearbyMarker->Show(nearby->Type, nearby->Position);
            if (!isShown)
                _nearbyMarker->Hide();
            Active(EnabledType::NearbyMarker, isShown);
        });
    if (PlayerController::HasInstance())
        PlayerController::Instance()->MoveStarted.Add(*this, [this] { _scanner->Hide(); });
}

void DetectWarpHoleUI::ShowScanner(const std::vector<Messages::SearchResult>& results) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    // Without a local player there is no position to sort the targets from, so the results are
    // dropped.
    if (!player)
        return;
    _scanner->Show(results, player->CurrentPosition());
    Active(EnabledType::Scanner, true);
}

void DetectWarpHoleUI::Active(EnabledType type, bool active) {
    // Separate flags let one part end while the other goes on being moved.
    _enabledType[static_cast<std::size_t>(type)] = active;
}

void DetectWarpHoleUI::OnLateFrame() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!player || std::ranges::none_of(_enabledType, [](bool isEnabled) { return isEnabled; }))
        return;
    const Vec3 position = player->CurrentPosition();
    // Follows the player's place on the screen, the same point from which PointTo takes its
    // directions.
    _projectionObject->Place().SetLocalPosition({Vec2(MainCamera::WorldToUIPos(position)), 0});
    // Both are called even if only one flag is set; each returns at once when it is not shown.
    _scanner->UpdatePosition(position);
    _nearbyMarker->UpdatePosition(position);
}
