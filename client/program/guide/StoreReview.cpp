/*
 * Runs a guide flow that asks for a review and opens the store page if the player agrees. Request
 * checks the conditions and starts the flow, FlowFinished reads the answer from the dialogue, and
 * GoToRateUrl records it before it opens the page. The record is kept in memory, in the
 * preferences and in the storage of the account, and one of them is enough to end the asking.
 */
#include "guide/StoreReview.h"

#include "core/Preferences.h"
#include "core/Times.h"
#include "engine/assets/Assets.h"
#include "guide/PlayGuideSystem.h"
#include "guide/scenes/DialogueGroup.h"
#include "messages/world/Storage.h"
#include "net/Connections.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"

namespace {
constexpr std::string_view AskedAt = "last_store_review";
constexpr int YesIWill = 1;  // the second answer in the dialogue

std::string StorePage() {
    const auto address = engine::Assets::Load<std::string>("store_page");
    // Only the text before the first space or line break counts, so a line break at the end of the
    // asset does no harm. Without one, find_first_of gives npos and the whole text is taken.
    return address ? address->substr(0, address->find_first_of(" \r\n")) : std::string();
}
}

void StoreReview::LoadStorage(const Storage& storage) {
    const auto* answer = storage.Find(StorageKey);
    // Any content counts, whatever its value: the single zero byte that SetReviewed sends is
    // enough.
    _isReviewed = answer && !answer->empty();
}

bool StoreReview::IsAlreadyReviewed() {
    return _isReviewed || Preferences::GetInt(StorageKey) != 0;
}

void StoreReview::Request() {
    // The time is checked last, so it is not consulted for players who are not to be asked anyway.
    if (IsAlreadyReviewed() || StorePage().empty() ||
        !Preferences::CheckTimePassed(AskedAt, static_cast<int>(Times::Day)))
        return;
    PlayGuideSystem& guide = PlayGuideSystem::Instance();
    guide.ReloadFlow(StorageKey, &StoreReview::FlowFinished);
    guide.BeginFlow(std::string(StorageKey), true);
}

void StoreReview::FlowFinished() {
    const auto* dialogue = UIManager::FindScript<DialogueGroup>();
    if (dialogue && dialogue->LastQuizChoice() == YesIWill)
        GoToRateUrl();
}

void StoreReview::GoToRateUrl() {
    // Recorded before the page opens: going there is what counts, whether or not a review is
    // written.
    SetReviewed();
    UIUtility::OpenUrl("", StorePage());
}

void StoreReview::SetReviewed() {
    _isReviewed = true;
    Preferences::SetInt(StorageKey, 1);
    Connections::Frontend().Send(Messages::SetStorageItem{std::string(StorageKey), {0}});
}
