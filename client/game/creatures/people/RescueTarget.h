#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "world/NaturalObject.h"

class HumanBehavior;

// Somebody who lies in the wild, exhausted or dead. Who was only exhausted gets up when he is helped, says thanks and
// walks off. The same tile always has the same person.
class RescueTarget : public NaturalPrefabObject {
public:
    enum class ActType { Exausted = 0, Dead = 1 };
    REFLECTED_MEMBER_ENUM(ActType)

    void OnRemoved(bool fastRemove) override;

    REFLECTED_COMPONENT(RescueTarget)

protected:
    void OnSetEntity() override;
    void OnUpdateEntityId() override;

private:
    struct ActPair {
        int EntityType = 0;
        RescueTarget::ActType ActType = ActType::Dead;
        REFLECTED
    };

    HumanBehavior& Body() const;
    std::int32_t Key() const;
    void FallDown(std::int32_t randomKey);
    void ShowMessage();
    engine::Routine CoRescued();

    std::vector<ActPair> _actTypes;
    std::vector<std::string> _fallDownMotions;  // ways to lie there
    ActType _actType = ActType::Dead;
};
