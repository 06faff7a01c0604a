#include "render/materials/RendererProxy.h"

#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"
#include "tests/support/TestApp.h"

namespace {

TEST(RendererProxy_, SharesTheOriginalMaterialsUntilSomethingIsChanged) {
    TestApp app;
    auto& house = app.Objects().Create("house");
    auto& wall = house.AddComponent<engine::MeshRenderer>();
    const auto original = std::make_shared<engine::Material>("LitSphere/ThreeColor/Diffuse");
    const auto stripes = std::make_shared<engine::Texture>(1, 1);
    wall.SetSharedMaterial(original);
    house.SetLayer(8);

    Render::RendererProxy proxy;
    proxy.UpdateRenderers(house, false, true);
    EXPECT_EQ(wall.SharedMaterial(), original);

    proxy.SetColor({1, 1, 1, 0.5f});
    EXPECT_NE(wall.SharedMaterial(), original);
    EXPECT_EQ(wall.SharedMaterial()->Shader().Name, "LitSphere/ThreeColor/Transparent");
    proxy.SetColor({1, 1, 1, 0});
    EXPECT_EQ(wall.SharedMaterial()->Shader().Name, "Hidden/Custom/Invisible");

    // A pattern that was taken away must not come back with the next change.
    proxy.SetColor({1, 1, 1, 1});
    proxy.SetPatternTex(stripes);
    EXPECT_EQ(wall.SharedMaterial()->Texture("_PatternTex"), stripes);
    proxy.SetPatternTex(nullptr);
    EXPECT_EQ(wall.SharedMaterial(), original);
    proxy.SetDamaged(0.5f);
    EXPECT_EQ(wall.SharedMaterial()->Texture("_PatternTex"), nullptr);
    EXPECT_TRUE(wall.SharedMaterial()->HasKeyword("_DAMAGED_ON"));
}
}
