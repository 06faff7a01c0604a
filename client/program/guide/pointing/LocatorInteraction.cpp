/*
 * Leads the hand to the nearest wanted object in the world, and to a verb of the interaction menu
 * once such an object is the current target of InteractionSystem. The wanted id and types come
 * from the "interaction" parameter, and the optional filter narrows the search further. Search
 * keeps its result in _nearest, which the frames between two searches reuse.
 */
#include "guide/pointing/LocatorInteraction.h"

#include <algorithm>

#include "core/Enums.h"
#include "engine/app/Time.h"
#include "engine/objects/SceneObject.h"
#include "interaction/InteractionGroup.h"
#include "interaction/InteractionMenuListWidget.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "player/PlayerBehavior.h"
#include "ui/UIManager.h"
#include "world/TerrainDataHelper.h"

using engine::SceneObject;

namespace Logic::PlayGuide::ClickTarget {

void LocatorInteraction::OnInitialized() {
    if (const Parameter* target = ParameterOf("interaction")) {
        _entityId = target->id;
        _entityTypes = TerrainDataHelper::ParseEntityTypes(target->param);
    }
}

bool LocatorInteraction::IsWanted(const std::string& entityId, int entityType) const {
    // An empty id or type list sets no condition, and those that are set must both hold. With no
    // id and types 7 and 8, an object of type 8 passes whatever its id, and one of type 9 does
    // not.
    return (_entityId.empty() || entityId == _entityId) &&
           (_entityTypes.empty() || std::ranges::count(_entityTypes, entityType) > 0);
}

std::string_view LocatorInteraction::SelectPhase() {
    using Type = InteractionObject::Type;
    const auto& target = InteractionSystem::Instance().Target;
    const Type type = target ? target->ObjectType() : Type::None;
    const bool isOpen =
        (type == Type::Prop || type == Type::PropSelectableByClient) && IsWanted(target->EntityId, target->EntityType);
    return isOpen ? "interaction_button" : "interaction";
}

void LocatorInteraction::UpdateTargetTransform() {
    // With a null target IsVisible is false, so the hand stays away during combat and while there
    // is no local player.
    if (!PlayerBehavior::LocalPlayer || PlayerBehavior::LocalPlayer->IsCombatMode())
        return SetTargetTransform(nullptr);
    if (CurrentPhase() == "interaction_button") {
        using InteractionData::Interaction;
        const auto* group = UIManager::FindScript<InteractionGroup>();
        const auto verb = Utils::Extensions::ToEnum(CurrentParameter.id, Interaction::None);
        SetTargetTransform(group ? group->InteractionMenu()->FindMenu(verb, CurrentParameter.param) : nullptr);
    } else {
        Search();
        SetTargetTransform(_nearest);
    }
}

void LocatorInteraction::Search() {
    constexpr float Period = 1;
    // After a search at 10.0 the next one runs at 11.0 or later, which spares going through the
    // objects in every frame.
    if (engine::Time::Now < _searchAt)
        return;
    _searchAt = engine::Time::Now + Period;
    InteractionSystem::Objects things;
    InteractionSystem::SearchPropObjects(things);
    std::erase_if(things, [this](SceneObject* thing) {
        const InteractionObject object(*thing);
        return !IsWanted(object.EntityId, object.EntityType) || (_filter && !_filter(*thing));
    });
    // For an empty list min_element returns the end, which must not be dereferenced.
    if (!things.empty())
        _nearest = *std::ranges::min_element(things, {}, InteractionObject::GetDistance);
}
}
