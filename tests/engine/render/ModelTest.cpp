/*
 * Checks that glTF models are read into the engine's left-handed world, refused when damaged, and
 * usable as people and equipment in a scene. Small cases come from a triangle written in the text
 * below, the others from model files in the assets. Models are read directly with ReadModel, or
 * found by name and added to an object, whose children are then searched for bones, clips and
 * renderers. The last two tests let frames pass and look at moving bones and at the matrices
 * handed to the device.
 */
#include "engine/render/Model.h"

#include <stdexcept>
#include <thread>

#include <glm/geometric.hpp>

#include "engine/animation/ClipPlayer.h"
#include "engine/documents/Document.h"
#include "engine/files/WholeFile.h"
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/NullDevice.h"
#include "tests/support/TestApp.h"

using namespace engine;

namespace {
// One triangle that points to glTF's +x, which is our -x, and faces the viewer who looks along our +z.
constexpr std::string_view Triangle = R"({
  "asset": {"version": "2.0"}, "scene": 0, "scenes": [{"nodes": [0]}],
  "nodes": [{"name": "Flag", "mesh": 0, "translation": [1, 2, 3]}],
  "meshes": [{"primitives": [{"attributes": {"POSITION": 0}}]}],
  "accessors": [{"bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3", "min": [0, 0, 0], "max": [1, 1, 0]}],
  "bufferViews": [{"buffer": 0, "byteLength": 36}],
  "buffers": [{"byteLength": 36, "uri": "data:application/octet-stream;base64,AAAAAAAAAAAAAAAAAACAPwAAAAAAAAAAAAAAAAAAgD8AAAAA"}]
})";

class ModelTest : public testing::Test {
protected:
    // The device is declared before the app and so outlives it when a test ends.
    NullDevice device;
    TestApp app;
};
}

TEST_F(ModelTest, TurnsFilesIntoTheLeftHandedWorld) {
    const auto model = ReadModel("flag", Triangle);
    ASSERT_EQ(model->Nodes.size(), 1u);
    // The file says 1, 2, 3; going from a right-handed to a left-handed world turns the sign of x.
    EXPECT_EQ(model->Nodes[0].Position, Vec3(-1, 2, 3));
    const Mesh& mesh = *model->Nodes[0].Mesh;
    // The corners reach from 0 to 1 in the file, so mirrored they reach from -1 to 0.
    EXPECT_EQ(mesh.Box.Min, Vec3(-1, 0, 0));
    const auto& corners = mesh.Parts[0];
    // Mirroring x alone would turn the sign of this z round. It depends on the order of the
    // corners too, so it shows whether the reader orders them to suit the mirrored positions.
    const Vec3 front = glm::cross(mesh.Positions[corners[1]] - mesh.Positions[corners[0]],
                                  mesh.Positions[corners[2]] - mesh.Positions[corners[0]]);
    EXPECT_GT(front.z, 0);  // the side that glTF calls the front still lies there
}

TEST_F(ModelTest, DamagedFilesAreRefused) {
    // The path is relative, so the tests have to run in the folder that holds the assets; without
    // the file, value() throws.
    const std::string bytes = ReadFile("assets/models/raptor.glb").value();
    EXPECT_THROW(ReadModel("cut", std::string_view(bytes).substr(0, bytes.size() / 2)), std::runtime_error);
    std::string pointsOutside(Triangle);
    // Nine points of three floats need 9 * 12 = 108 bytes, but the buffer has 36. The text
    // searched for must match the triangle's to the letter, as replace throws if find comes back
    // with nothing.
    pointsOutside.replace(pointsOutside.find("\"count\": 3"), 10, "\"count\": 9");
    EXPECT_THROW(ReadModel("short", pointsOutside), std::runtime_error);
}

TEST_F(ModelTest, AreReadOnSeveralThreadsAtOnce) {
    const std::string bytes = ReadFile("assets/models/raptor.glb").value();
    // Declared after the bytes, so the threads are joined before the bytes they read are freed.
    std::vector<std::jthread> threads;
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([&] {
            for (int round = 0; round < 5; ++round)
                EXPECT_FALSE(ReadModel("raptor", bytes)->Nodes.empty());
        });
}

TEST_F(ModelTest, AMissingOneShowsAsABlockAndIsLogged) {
    SceneObject& object = app.Objects().Create("Ghost");
    for (int i = 0; i < 3; ++i)
        Model::Find("models/ghost")->AddTo(object);
    EXPECT_TRUE(object.GetInChildren<MeshRenderer>());
    EXPECT_TRUE(app.Log.Has("models/ghost is missing"));
}

// What the game's code looks for by name.
TEST_F(ModelTest, PeopleHaveTheBonesAndClipsThatTheGameAsksFor) {
    const Document document(
        "test", R"({"name": "Player", "model": {"file": "models/person_female", "plays": "F_Barehand_Run"}})");
    SceneObject& person = document.Build();
    for (const char* name : {"Bip001", "Body", "Equipment", "Interaction_Point"})
        EXPECT_TRUE(person.FindPath(name)) << name;
    for (const char* name : {"Bip001_Pelvis", "Bip001_Spine", "Bip001_Spine2", "Bip001_Head", "Bip001_L_Hand",
                             "Bip001_R_Hand", "Bip001_L_Foot", "Bip001_R_Foot", "Attachment_RH"})
        EXPECT_TRUE(person.FindBelow(name)) << name;
    for (const char* name :
         {"F_Barehand_Stand", "F_Barehand_Walk", "F_Barehand_Attack", "F_Barehand_Die", "F_Onehand_Stand"})
        EXPECT_TRUE(person.Get<ClipPlayer>()->Find(name)) << name;

    // It runs: the feet take turns, and the mesh follows.
    auto& body = *person.FindPath("Body")->Get<SkinnedMeshRenderer>();
    // Skinning pairs bones and bind poses by index, so their numbers have to agree.
    EXPECT_EQ(body.Bones.size(), body.Shape->BindPoses.size());
    const SceneObject& left = *person.FindBelow("Bip001_L_Foot");
    const SceneObject& right = *person.FindBelow("Bip001_R_Foot");
    bool wasLeftAhead = false, wasRightAhead = false;
    for (int frame = 0; frame < 40; ++frame) {
        app.Frame();
        // How far the left foot is ahead along z. In a frozen pose at most one of the two flags
        // could become true, so both together prove that the clip plays and moves the bones.
        const float lead = left.Place().Position().z - right.Place().Position().z;
        wasLeftAhead |= lead > 40;
        wasRightAhead |= lead < -40;
    }
    EXPECT_TRUE(wasLeftAhead && wasRightAhead);
    EXPECT_EQ(app.Log.Errors(), 0);
}

// Equipment brings bones of its own; it may also be bound to those of the wearer.
TEST_F(ModelTest, SkinnedMeshesFollowBonesOfTheSameName) {
    SceneObject& person = app.Objects().Create("Player");
    Model::Find("models/person_male")->AddTo(person);
    SceneObject& spear = app.Objects().Create("Spear", person.FindPath("Equipment"));
    Model::Find("models/stone_spear")->AddTo(spear);
    auto& renderer = *spear.GetInChildren<SkinnedMeshRenderer>();
    // Until now the spear follows the bones that came with its own model. Afterwards its first
    // bone has to be the one of that name in the wearer.
    renderer.BindTo(*person.FindPath("Bip001"));
    EXPECT_EQ(renderer.Bones[0].Get(), person.FindPath("Bip001")->FindBelow("Attachment_RH"));

    Camera& camera = app.Objects().Create("Camera").AddComponent<Camera>();
    camera.Place().SetPosition({0, 100, -500});
    // Moves the wearer's bones 300 along z while the person's object stays where it is, so that
    // only the bones can carry the spear along.
    person.FindBelow("Bip001")->Place().SetLocalPosition({0, 84, 300});
    app.Frame();
    const auto& calls = device.LastFrame.at(0).Calls;
    // The person is drawn too, so the spear's call is found by its mesh.
    const auto drawn = std::find_if(calls.begin(), calls.end(),
                                    [&](const DrawCall& call) { return call.Mesh == renderer.Shape.get(); });
    // This has to stop the test, as the next line reads through the iterator.
    ASSERT_NE(drawn, calls.end());
    // A point at z 17 of the spear's mesh arrives at 17 + 300 = 317.
    EXPECT_NEAR((drawn->Bones[0] * Vec4(35, 74, 17, 1)).z, 317, 0.1);
}
