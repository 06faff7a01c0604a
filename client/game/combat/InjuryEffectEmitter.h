#pragma once

#include <string>

#include "engine/objects/Component.h"

class CharacterBehavior;

// Shows over the present target that the server counts a part of its body as broken.
class InjuryEffectEmitter : public engine::Component {
public:
    void SetTarget(engine::SceneObject* target);  // only animals break

    void OnFirstFrame() override;

private:
    void OnEffectAdded(const std::string& effectId);

    engine::Ref<CharacterBehavior> _curTargetAnimal;
};
