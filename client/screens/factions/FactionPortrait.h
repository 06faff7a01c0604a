#pragma once

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "shared/Faction.h"

namespace engine::ui {
class Sprite;
}

namespace UI::Faction {

// The sign of a faction on a ground of its colour. It is grey while another one is picked.
class FactionPortrait : public engine::Component {
public:
    using FactionType = Shared::Faction::FactionType;

    static engine::Color ColorOf(FactionType type);

    void Set(FactionType type);
    void SetBright(bool isBright);

    REFLECTED_COMPONENT(FactionPortrait)

private:
    engine::Ref<engine::ui::Sprite> _emblem;
    engine::Ref<engine::ui::Sprite> _ground;
    FactionType _type = FactionType::Invalid;
};
}
