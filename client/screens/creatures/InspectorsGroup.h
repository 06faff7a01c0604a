#pragma once

#include <vector>

#include "ui/UIBase.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SpriteData.h"

namespace engine::ui {
class Sprite;
}
class AnimalBehavior;
class PetAI;

// The small sign over the head of an animal: what it is up to, or how hungry an own pet is.
class AnimalInspector : public engine::Component {
public:
    engine::Ref<AnimalBehavior> Animal;
    engine::Ref<PetAI> Pet;  // null for a wild one

    void Initialize(AnimalBehavior& animal);
    void SetStatusIcon(const SpriteData* sprite);  // null, or one without a picture, for no sign

    REFLECTED_COMPONENT(AnimalInspector)

private:
    engine::Ref<engine::ui::Sprite> _statusIcon;
    bool _hideStatusIcon = false;  // people have none
};

// The signs over all animals in view, and over the player's own pets.
class InspectorsGroup : public UIBase {
public:
    void Add(AnimalBehavior& animal);

    void OnFirstFrame() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(InspectorsGroup)

private:
    std::vector<SpriteData> _animalStatusIconList;  // by AnimalStatus
    std::vector<SpriteData> _hungryStatusIconList;  // by PetAI::HungryState
    engine::Ref<AnimalInspector> _inspectorPrefab;
    int _iconOffsetX = 0;  // from the head, at zoom 1
    int _iconOffsetY = 0;
    ListObjectPool<AnimalInspector> _inspectorList;
};
