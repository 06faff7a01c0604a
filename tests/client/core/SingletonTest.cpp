/*
 * Checks two kinds of singletons: KSingleton components that belong to a scene and GameSystem ones
 * made on first use. The closing flag is shared by the whole program, so the fixture lowers it
 * after a test.
 */
#include "core/GameSystem.h"
#include "start/GameSystems.h"
#include "tests/support/TestApp.h"

namespace {

class Weather : public KSingleton<Weather> {
public:
    static inline int Awakened = 0;

protected:
    void OnAwake() override { ++Awakened; }
};

class Mail : public GameSystem<Mail> {
public:
    // Instance() must already know this object here, or asking for it would make another.
    void OnCreate() override { KnowsItself = &Instance() == this; }
    bool KnowsItself = false;
};

class Singletons : public testing::Test {
protected:
    void TearDown() override { KSingletonHelper::IsSceneClosing = false; }
    TestApp app;
};

TEST_F(Singletons, OfAScenesRemoveTheirDuplicates) {
    Weather& first = app.Objects().Create("first").AddComponent<Weather>();
    const engine::Ref<engine::SceneObject> second = &app.Objects().Create("second");
    // Counting restarts after the first was added, so the one call expected comes while the
    // duplicate is being added.
    Weather::Awakened = 0;
    second->AddComponent<Weather>();
    EXPECT_EQ(Weather::Awakened, 1);
    app.Frame();
    EXPECT_FALSE(second);
    EXPECT_EQ(Weather::Instance(), &first);
}

TEST_F(Singletons, AreNotMadeWhileASceneCloses) {
    KSingletonHelper::IsSceneClosing = true;
    EXPECT_EQ(Weather::Instance(), nullptr);
    EXPECT_TRUE(app.Log.Has("Try to acesss deleted singleton: "));
    EXPECT_TRUE(Weather::Exist()) << "whoever asks whether it exists gets one";
}

TEST_F(Singletons, OfFeaturesAreMadeAnewForTheTitle) {
    const engine::Ref<Mail> old = &Mail::Instance();
    EXPECT_TRUE(old->KnowsItself);
    EXPECT_EQ(old->Object().Name, "Mail");
    InstantiateGameSystem(true);
    EXPECT_FALSE(Mail::HasInstance());
    // The new one is made while the old object still exists; the old one's removal in the next
    // frame must not unregister it.
    EXPECT_NE(&Mail::Instance(), old);
    app.Frame();
    EXPECT_FALSE(old);
    EXPECT_TRUE(Mail::HasInstance());
}
}
