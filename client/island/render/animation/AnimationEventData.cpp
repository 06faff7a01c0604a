/*
 * Loads the documents of motion events and turns them into tables from a motion's name to its
 * events in order of time. Tables are kept by the pair of resource names, so controllers with the
 * same pair share one. Loading also prepares the particles and sounds the events will need, and
 * ForceApply changes a shared table in place.
 */
#include "render/animation/AnimationEventData.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/log/Log.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "render/animation/AnimationEventInfo.h"
#include "render/effects/IntegratedEffect.h"
#include "render/particles/ParticleManager.h"
#include "sound/SoundManager.h"

REFLECT_COMPONENT(AnimationEventData, engine::Component, FIELDS(), CALLS())

namespace {
// So that the first time looks and sounds like all others.
void Prepare(const AnimationEventInfo& event) {
    switch (event.Command) {
        case AnimEventCmd::LegacyParticle:
        case AnimEventCmd::NewParticle:
            ParticleManager::Cache(event.Path);
            break;
        case AnimEventCmd::Sound:
        case AnimEventCmd::SoundEvent:
            SoundManager::PrepareEvent(event.Path);
            break;
        case AnimEventCmd::IntegratedEffect:
            IntegratedEffect::Precache(event.Path);
            break;
        default:
            break;
    }
}

// The order of the two names counts, so the same pair swapped is another table.
std::string KeyOf(const std::string& resource, const std::string& shared) {
    return shared.empty() ? resource : engine::Concat(resource, '+', shared);
}

// Within a frame the order of the commands in their enum decides; events equal in both keep the
// order of the documents, own before shared.
void Sort(AnimationEventData::Events& events) {
    std::ranges::stable_sort(events, {}, [](const auto& event) { return std::pair(event->Frame, event->Command); });
}
}

std::shared_ptr<const AnimationEventData::MotionTable> AnimationEventData::LoadAnimationEvent(
    const std::string& resource, const std::string& shared) {
    const std::string key = KeyOf(resource, shared);
    if (const auto found = _objectsAnimEvents.find(key); found != _objectsAnimEvents.end())
        return found->second;
    auto table = std::make_shared<MotionTable>();
    for (const std::string* path : {&resource, &shared}) {
        if (path->empty())
            continue;
        const auto document = engine::Assets::Load<AnimationEventResource>(*path);
        if (!document) {
            engine::Log::Error(engine::Concat("There are no events of motions at ", *path));
            continue;
        }
        // Each pointer shares ownership of the whole document while pointing at one event in it,
        // so no event is copied and the document lives as long as any of its events is held.
        for (const auto& pair : document->AnimationEventPairs)
            for (const AnimationEventInfo& event : pair.Infos) {
                (*table)[pair.Name].emplace_back(document, &event);
                Prepare(event);
            }
    }
    for (auto& [motion, events] : *table)
        Sort(events);
    // Kept even if a document was missing, so the result is never null and the error is not logged
    // again until a Reload.
    return _objectsAnimEvents[key] = table;
}

std::shared_ptr<const AnimationEventData::MotionTable> AnimationEventData::Reload(const std::string& resource,
                                                                                  const std::string& shared) {
    _objectsAnimEvents.erase(KeyOf(resource, shared));
    return LoadAnimationEvent(resource, shared);
}

void AnimationEventData::ForceApply(const MotionTable& table, std::string_view motionName,
                                    std::span<const AnimationEventInfo> events) {
    // Callers hold the table as const, so it is looked up by address to get at the one that may be
    // changed. A table already replaced by Reload is not found, and nothing happens.
    for (const auto& [key, known] : _objectsAnimEvents) {
        const auto motion = known.get() == &table ? known->find(motionName) : known->end();
        if (motion == known->end())
            continue;
        // This is the very vector that EmitAnimEvents walks through, so it must not be called from
        // within an event being performed.
        motion->second.clear();
        for (const AnimationEventInfo& event : events)
            motion->second.push_back(std::make_shared<AnimationEventInfo>(event));
        Sort(motion->second);
    }
}
