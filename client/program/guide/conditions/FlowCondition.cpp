/*
 * Keeps the registration of a condition and begins its flow. TryRegister calls OnRegister once
 * until TryUnregister stops the events.
 */
#include "guide/conditions/FlowCondition.h"

#include "guide/PlayGuideSystem.h"
#include "items/InventorySystem.h"
#include "items/ItemEvaluator.h"

namespace Logic::PlayGuide {

FlowCondition::FlowCondition() = default;
// Defined here because the header only declares TagEvaluator, which unique_ptr must know in full
// to delete.
FlowCondition::~FlowCondition() = default;

void FlowCondition::TryRegister() {
    if (!std::exchange(_isRegistered, true))
        OnRegister();
}

void FlowCondition::TryUnregister() {
    _isRegistered = false;
    Events.Stop();
}

void FlowCondition::Interrupt() {
    // Beginning the flow may release the last other owner, so this keeps Name alive during the
    // call.
    const auto self = shared_from_this();
    PlayGuideSystem::Instance().BeginFlow(Name, true);
}

const Item::TagEvaluator& FlowCondition::TagEval() {
    // Built on first use from Param and then kept, so a later change of Param has no effect.
    if (!_tagEval)
        _tagEval = std::make_unique<Item::TagEvaluator>(Param);
    return *_tagEval;
}

bool FlowCondition::Matches(const Messages::Item& item) {
    return TagEval().Evaluate(InventorySystem::GetOrMakeItemData(item).get());
}
}
