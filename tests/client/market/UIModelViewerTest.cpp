/*
 * Checks the widget that shows 3D models within the interface. The fixture builds the render
 * builder with its camera from a small document and then two viewers of 400 by 200, which share
 * that builder. The tests hand over ready objects or name prefabs, and then look at the placement,
 * at the part of the picture used and at the number of models left in the scene. The last test
 * covers the choice of model paths by gender.
 */
#include "engine/documents/Document.h"
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "market/shop/UIModelViewer.h"
#include "tests/support/UiTest.h"
#include "ui/UIModelRenderBuilder.h"

namespace {

using engine::SceneObject;
using engine::Vec3;

class ModelViewer : public testing::Test {
protected:
    ModelViewer() {
        // Has to be built before the viewers are initialised. The camera's node is inactive, as it
        // serves as the pattern that the builder refers to by its id.
        engine::Document(
            "test",
            R"({"name": "Builder", "components": {"UIModelRenderBuilder": {"_baseComponent": "@render"}}, "children": [
            {"name": "Render", "id": "render", "active": false,
             "components": {"Camera": {"IsOrthographic": true, "OrthographicSize": 1}, "UIModelRender": {}}}]})")
            .Build();
        for (const char* name : {"Left", "Right"}) {
            auto& viewer = ui.Add<UIModelViewer>(name);
            viewer.Init();
            viewer.Object().SetActive(true);
            viewer.SetDimensions(400, 200);
        }
    }

    SceneObject& MakeTower() {  // 2 wide and 8 high
        // The mesh has a bounding box and nothing else, which is enough because the viewer's
        // placement is checked by size alone. It is made once and shared by all towers.
        static const auto mesh = [] {
            auto tower = std::make_shared<engine::Mesh>();
            tower->Box = {{-1, 0, -1}, {1, 8, 1}};
            return tower;
        }();
        SceneObject& object = ui.App.Objects().Create("Tower");
        object.AddComponent<engine::MeshRenderer>().Shape = mesh;
        return object;
    }
    std::size_t CountModels(std::string_view name) {
        std::size_t count = 0;
        // Walks down from each root, so models are counted wherever a viewer has put them.
        for (SceneObject* root : ui.App.Objects().Roots())
            root->Visit([&](const SceneObject& object) { count += object.Name == name; });
        return count;
    }

    UiTest ui;
};

TEST_F(ModelViewer, StandsModelsOnTheLowerMarginAndFillsTheHeight) {
    SceneObject& tower = MakeTower();
    ui.Get<UIModelViewer>("Left").SetModelObject(&tower, 1);
    const SceneObject& holder = *tower.Parent();
    // An orthographic size of 1 shows heights from -1 to 1. With the tower's foot at its own zero,
    // the holder at -0.8 leaves a margin of 0.2 below, and a height of 1.6 ends at 0.8, leaving
    // the same margin above.
    EXPECT_EQ(holder.Place().LocalPosition(), Vec3(0, -0.8f, 500));
    EXPECT_FLOAT_EQ(holder.Place().LocalScale().y, 1.6f / 8);
    // The middle half of the square picture, as the viewer is twice as wide as high.
    EXPECT_EQ(ui.Get<UIModelViewer>("Left").TextureRect(), (engine::Rect{0, 0.25f, 1, 0.5f}));
}

TEST_F(ModelViewer, ShowsEachModelApartFromTheOthers) {
    SceneObject& first = MakeTower();
    SceneObject& second = MakeTower();
    ui.Get<UIModelViewer>("Left").SetModelObject(&first, 1);
    ui.Get<UIModelViewer>("Right").SetModelObject(&second, 1);
    // The models stand 1000 units apart, far more than a camera of this size covers, so neither
    // shows up in the other's picture.
    EXPECT_NEAR(second.Place().Position().x - first.Place().Position().x, 1000, 0.01);
    // Hiding a viewer gives up its model; after one step only the tower of the other viewer
    // remains.
    ui.Find("Left").SetActive(false);
    ui.Step();
    EXPECT_EQ(CountModels("Tower"), 1);
}

TEST_F(ModelViewer, ShowsTheLastChoiceAndKeepsNothingWhenHidden) {
    auto& viewer = ui.Get<UIModelViewer>("Left");
    viewer.SetPlainModel("Models/Animals/Raptor.prefab", {35, 180, 0}, -40, 0, {},
                         UIModelViewer::DefaultAnimalPlay(false, false));
    // Chosen before any step has run, so the first choice is overtaken while it is still pending
    // and must not turn up later beside the second.
    viewer.SetPlainModel("Models/Animals/Horned.prefab", {35, 180, 0}, -40, 0, {},
                         UIModelViewer::DefaultAnimalPlay(true, false));
    ui.Step(0.1);
    EXPECT_EQ(CountModels("Raptor"), 0);
    EXPECT_EQ(CountModels("Horned"), 1);

    viewer.SetPlainModel("Models/Animals/Raptor.prefab", {}, 0, 0, {});
    // Hidden right after a new choice: both the model on show and the one just asked for have to
    // go, and without an error in the log.
    viewer.Object().SetActive(false);
    ui.Step(0.1);
    EXPECT_EQ(CountModels("Raptor") + CountModels("Horned"), 0);
    EXPECT_EQ(ui.App.Log.Errors(), 0);
}

TEST(ModelPaths, FollowTheGenderOfThePlayer) {
    // The gender changes both the folder and the prefix of the name. The Common folder stays as it
    // is, a name without a prefix gets one, and a bare name without folders works as well.
    struct {
        const char* Path;
        bool IsMale;
        const char* Fixed;
    } const cases[] = {
        {"Models/Players/Female/f_hunter", true, "Models/Players/Male/m_hunter"},
        {"Models/Players/Female/f_hunter", false, "Models/Players/Female/f_hunter"},
        {"Models/Players/Common/f_hunter", true, "Models/Players/Common/m_hunter"},
        {"Models/Players/Common/hunter", false, "Models/Players/Common/f_hunter"},
        {"f_hunter", true, "m_hunter"},
    };
    for (const auto& [path, isMale, fixed] : cases)
        EXPECT_EQ(UIModelViewer::FixGenderPrefix(path, isMale), fixed);
}
}
