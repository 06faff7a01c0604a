#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "gamedata/InteractionVerbs.h"
#include "timers/Timer.h"

namespace InteractionData {
struct GatheringData;
}
namespace Logic::Item {
struct ItemData;
}

// One entry of a menu: a verb, and what it is about.
struct InteractionMenuData {
    using Interaction = InteractionData::Interaction;

    static std::string NameOf(Interaction verb);  // empty for those that have none

    Interaction Action = Interaction::Invalid;
    std::string Id;  // which item, recipe or resource the verb means; may be empty
    std::string Name;
    std::string Icon;
    std::string PrototypeId;  // of the thing that the icon shows, if it is one
    engine::Color Color;
    std::string Description;  // a second line
    float Duration = -1;      // seconds that it takes; -1 for none to show
    bool Disabled = false;
    bool AccessDenied = false;  // by the rights of an estate
    std::shared_ptr<const InteractionData::GatheringData> GatheringData;
    TimerData::TimerPtr Timer;  // while it is being done

    InteractionMenuData() = default;
    explicit InteractionMenuData(Interaction verb, bool disabled = false, bool accessDenied = false);
    explicit InteractionMenuData(std::shared_ptr<const InteractionData::GatheringData> resource);
    InteractionMenuData(Interaction verb, const Logic::Item::ItemData& item);  // to do it with that item

    bool IsEqualKey(Interaction verb, std::string_view id) const { return Action == verb && Id == id; }
};

// What the present target offers, in the order in which it is shown.
class InteractionMenuList {
public:
    using Interaction = InteractionData::Interaction;

    engine::Signal<> Updated;
    engine::Signal<> Cleared;

    std::string Name;     // what the target is called
    int ResetFrame = -1;  // the menu is a new one since then, not the old one with changes

    const std::vector<InteractionMenuData>& Entries() const { return _menus; }
    const InteractionMenuData* Find(Interaction verb, std::string_view id = {}) const;

    void Add(InteractionMenuData entry);  // in the place of one with the same verb and id
    bool Remove(Interaction verb, std::string_view id);
    void RemoveAll(Interaction verb);
    void Apply();  // after changes: sorts and shows them
    void Clear();
    void Reset();  // clears for another target

    // The resource that is being gathered shows how far that is. Another verb, or none, stops the timer.
    void SetCollectTimer(Interaction verb, const std::string& id, float duration);
    Interaction CollectType() const { return _collectType; }
    TimerData::PredictTimer& CollectTimer();

private:
    bool _sorted = true;
    std::vector<InteractionMenuData> _menus;
    std::optional<TimerData::PredictTimer> _collectTimer;
    Interaction _collectType = Interaction::Invalid;
    std::string _collectId;
};
