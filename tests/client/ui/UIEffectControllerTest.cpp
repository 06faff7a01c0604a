/*
 * Plays effects by type from a container of templates and checks that finished ones are handed out
 * again, the latest first. Effects are looked up by their type, so the two test types need no
 * content of their own.
 */
#include "ui/UIEffectController.h"

#include "engine/objects/ReflectComponent.h"
#include "tests/support/UiTest.h"

namespace {

struct Sparkle : UIEffect {
    REFLECTED_COMPONENT(Sparkle)
};
struct Unknown : UIEffect {
    REFLECTED_COMPONENT(Unknown)
};

TEST(UIEffects, FinishedOnesAreUsedAgainTheLatestFirst) {
    UiTest ui;
    ui.Build(R"({"name": "Effects", "components": {"UIEffectController": {"_effectContainer": "@self/EffectContainer"}},
                 "children": [{"name": "EffectContainer", "active": false,
                               "children": [{"name": "Sparkle", "components": {"Sparkle": {}}}]}]})");
    auto& effects = *UIEffectController::Instance();
    // The container holds no template of this type, so there is nothing to play.
    EXPECT_EQ(effects.Play<Unknown>(engine::Vec3(0)), nullptr);

    engine::SceneObject& target = ui.Build(R"({"name": "Target", "at": [10, 0, 0]})");
    Sparkle* first = effects.Play<Sparkle>(target, engine::Vec3(0, 1, 0));
    Sparkle* second = effects.Play<Sparkle>(engine::Vec3(0));
    ASSERT_TRUE(first && second);
    EXPECT_NE(first, second);
    ui.Step();
    EXPECT_FLOAT_EQ(first->Object().Place().Position().x, target.Place().Position().x);

    // The order matters: second ends here and first ends later, with its target. That makes first
    // the latest to finish, so it is handed out before second.
    second->Stop();
    engine::Destroy(target);
    ui.Step();
    ui.Step();
    EXPECT_FALSE(first->Object().IsActive()) << "what it followed is gone";
    EXPECT_EQ(effects.Play<Sparkle>(engine::Vec3(0)), first);
    EXPECT_EQ(effects.Play<Sparkle>(engine::Vec3(0)), second);
}
}

REFLECT_COMPONENT(Sparkle, UIEffect, FIELDS(), CALLS())
REFLECT_COMPONENT(Unknown, UIEffect, FIELDS(), CALLS())
