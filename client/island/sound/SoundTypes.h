#pragma once

#include <string>
#include <string_view>

#include "engine/math/Vectors.h"
#include "engine/objects/Ref.h"
#include "engine/types/Reflected.h"

namespace engine {
class SceneObject;
}

// The name of a sound event, as scenes and models give it. Nothing is played for an empty one.
struct AudioClipType {
    std::string Path;

    operator std::string_view() const { return Path; }
    const std::string& ToString() const { return Path; }
    REFLECTED
};

// Where a sound comes from.
struct SoundPosition {
    enum class Type {
        None,         // the listener
        Position3D,   // a place in the world
        ChaseObject,  // an object, wherever it goes
    };
    Type PositionType = Type::None;
    engine::Vec3 Position{};  // of ChaseObject, beside the target
    engine::Ref<engine::SceneObject> Target;

    static const SoundPosition Empty;
    static SoundPosition Fix(const engine::Vec3& position) { return {Type::Position3D, position, {}}; }
    static SoundPosition Chase(engine::SceneObject* target, const engine::Vec3& offset = engine::Vec3(0));
};
inline const SoundPosition SoundPosition::Empty;

// A switch of the thing that sounds, such as the ground under its feet. One without a group counts for nothing.
struct SoundSwitch {
    std::string Group;
    std::string State;

    static const SoundSwitch Empty;
    static SoundSwitch Set(std::string group, std::string state) { return {std::move(group), std::move(state)}; }

    static constexpr const char* PlayerVoice = "PlayerVoice";
    static constexpr const char* MapLevelForBgm = "map_level_for_bgm";
    static constexpr const char* Under30 = "under_30";
    static constexpr const char* MoreThan30 = "more_than_30";
    static constexpr const char* Material = "Material";
    static constexpr const char* PlayerLevel = "player_level";
    static constexpr const char* Above30 = "above_30";
    static constexpr const char* Above10 = "above_10";
    static constexpr const char* LessThanOrEqual9 = "less_than_or_equal_9";
    static constexpr const char* RegionRole = "region_role";
};
inline const SoundSwitch SoundSwitch::Empty;

// What all sounds can follow.
struct SoundStates {
    std::string Group;
    std::string State;

    static constexpr const char* BgmPrivateLand = "bgm_private_land";
    static constexpr const char* BgmVillage = "bgm_village";
    static constexpr const char* Train = "train";
    static constexpr const char* InSide = "in_side";
    static constexpr const char* OutSide = "out_side";
    static constexpr const char* BgmIntensity = "bgm_intensity";
    static constexpr const char* Death = "death";
    static constexpr const char* Menu = "menu";
    static constexpr const char* Movie = "movie";
};
struct SoundParameters {
    std::string Name;
    float Value = 0;

    static constexpr const char* Sfx = "sfx";
    static constexpr const char* Ambience = "ambience";
    static constexpr const char* Bgm = "bgm";
    static constexpr const char* TimeOfDay = "time_od_day";
    static constexpr const char* RiverDistance = "amb_river_distance";
    static constexpr const char* BoxOpenSpeed = "box_open_speed";
};
