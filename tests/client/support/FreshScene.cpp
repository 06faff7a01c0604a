#include "core/KSingleton.h"
#include "text/LocalizeSystem.h"

namespace {

// What a test leaves behind for the whole process must not change the next one: a test that ends on the way to the title
// lets no scene singleton be made, and one that reads a player's settings chooses his language.
class FreshScene : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        KSingletonHelper::IsSceneClosing = false;
        LocalizeSystem::SetLocale({});
    }
};
const bool isListening = (testing::UnitTest::GetInstance()->listeners().Append(new FreshScene), true);
}
