/*
 * Builds the entries of an interaction menu and keeps them in order. Verb and id together are the
 * key of an entry, and adding one with a known key replaces the old. A rebuild empties the list,
 * adds entries and ends with Apply, which sorts them and tells the listeners. The gathering timer
 * belongs to the list and not to an entry, so it outlives such a rebuild.
 */
#include "interaction/InteractionMenu.h"

#include <algorithm>

#include "core/Session.h"
#include "engine/app/Time.h"
#include "gamedata/Prototypes.h"
#include "interaction/GatheringData.h"
#include "items/ItemData.h"
#include "text/LocalizeSystem.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"
#include "timers/TimerSystem.h"
#include "uikit/IconMap.h"

using L10N::T;
using enum InteractionData::Interaction;

namespace {
engine::Color InteractionMenuColor(InteractionData::Interaction verb) {
    switch (verb) {
        case CompleteArtifact:
            return {53 / 255.0f, 172 / 255.0f, 26 / 255.0f};
        case Attack:
        case DestructArtifact:
        case GiveUpDistribution:
            return {1, 0, 0};
        default:
            return {};
    }
}

// Of a resource, only the icon is known.
std::string ThingWithIcon(std::string_view icon) {
    // Walks through the prototypes until one has a row with this icon; if several share it, the
    // first one met is taken.
    if (const auto& things = Yaml::PrototypeYaml::Instance())
        for (const auto& [id, rows] : *things)
            if (std::ranges::count(rows, icon, &Yaml::Prototype::Icon) > 0)
                return id;
    return {};
}
}

std::string InteractionMenuData::NameOf(Interaction verb) {
    const std::string key = LocalizeUtil::GetKey(ReflectionOf(verb), static_cast<std::int64_t>(verb));
    return LocalizeSystem::Has(key) ? std::string(LocalizeSystem::Get(key)) : std::string();
}

// Grey wins over the colour of the verb, so a disabled Attack is not red. The other constructors
// start from this one and then overwrite what they know better.
InteractionMenuData::InteractionMenuData(Interaction verb, bool disabled, bool accessDenied)
    : Action(verb),
      Name(NameOf(verb)),
      Icon(IconMap::Get(verb)),
      Color(disabled || accessDenied ? engine::Color{0.5f, 0.5f, 0.5f} : InteractionMenuColor(verb)),
      Disabled(disabled),
      AccessDenied(accessDenied) {}

InteractionMenuData::InteractionMenuData(std::shared_ptr<const InteractionData::GatheringData> resource)
    : InteractionMenuData(Collect) {
    // The pointer is moved away at the end, so whatever reads the resource must come before that.
    Id = resource->Id;
    Name = T::Format("{0} [FFD85B]{1:lv:}[-]", resource->Name, resource->Level);
    Icon = resource->Icon;
    PrototypeId = ThingWithIcon(Icon);
    Description = resource->Amount >= 1 ? std::to_string(resource->Amount) : "";
    Duration = resource->Duration;
    GatheringData = std::move(resource);
}

InteractionMenuData::InteractionMenuData(Interaction verb, const Logic::Item::ItemData& item)
    : InteractionMenuData(verb) {
    Id = item.Id;
    Name = item.Name;
    Icon = item.Icon;
    PrototypeId = item.PrototypeId;
}

// The pointer leads into the vector, so adding, removing or clearing entries may leave it
// dangling.
const InteractionMenuData* InteractionMenuList::Find(Interaction verb, std::string_view id) const {
    const auto found = std::ranges::find_if(_menus, [&](const auto& entry) { return entry.IsEqualKey(verb, id); });
    return found == _menus.end() ? nullptr : &*found;
}

void InteractionMenuList::Add(InteractionMenuData entry) {
    const auto same =
        std::ranges::find_if(_menus, [&](const auto& other) { return other.IsEqualKey(entry.Action, entry.Id); });
    // A replacement keeps its place and needs no sorting: the order depends on the verb alone, and
    // that is the same.
    if (same != _menus.end()) {
        *same = std::move(entry);
        return;
    }
    _menus.push_back(std::move(entry));
    _sorted = false;
}

bool InteractionMenuList::Remove(Interaction verb, std::string_view id) {
    return std::erase_if(_menus, [&](const auto& entry) { return entry.IsEqualKey(verb, id); }) > 0;
}

void InteractionMenuList::RemoveAll(Interaction verb) {
    std::erase_if(_menus, [&](const auto& entry) { return entry.Action == verb; });
}

void InteractionMenuList::Apply() {
    // Only an added entry makes sorting necessary. The sort is stable, so entries with the same
    // verb, such as several resources, stay in the order in which they were added.
    if (!std::exchange(_sorted, true)) {
        std::ranges::stable_sort(
            _menus, [](const auto& a, const auto& b) { return InteractionData::IsBefore(a.Action, b.Action); });
        // Rebuilt entries come without a timer; the one being worked on gets it back here.
        for (InteractionMenuData& entry : _menus)
            if (_collectTimer && entry.IsEqualKey(_collectType, _collectId))
                entry.Timer = _collectTimer->Timer();
    }
    Updated();
}

// The timer and the key of its entry are kept, so that Apply can join them again after a rebuild.
void InteractionMenuList::Clear() {
    Name.clear();
    _menus.clear();
    Cleared();
}

void InteractionMenuList::Reset() {
    Clear();
    ResetFrame = engine::Time::Frame;
}

TimerData::PredictTimer& InteractionMenuList::CollectTimer() {
    // Made at the first use, with the player's id as it is then.
    if (!_collectTimer)
        _collectTimer.emplace(Session::PlayerId, "collect");
    return *_collectTimer;
}

void InteractionMenuList::SetCollectTimer(Interaction verb, const std::string& id, float duration) {
    // Must be compared before the old key is cleared below.
    const bool isSame = verb == _collectType && id == _collectId;
    _collectType = Invalid;
    _collectId.clear();
    for (InteractionMenuData& entry : _menus) {
        entry.Timer = nullptr;
        if (!entry.IsEqualKey(verb, id))
            continue;
        TimerData::PredictTimer& timer = CollectTimer();
        _collectType = verb;
        _collectId = id;
        if (!isSame)
            timer.Stop();
        timer.Play(duration);  // the same work goes on from where it is
        entry.Timer = timer.Timer();
        TimerSystem::Instance().Register(timer.Timer());
    }
    // No entry matched, so there is nothing to time. An id that the menu lacks stops the timer in
    // this way too.
    if (_collectType == Invalid && _collectTimer)
        _collectTimer->Stop();
    Updated();
}
