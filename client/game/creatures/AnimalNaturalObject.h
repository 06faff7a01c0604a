#pragma once

#include "world/NaturalObject.h"

class AnimalBehavior;

// A carcass that lies in the wild like a rock.
class AnimalNaturalObject : public NaturalPrefabObject {
public:
    REFLECTED_COMPONENT(AnimalNaturalObject)

protected:
    void OnSetEntity() override;
    void OnUpdateEntityId() override;

private:
    AnimalBehavior* Body() const;
};
