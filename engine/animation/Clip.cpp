/*
 * Reads a value out of timed keys: a binary search finds the two keys around the time, and Blend
 * mixes them by how far the time lies between them. Before the first key and after the last, the
 * end value holds. Times must be sorted, with as many values, and not empty.
 */
#include "engine/animation/Clip.h"

#include <glm/common.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/types/Reflect.h"

namespace engine {

REFLECT_ENUM(WrapMode, Default, Once, Loop, PingPong, ClampForever)
REFLECT(ClipEvent, Time, Operation, Text)

namespace {
// Neighbouring keys of a pose are close together, where a straight blend is as good as a round one and much cheaper.
Quat Blend(const Quat& a, const Quat& b, float share) {
    // A quaternion and its negative are the same rotation; on a negative cosine one is flipped, so
    // the blend goes the short way round.
    const float cosine = glm::dot(a, b);
    return glm::normalize(a * (1 - share) + b * (cosine < 0 ? -share : share));
}
Vec3 Blend(const Vec3& a, const Vec3& b, float share) {
    return a + (b - a) * share;
}

template <class T>
T Find(const Keys<T>& keys, float time) {
    const auto after = std::upper_bound(keys.Times.begin(), keys.Times.end(), time);
    const auto next = static_cast<std::size_t>(after - keys.Times.begin());
    if (next == 0)
        return keys.Values.front();
    if (next == keys.Times.size())
        return keys.Values.back();
    // The earlier key is at or before the time and the next strictly after it, so the divisor is
    // above zero. Keys at 1 and 3 with time 1.5 give a share of 0.25.
    const float start = keys.Times[next - 1];
    return Blend(keys.Values[next - 1], keys.Values[next], (time - start) / (keys.Times[next] - start));
}
}

Vec3 ValueAt(const Keys<Vec3>& keys, float time) {
    return Find(keys, time);
}
Quat ValueAt(const Keys<Quat>& keys, float time) {
    return Find(keys, time);
}
}
