/*
 * Checks that the take-out count steps round -1, 0, 1, 5, 10, 30 both ways, and that a number
 * beyond the list, such as 99, goes on to -1 or back to 30.
 */
#include "buildings/info/ArtifactInventoryAccessWidget.h"

TEST(TakeOutCount, StepsThroughAFewNumbersAndAround) {
    using Count = ArtifactInventoryAccessWidget;
    for (const auto& [from, to] : {std::pair(-1, 0), {0, 1}, {5, 10}, {10, 30}, {30, -1}, {99, -1}})
        EXPECT_EQ(Count::Next(from), to) << from;
    for (const auto& [from, to] : {std::pair(30, 10), {5, 1}, {0, -1}, {-1, 30}, {99, 30}})
        EXPECT_EQ(Count::Previous(from), to) << from;
}
