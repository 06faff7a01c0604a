// How the dead come back to life.
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "map/WorldMapGroup.h"
#include "player/PlayerController.h"
#include "progression/StatisticsSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"

using InteractionData::Interaction;
using L10N::T;

namespace {
// Shared by the two verbs that ask first. The PlayerController is looked up when the answer comes,
// because it may be gone by then.
void AskToRevive(std::string_view question) {
    UIManager::MessageBox()->Show(question, [](bool isOk) {
        if (isOk && PlayerController::HasInstance())
            PlayerController::Instance()->ResurrectionRequest({});
    });
}

// Nothing calls this constant by name. Its constructor receives the lambda, and the handlers exist
// once that has run with an InteractionSystem.
const InteractionSystem::Verbs revivalVerbs([](InteractionSystem& interactions) {
    interactions.AddInteractionHandler(Interaction::Revive, [](const InteractionObject&) {
        // Newbies get the short question, without the warning that part of the items drops where
        // they died.
        AskToRevive(StatisticsSystem::Instance().IsNewbie()
                        ? T::_("<em>귀환</em> 하시겠습니까?")
                        : T::_("<em>귀환 지점</em>에서 부활하시겠습니까?\n죽은 곳에 아이템 일부가 떨어집니다.\n"
                               "(상점에서 구매한 아이템 포함)"));
    });
    interactions.AddInteractionHandler(Interaction::ReviveAtCamp, [](const InteractionObject&) {
        AskToRevive(
            T::_("캠프로 <em>귀환</em>해 부활하시겠습니까?\n죽은 곳에 아이템 일부가 떨어집니다.\n"
                 "(상점에서 구매한 아이템 포함)"));
    });
    interactions.AddInteractionHandler(Interaction::ReviveAtWarphole, [](const InteractionObject&) {
        // No question and no request from here: the map takes over, and without a WorldMapGroup
        // nothing happens.
        if (auto* map = UIManager::FindScript<WorldMapGroup>())
            map->OpenForRevive();
    });
});
}
