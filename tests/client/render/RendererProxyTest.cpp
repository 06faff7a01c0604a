/*
 * Checks when renderers keep the material they were given and when they get a changed copy. The
 * proxy collects the renderers of an object, and its setters decide which material they show. A
 * change such as transparency, a pattern or damage needs a copy, and once nothing differs any more
 * the original comes back. Copies can also be shared between proxies through a common store.
 */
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
    // Collecting the renderers alone must not copy anything.
    proxy.UpdateRenderers(house, false, true);
    EXPECT_EQ(wall.SharedMaterial(), original);

    // The alpha picks the shader: 0.5 needs the transparent variant, and 0 the invisible one.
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
    // The colour is opaque white again and the pattern is gone, so no copy is needed.
    EXPECT_EQ(wall.SharedMaterial(), original);
    proxy.SetDamaged(0.5f);
    EXPECT_EQ(wall.SharedMaterial()->Texture("_PatternTex"), nullptr);
    EXPECT_TRUE(wall.SharedMaterial()->HasKeyword("_DAMAGED_ON"));
}

TEST(RendererProxy_, LetsPiecesThatAreColouredAlikeShareTheirMaterials) {
    TestApp app;
    const auto original = std::make_shared<engine::Material>("LitSphere/ThreeColor/Diffuse");
    Render::RendererProxy proxies[2];
    Render::RendererProxy::SharedCopies copies;
    std::vector<engine::MeshRenderer*> walls;
    for (Render::RendererProxy& proxy : proxies) {
        walls.push_back(&app.Objects().Create("wall").AddComponent<engine::MeshRenderer>());
        walls.back()->SetSharedMaterial(original);
        proxy.UpdateRenderers(walls.back()->Object(), false, false);
        // Gives the proxy a copy of its own before sharing is switched on, so the next colour has
        // to replace it with the shared one.
        proxy.SetColor({1, 1, 1, 0.8f});
        proxy.SetMaterialsToBeShared(copies);
        proxy.SetColor({1, 1, 1, 0.5f});
    }
    EXPECT_EQ(walls[0]->SharedMaterial(), walls[1]->SharedMaterial());
    EXPECT_NE(walls[0]->SharedMaterial(), original);
    // The default colour leads back to the original, even from a shared copy.
    for (Render::RendererProxy& proxy : proxies)
        proxy.SetColor({});
    EXPECT_EQ(walls[0]->SharedMaterial(), original);
}
}
