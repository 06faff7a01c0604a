#include "core/KSingleton.h"
#include "text/LocalizeSystem.h"
#include "ui/ScreenCapture.h"
#include "ui/UIManager.h"
#include "uikit/OrientationController.h"

namespace {

// What a test leaves behind for the whole process must not change the next one: a test that ends on the way to the
// title lets no scene singleton be made, one that reads a player's settings chooses his language, one that ends in a
// fight keeps the screen from turning, and one that ends upright lays the next one's lists the other way.
class FreshScene : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        KSingletonHelper::IsSceneClosing = false;
        LocalizeSystem::SetLocale({});
        OrientationController::SetTargetOrientation(OrientationController::Orientation::Landscape, false);
        OrientationController::Reset();
        ScreenCapture::ApplyFilter = true;
        UIManager::IsPortrait = false;
        UIManager::SafeArea = {0, 0, 1, 1};
    }
};
const bool isListening = (testing::UnitTest::GetInstance()->listeners().Append(new FreshScene), true);
}
