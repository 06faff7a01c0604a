#pragma once

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "progression/Advice.h"
#include "uikit/SpriteData.h"

namespace engine::ui {
class Sprite;
}
namespace Logic::Skill {
class Category;
class Group;
class Node;
}

namespace UI::Skill {

// How the mark looks for one state; without a background there is none.
struct LearningTagOption {
    Logic::LearningGuide::Learning State{};
    engine::Color BackgroundColor{0, 0, 0, 0};
    ::SpriteData SpriteData;
    bool ShowEffect = false;
    REFLECTED
};

// Marks what lies on the way to the goal that the player has chosen in the learning guide.
class LearningTag : public engine::Component {
public:
    void Refresh(Logic::LearningGuide::Learning state);
    void Refresh(const Logic::Skill::Category& category);
    void Refresh(const Logic::Skill::Group& group);
    void Refresh(const Logic::Skill::Node& node);

    REFLECTED_COMPONENT(LearningTag)

private:
    engine::Ref<engine::ui::Sprite> _background;
    engine::Ref<engine::ui::Sprite> _icon;
    engine::Ref<engine::SceneObject> _effect;
};
}
