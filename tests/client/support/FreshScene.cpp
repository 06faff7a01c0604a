#include "core/KSingleton.h"

namespace {

// A test that ends on the way to the title must not leave the next one without scene singletons.
class FreshScene : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { KSingletonHelper::IsSceneClosing = false; }
};
const bool isListening = (testing::UnitTest::GetInstance()->listeners().Append(new FreshScene), true);
}
