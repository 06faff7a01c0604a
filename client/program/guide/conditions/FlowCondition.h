#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "core/Listener.h"

namespace Logic::Item {
class TagEvaluator;
}
namespace Messages {
struct Item;
}

namespace Logic::PlayGuide {

// What a flow waits for until it begins. Kinds of it watch the game while the guide runs.
class FlowCondition : public std::enable_shared_from_this<FlowCondition> {
public:
    FlowCondition();
    virtual ~FlowCondition();

    std::string Name;   // of the flow
    std::string Param;  // what it means is up to the kind
    bool SkipLoad = false;

    void TryRegister();
    void TryUnregister();
    bool IsRegistered() const { return _isRegistered; }
    virtual void Process() {}  // in every frame
    // Whether that is still so, for what can pass. Also asked after the flow has begun, about once a second.
    virtual bool IsPresent() { return true; }

protected:
    virtual void OnRegister() {}
    void Interrupt();  // begins the flow; the condition may be gone afterwards
    bool Matches(const Messages::Item& item);
    const Item::TagEvaluator& TagEval();  // the parameter as a condition for items

    Listener Events;  // until it is unregistered

private:
    std::unique_ptr<Item::TagEvaluator> _tagEval;
    bool _isRegistered = false;
};

class FlowConditionFactory {
public:
    // Null for an unknown type.
    static std::shared_ptr<FlowCondition> Create(std::string_view type, std::string param, std::string flowName,
                                                 bool skipLoad);
};
}
