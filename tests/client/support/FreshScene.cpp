#include "core/KSingleton.h"
#include "text/LocalizeSystem.h"
#include "uikit/OrientationController.h"

namespace {

// What a test leaves behind for the whole process must not change the next one: a test that ends on the way to the
// title lets no scene singleton be made, one that reads a player's settings chooses his language, and one that ends in
// a fight keeps the screen from turning.
class FreshScene : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        KSingletonHelper::IsSceneClosing = false;
        LocalizeSystem::SetLocale({});
        OrientationController::SetTargetOrientation(OrientationController::Orientation::Landscape, false);
        OrientationController::Reset();
    }
};
const bool isListening = (testing::UnitTest::GetInstance()->listeners().Append(new FreshScene), true);
}
