/*
 * Checks that the rights a verb needs are found from a table of right values and their verbs: one
 * listed under 1 and 8 gives both names in that order, and an unlisted one gives none.
 */
#include "estates/InteractionRights.h"

TEST(InteractionRights, NameWhatAVerbNeeds) {
    using InteractionData::Interaction;
    const auto code = [](Interaction verb) { return static_cast<int>(verb); };
    const Logic::Estate::InteractionRights rights(
        {{1, {code(Interaction::GetCargoItems)}},
         {8, {code(Interaction::GetCargoItems), code(Interaction::GetProfile)}}});
    EXPECT_THAT(rights.NeededRightNames(Interaction::GetCargoItems),
                testing::ElementsAre("#Shared.Estate.AccessRights.Enter", "#Shared.Estate.AccessRights.Take"));
    EXPECT_THAT(rights.NeededRightNames(Interaction::Whisper), testing::IsEmpty());
}
