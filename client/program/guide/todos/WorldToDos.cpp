// To-dos about what is done in the world.
#include <algorithm>

#include <glm/geometric.hpp>

#include "buildings/Artifact.h"
#include "buildings/ArtifactManager.h"
#include "combat/ObjectIdentifier.h"
#include "core/Enums.h"
#include "core/StringExtensions.h"
#include "creatures/AnimalBehavior.h"
#include "engine/app/Time.h"
#include "estates/EstateSystem.h"
#include "gamedata/Animals.h"
#include "guide/PlayGuideSystem.h"
#include "guide/Surroundings.h"
#include "guide/todos/ListeningToDo.h"
#include "guide/todos/ToDoFactory.h"
#include "map/MapSystem.h"
#include "map/PointsExtension.h"
#include "map/routes/ExploreGroup.h"
#include "pets/PetManager.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/PlayerManager.h"
#include "player/effects/PlayerStatusEffectSystem.h"
#include "player/riding/Driver.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "world/TerrainA6.h"
#include "world/TerrainDataHelper.h"
#include "world/TimeGauge.h"

using engine::Time;
using L10N::T;
using Shared::Region::Role;
using Shared::Teleport::TeleportType;
using Utils::Extensions::ToInt;
namespace Util = Logic::PlayGuide::Util;

namespace {
// Keeps the searches for animals from running at each call of Process.
constexpr float CheckPeriod = 1;  // seconds between looks around

// Some seconds after the first step.
class MovePlayerToDo : public ListeningToDo {
public:
    explicit MovePlayerToDo(float checkTime) : CheckTime(checkTime) {}
    void OnAddItem() override {
        // The controller has to exist by now; without it no step is heard and the deadline is not
        // set.
        if (PlayerController::HasInstance())
            Events.Hear(PlayerController::Instance()->MoveStarted, [this] {
                // Only the first step counts. If the to-do went on listening, each new step would
                // push the deadline further away.
                Events.Stop();
                _completeTime = Time::Now + CheckTime;
            });
    }
    void OnRemoveItem() override {
        ListeningToDo::OnRemoveItem();
        // Puts the to-do back to its unstarted state, so that an old deadline can't complete it if
        // it is added again.
        _completeTime = -1;
    }
    void Process() override {
        // The deadline is -1 until the first step, and the test for a positive value keeps that
        // from passing as a time long gone.
        if (_completeTime > 0 && Time::Now >= _completeTime)
            CallComplete();
    }

private:
    float CheckTime;
    float _completeTime = -1;
};

// So long without an animal nearby.
class RunAwayToDo : public ToDoBase {
public:
    explicit RunAwayToDo(float checkTime) : _checkTime(checkTime) {}
    // Starts the clock at the moment of adding. Left at 0, the first look would count all the time
    // since the program started as time spent away from animals.
    void OnAddItem() override { _lastCheckTime = Time::Now; }
    void Process() override {
        const float passed = Time::Now - _lastCheckTime;
        if (passed < CheckPeriod)
            return;
        _lastCheckTime = Time::Now;
        // An animal nearby throws away all the time gathered so far. With a _checkTime of 3 and
        // looks 1.1 seconds apart, the sum goes 1.1, 2.2, 3.3 and completes at the third look; an
        // animal seen at the second would start it again from 0.
        _timeSum = Util::CheckNearAnimal(0) ? 0 : _timeSum + passed;
        if (_timeSum > _checkTime)
            CallComplete();
    }

private:
    float _checkTime;
    float _timeSum = 0;
    float _lastCheckTime = 0;
};

// Looks around whenever the player stops.
class PlaceToDo : public ListeningToDo {
public:
    void OnAddItem() override {
        // The place is tested only at the end of a move, so a player who already stands there when
        // the to-do is added has to move and stop once. The position is read at that moment, and a
        // missing LocalPlayer just skips the test.
        if (PlayerController::HasInstance())
            Events.Hear(PlayerController::Instance()->MoveEnded, [this] {
                if (PlayerBehavior::LocalPlayer && IsThere(PlayerBehavior::LocalPlayer->CurrentPosition()))
                    CallComplete();
            });
    }

private:
    // Answers whether the place is found. It is called with the position where the player stopped.
    virtual bool IsThere(const engine::Vec3& position) const = 0;
};

class ReachPosToDo : public PlaceToDo {
public:
    ReachPosToDo(engine::Vec2 pos, float radius) : _pos(pos), _triggerRadius(radius) {}

private:
    bool IsThere(const engine::Vec3& position) const override {
        // The record gives a tile, so it is turned into a client position before the distance is
        // taken. The radius is in the same units and not in tiles: 400 reaches two tiles far, and
        // the edge itself still counts.
        return glm::distance(position, TerrainA6::TilePositionToClientPosition(_pos, false)) <= _triggerRadius;
    }
    engine::Vec2 _pos;
    float _triggerRadius;
};

class FindBiomeToDo : public PlaceToDo {
public:
    // The radius is cut down to whole tiles. At 200 to a tile, 500 gives 2, and 150 gives 0.
    FindBiomeToDo(std::string_view biomes, float radius)
        : _biomes(TerrainDataHelper::ParseBiome(biomes)),
          _tileRadius(static_cast<int>(radius) / TerrainA6::SingleTileSize) {}

private:
    bool IsThere(const engine::Vec3& position) const override {
        return TerrainA6::HasBiomeInSquareRange(_biomes, position, _tileRadius);
    }
    std::vector<Shared::Region::Biome> _biomes;
    int _tileRadius;
};

class FindImmovable : public PlaceToDo {
public:
    void OnAddItem() override {
        // Keeps the look around at the end of a move, which the override would otherwise replace.
        // The second signal is for a thing that appears near a player who is standing still.
        PlaceToDo::OnAddItem();
        if (ArtifactManager::HasInstance())
            Events.Hear(ArtifactManager::Instance()->Added, [this](Artifact& artifact) {
                if (Util::IsNear(artifact, _types, _radius))
                    CallComplete();
            });
    }
    FindImmovable(std::string_view types, float radius)
        : _types(TerrainDataHelper::ParseEntityTypes(types)), _radius(radius) {}

private:
    // The position goes unused, as the search is given only the types and the radius.
    bool IsThere(const engine::Vec3&) const override { return Util::GetNearImmovable(_types, _radius) != nullptr; }
    std::vector<int> _types;
    float _radius;
};

class FindAnimalToDo : public ToDoBase {
public:
    explicit FindAnimalToDo(std::string_view id) : _typeId(ToInt(id)) {}
    void Process() override {
        // _prevTime starts at 0, so the first look isn't held back once the program has run for a
        // second. After that there is at least a second between looks.
        if (Time::Now - _prevTime < CheckPeriod)
            return;
        _prevTime = Time::Now;
        if (Util::CheckNearAnimal(_typeId))
            CallComplete();
    }

private:
    int _typeId;
    float _prevTime = 0;
};

class HuntToDo : public ListeningToDo {
public:
    // The line names the animal from the id; a message in the record takes its place later, in
    // CreateToDo.
    explicit HuntToDo(std::string id) : _id(std::move(id)) {
        LocalText = T::_("<em>{0}</em> 사냥", Yaml::AnimalYaml::GetName(ToInt(_id)));
    }
    void OnAddItem() override {
        if (PlayerBehavior* player = PlayerBehavior::LocalPlayer)
            Events.Hear(player->KilledAnimal, [this](AnimalBehavior& animal) {
                // An empty id takes any animal. Otherwise the type is compared as decimal text, so
                // an id of "12" matches type 12 and "012" would not.
                if (_id.empty() || _id == std::to_string(ObjectIdentifier::GetEntityType(&animal.Object())))
                    CallComplete();
            });
    }

private:
    std::string _id;
};

class WarpToDo : public ListeningToDo {
    void OnAddItem() override {
        if (PlayerManager::HasInstance())
            Events.Hear(PlayerManager::Instance()->Teleported, [this](TeleportType type) {
                // Other kinds of teleport also raise this signal and are passed over.
                if (type == TeleportType::Warp || type == TeleportType::WarpBack)
                    CallComplete();
            });
    }
};

// Done when the map says so.
template <engine::Signal<> MapSystem::*Event>
class MapToDo : public ListeningToDo {
    // The signal is a template argument, so one class serves several events of the map and each
    // alias below is a type of its own that Make can build without arguments.
    void OnAddItem() override {
        Events.Hear(MapSystem::Instance().*Event, [this] { CallComplete(); });
    }
};
using ReturnToHomeToDo = MapToDo<&MapSystem::WhenReturnToHome>;
using ReturnToCampToDo = MapToDo<&MapSystem::WhenReturnToCamp>;

class SetHomeToDo : public MapToDo<&MapSystem::HomeAssigned> {
    void OnAddItem() override {
        // A home that was assigned earlier raises no signal now, so it is looked for first.
        if (PointsExtension::HasHome(MapSystem::Instance().Points))
            return CallComplete();
        Events.Hear(MapSystem::Instance().HomeAssigned, [this] { CallComplete(); });
    }
};

// The same idea for signals that carry a point. Which point was explored doesn't matter, so the
// handler drops it.
template <engine::Signal<const Point2&> MapSystem::*Event>
class ExploreToDo : public ListeningToDo {
    void OnAddItem() override {
        Events.Hear(MapSystem::Instance().*Event, [this](const Point2&) { CallComplete(); });
    }
};
using FindWarpholeToDo = ExploreToDo<&MapSystem::ExploredWarphole>;
using FindCraterToDo = ExploreToDo<&MapSystem::ExploredCrater>;
using FindCrackToDo = ExploreToDo<&MapSystem::ExploredCrack>;

// "Rural:Desert": what island he sails to.
class SailingToDo : public ListeningToDo {
public:
    // "Rural:Desert" sets both role and biome, and "Rural" alone leaves the biome open. A part
    // that ToEnum can't read becomes Invalid and so also means any.
    SailingToDo(std::string_view id, int level) : _level(level) {
        const auto parts = Utils::Extensions::SplitAndTrim(id, ':');
        if (!parts.empty())
            _role = Utils::Extensions::ToEnum(parts[0], Role::Invalid);
        if (parts.size() > 1)
            _biome = Utils::Extensions::ToEnum(parts[1], Biome::Invalid);
    }
    void OnAddItem() override {
        // Completes when the journey is requested on the chart, without waiting for arrival. The
        // chart has to exist when the to-do is added.
        if (auto* chart = UIManager::FindScript<ExploreGroup>())
            Events.Hear(chart->TravelRequested, [this](const ExploreData::Route& route) {
                const ExploreData::Region& region = route.Region;
                // Each condition that is set must hold. "Rural:Desert" with level 5 takes a Rural
                // region, mostly Desert, of level 5 or more; with level 0 the level is not looked
                // at.
                if ((_role == Role::Invalid || region.Role() == _role) &&
                    (_biome == Biome::Invalid || region.MajorBiome() == _biome) &&
                    (_level < 1 || region.Level() >= _level))
                    CallComplete();
            });
    }

private:
    using Biome = Shared::Region::Biome;
    Role _role = Role::Invalid;  // any, like the next two
    Biome _biome = Biome::Invalid;
    int _level;
};

class SailingRecommendedRegionToDo : public ListeningToDo {
public:
    explicit SailingRecommendedRegionToDo(std::string_view id) {
        // Several roles may stand side by side, parted by '|', and a journey to any one of them is
        // enough. A name that ToEnum can't read counts as Rural.
        for (const std::string_view role : Utils::Extensions::SplitAndTrim(id, '|'))
            _roles.push_back(Utils::Extensions::ToEnum(role, Role::Rural));
    }
    void OnAddItem() override {
        Events.Hear(MapSystem::Instance().TriedTravelToStableRegion, [this](Role role) {
            if (std::ranges::count(_roles, role) > 0)
                CallComplete();
        });
    }

private:
    std::vector<Role> _roles;
};

// Done when an estate is declared, or at once if a private license is there already. The licenses
// come through a callback that may outlive the to-do, so it holds a weak pointer; that needs the
// object to be owned by a shared_ptr, as Make does.
class SetEstateToDo : public ListeningToDo, public std::enable_shared_from_this<SetEstateToDo> {
    void OnAddItem() override {
        // Listening comes before the question, so an estate declared while the answer is on its
        // way is not missed.
        Events.Hear(EstateSystem::Instance().EstateDeclared,
                    [this](const Messages::EstateLicense&) { CallComplete(); });
        EstateSystem::GetEstateLicenses([self = weak_from_this()](const Messages::EstateLicenses& licenses) {
            if (const auto todo = self.lock(); todo && licenses.Private)
                todo->CallComplete();
        });
    }
};

class RestToDo : public ListeningToDo {
    void OnAddItem() override {
        // This signal carries events of many types as text, told apart by the exact word.
        Events.Hear(PlayGuideSystem::Instance().ExternalEventOccured,
                    [this](const std::string& type, const std::string&) {
                        if (type == "rest")
                            CallComplete();
                    });
    }
};

class GaugeToDo : public ToDoBase {
public:
    GaugeToDo(std::string targetGauge, float baseRatio, bool isFilled)
        : _targetGauge(std::move(targetGauge)), _baseRatio(baseRatio), _isFilled(isFilled) {}
    void Process() override {
        const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
        const GaugePtr gauge = player ? player->GetGauge(_targetGauge) : nullptr;
        // Both bounds include the ratio itself: with 0.8, filling completes at 0.8 and above, and
        // emptying at 0.8 and below. A negative ratio never completes, and a missing player or
        // gauge just means another try at the next call.
        if (gauge && _baseRatio >= 0 && (_isFilled ? gauge->Ratio() >= _baseRatio : gauge->Ratio() <= _baseRatio))
            CallComplete();
    }

private:
    std::string _targetGauge;
    float _baseRatio;
    bool _isFilled;
};

class StatusEffectToDo : public ListeningToDo {
public:
    explicit StatusEffectToDo(std::string id) : _statusEffectId(std::move(id)) {}
    void OnAddItem() override {
        const auto& effects = PlayerStatusEffectSystem::Instance();
        // An effect that is already active may not be added again, so it is looked for before
        // listening.
        if (effects.IsActivated(_statusEffectId))
            return CallComplete();
        Events.Hear(PlayerStatusEffectSystem::Instance().StatusEffectAdded, [this](const std::string& id) {
            if (id == _statusEffectId)
                CallComplete();
        });
    }

private:
    std::string _statusEffectId;
};

class WaitTimeToDo : public ToDoBase {
public:
    WaitTimeToDo(int timeBegin, int timeEnd) : _timeBegin(timeBegin), _timeEnd(timeEnd) {}
    void Process() override {
        // The time is asked for at each call, so a to-do added within the span completes at the
        // first one.
        if (TimeGauge::CheckTime(static_cast<float>(_timeBegin), static_cast<float>(_timeEnd)))
            CallComplete();
    }

private:
    int _timeBegin;  // hours
    int _timeEnd;
};

// Who isn't up there has landed.
class AirBalloonLandingTodo : public ListeningToDo {
public:
    void OnAddItem() override {
        const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
        // The order matters, as each test guards the next from a null pointer. Past this line the
        // player is hovering and the manager exists, so leaving the balloon is all that remains to
        // be heard.
        if (!player || !player->Driver() || !player->Driver()->IsHovering() || !PetManager::HasInstance())
            return CallComplete();
        Events.Hear(PetManager::Instance()->AirBalloonUnmounted, [this] { CallComplete(); });
    }
};

using ToDoPtr = ToDoFactory::ToDoPtr;

template <class T>
ToDoPtr MakeWithTime(const ToDoJson& record) {
    return std::make_shared<T>(record.time);
}
template <class T>
ToDoPtr MakeWithRadius(const ToDoJson& record) {
    return std::make_shared<T>(record.id, record.radius);
}
// The direction is a template argument, because a maker is a plain function pointer that gets
// nothing but the record. The two gauge types thus share one class.
template <bool IsFilled>
ToDoPtr MakeGauge(const ToDoJson& record) {
    return std::make_shared<GaugeToDo>(record.id, record.ratio, IsFilled);
}

// The maker decides which fields of a record count: "reach_pos" reads pos and radius, "wait_time"
// only the two times.
constexpr ToDoFactory::Kind OfTheWorld[] = {
    {"move_player", MakeWithTime<MovePlayerToDo>},
    {"set_home", ToDoFactory::Make<SetHomeToDo>},
    {"run_away", MakeWithTime<RunAwayToDo>},
    {"hunt", ToDoFactory::MakeWithId<HuntToDo>},
    {"wait_time",
     [](const ToDoJson& r) -> ToDoPtr { return std::make_shared<WaitTimeToDo>(r.time_begin, r.time_end); }},
    {"return_to_home", ToDoFactory::Make<ReturnToHomeToDo>},
    {"return_to_camp", ToDoFactory::Make<ReturnToCampToDo>},
    {"rest", ToDoFactory::Make<RestToDo>},
    {"gauge_fill", MakeGauge<true>},
    {"gauge_empty", MakeGauge<false>},
    {"status_effect", ToDoFactory::MakeWithId<StatusEffectToDo>},
    {"reach_pos", [](const ToDoJson& r) -> ToDoPtr { return std::make_shared<ReachPosToDo>(r.pos, r.radius); }},
    {"warp", ToDoFactory::Make<WarpToDo>},
    {"find_animal", ToDoFactory::MakeWithId<FindAnimalToDo>},
    {"find_biome", MakeWithRadius<FindBiomeToDo>},
    {"find_warphole", ToDoFactory::Make<FindWarpholeToDo>},
    {"find_crater", ToDoFactory::Make<FindCraterToDo>},
    {"find_crack", ToDoFactory::Make<FindCrackToDo>},
    {"find_immovable", MakeWithRadius<FindImmovable>},
    {"set_estate", ToDoFactory::Make<SetEstateToDo>},
    {"airballoon_landing", ToDoFactory::Make<AirBalloonLandingTodo>},
    {"sailing", [](const ToDoJson& r) -> ToDoPtr { return std::make_shared<SailingToDo>(r.id, r.level); }},
    {"sailing_recommended_region", ToDoFactory::MakeWithId<SailingRecommendedRegionToDo>},
};
}

std::span<const ToDoFactory::Kind> ToDoFactory::WorldKinds() {
    return OfTheWorld;
}
