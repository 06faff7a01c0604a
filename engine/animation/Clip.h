#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/types/Reflected.h"

namespace engine {

enum class WrapMode { Default = 0, Once = 1, Loop = 2, PingPong = 4, ClampForever = 8 };
REFLECTED_ENUM(WrapMode)

// An operation that is called by name while a clip plays, on the object of the player.
struct ClipEvent {
    float Time = 0;
    std::string Operation;
    std::string Text;
    REFLECTED
};

// The values of one kind that an object takes over time.
template <class T>
struct Keys {
    std::vector<float> Times;
    std::vector<T> Values;
};

// A recorded movement: for each object, found by its path below the player's object, where it is when.
class Clip {
public:
    struct Track {
        std::string Path;  // such as "Bip001/Bip001_Pelvis"
        Keys<Vec3> Position;
        Keys<Quat> Rotation;
        Keys<Vec3> Scale;
    };

    std::string Name;

    // In documents: "clip:models/raptor/walk" is the clip "walk" of the model "models/raptor".
    static constexpr std::string_view AssetKind = "clip";
    static std::shared_ptr<const Clip> Find(const std::string& path);

    float Length = 0;  // seconds
    WrapMode Wrap = WrapMode::Default;
    std::vector<Track> Tracks;
    std::vector<ClipEvent> Events;
};

// The value at a time; between two keys it is blended.
Vec3 ValueAt(const Keys<Vec3>& keys, float time);
Quat ValueAt(const Keys<Quat>& keys, float time);
}
