/*
 * Derives repeatable numbers from ids, searches object trees by name and puts calls off.
 * KUtility::DelayedCall and DelayedFunction both use CallLater, which runs as a routine of the
 * component they are given.
 */
#include "core/KUtility.h"

#include <bit>
#include <cstring>

#define XXH_INLINE_ALL
#include <xxhash.h>

#include "engine/app/Time.h"
#include "engine/objects/Component.h"
#include "engine/routines/Routine.h"

static_assert(std::endian::native == std::endian::little, "the hash is one of little-endian numbers");

std::int32_t KUtility::GetRandomHash(std::int64_t entityId) {
    // The upper half becomes x, the lower y: 0x100000002 gives 1 and 2.
    return GetRandomHash(static_cast<std::int32_t>(entityId >> 32), static_cast<std::int32_t>(entityId));
}

std::int32_t KUtility::GetRandomHash(std::int32_t x, std::int32_t y) {
    const std::int32_t both[] = {x, y};
    return static_cast<std::int32_t>(XXH32(both, sizeof(both), 1));
}

std::int32_t KUtility::GetRandomHashRange(std::int32_t min, std::int32_t max, std::int32_t key) {
    if (max <= min)
        return min;
    // 64 bits, since the distance between two 32-bit numbers can overflow 32. With min 10, max 13
    // and a hash of 7 the result is 10 + 7 % 3 = 11.
    const std::int64_t range = std::int64_t{max} - min;
    return static_cast<std::int32_t>(min + std::int64_t{XXH32(&key, sizeof(key), 1)} % range);
}

engine::SceneObject* KUtility::FindObjectByName(engine::SceneObject* root, std::string_view name,
                                                bool includeInactive) {
    // Without includeInactive, an inactive object also hides everything below it.
    if (!root || (!includeInactive && !root->IsActive()))
        return nullptr;
    if (root->Name == name)
        return root;
    for (engine::SceneObject* child : root->Children())
        if (engine::SceneObject* found = FindObjectByName(child, name, includeInactive))
            return found;
    return nullptr;
}

namespace {
// Takes func by value, so that the coroutine keeps its own copy while it waits. A delay of 0 waits
// for the next frame.
engine::Routine CallLater(float delay, std::function<void()> func) {
    co_await (delay > 0 ? engine::Seconds(delay) : engine::NextFrame());
    func();
}
}

void KUtility::DelayedCall(engine::Component& owner, std::function<void()> func, float delay) {
    if (!func)
        return;
    if (delay < 0)
        return func();
    owner.StartRoutine(CallLater(delay, std::move(func)));
}

void DelayedFunction::Call(engine::Component& parent) {
    // This path leaves _callFrame alone, so every call on an inactive parent runs the function.
    if (!parent.Object().IsActive())
        return _func();
    // Stores this frame and compares the one before: a second call in the same frame stops here,
    // while one in the next frame starts another routine, even if the first still waits.
    if (std::exchange(_callFrame, engine::Time::Frame) == engine::Time::Frame)
        return;
    parent.StartRoutine(CallLater(_delay, _func));
}
