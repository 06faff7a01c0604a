// Things that react when somebody tends them: a castaway who needs water, a body to identify, a radio to break. The
// server said what the touched one waits for; the player picks it out of his bag and takes his time.
#include <array>
#include <string>
#include <vector>

#include "combat/CPRGroup.h"
#include "core/ListExtensions.h"
#include "core/Session.h"
#include "gamedata/InteractionVerbs.h"
#include "interaction/InteractionMenu.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/ItemUtil.h"
#include "items/LockQuestion.h"
#include "items/PopupItemSelector.h"
#include "messages/buildings/ArtifactUse.h"
#include "messages/social/Radio.h"
#include "messages/world/Timer.h"
#include "messages/world/Touch.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/movement/LocalMotionUpdater.h"
#include "social/ChatData.h"
#include "social/ChatableBase.h"
#include "social/SocialSystem.h"
#include "text/T.h"
#include "timers/TimerSystem.h"
#include "timers/gauges/IconProgressGauge.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"

using InteractionData::Interaction;
using L10N::T;
using Logic::Item::ItemData;
using Logic::Item::ItemDataList;
using Logic::Item::Util;

namespace Logic::Interactions {
namespace {

constexpr std::string_view Tending = "Barehand_Gather_Low";

// Medicine and the radio have no case of their own and get the last icon.
std::string GetGaugeIcon(Interaction verb) {
    switch (verb) {
        case Interaction::RescueWithFood:
            return "warp_plasticbag_energybar";
        case Interaction::RescueWithWater:
            return "act_drinkwater";
        case Interaction::RescueWithCpr:
            return "act_Resurrect";
        case Interaction::ConfirmIdentity:
            return "act_GetProfile";
        default:
            return "act_heal";
    }
}

void OnSuccessConfirmIdentity() {
    // The answer that leads here comes later than the request, so the local player is looked up
    // anew and may be missing. Otherwise one of the four lines, picked at random, enters the chat
    // under his name.
    PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!player)
        return;
    const std::array condolences{T::_("좋은 곳으로 가시길."), T::_("안타까운 죽음이군."),
                                 T::_("이 사람도 가족이 있겠지."), T::_("슬퍼하는 사람이 있기를.")};
    ChatData::ChatStruct line;
    line.EntityId = player->EntityId;
    line.Chatter = ChatableBase::Of(*player);
    line.Duration = 3;
    line.Type = ChatData::ChannelType::System;
    line.IsVolatile = true;
    line.Name = player->PlayerName;
    line.Body = Messages::RadioNotice{{std::string(Utils::Extensions::Random(condolences))}};
    SocialSystem::Instance().AddChat(std::move(line));
}

// The timer is returned even if no gauge could be opened, so that the caller can still wait for
// its end.
TimerData::TimerPtr ShowGauge(float duration, const std::string& icon) {
    const auto timer =
        std::make_shared<TimerData::Timer>("reacting_prop", duration, 0.0f, TimerData::InterruptCondition::All);
    if (auto* gauge = TimerSystem::Play<IconProgressGauge>(timer))
        gauge->SetIcon(icon);
    return timer;
}

// The items are optional: CPR sends none.
Messages::ContactReactingProp RequestTo(const InteractionObject& target, std::vector<std::string> itemIds = {}) {
    return {.EntityId = target.EntityId, .Tile = target.Tile, .ItemIds = std::move(itemIds)};
}

void ContactReactingProp(const InteractionObject& target, Interaction verb, const std::string& gaugeIcon,
                         std::vector<std::string> itemIds) {
    // Two answers are handled. The timer says how long the work takes, and gauge and motion both
    // run for that time; OK means that it succeeded, and only identifying a body does something
    // more then. The handlers hold copies of icon and verb, because they run after this function
    // has returned.
    Connections::Frontend()
        .Send(RequestTo(target, std::move(itemIds)))
        .On<Messages::Timer>([gaugeIcon](const Messages::Timer& timer) {
            ShowGauge(timer.Duration, gaugeIcon);
            if (LocalMotionUpdater* motions = PlayerController::MotionUpdater())
                motions->Motion(Tending, {.Time = timer.Duration});
        })
        .On<Messages::OK>([verb](const Messages::OK&) {
            if (verb == Interaction::ConfirmIdentity)
                OnSuccessConfirmIdentity();
        });
}

// Lets the player choose what he gives.
void ChooseItems(const InteractionObject& target, const Messages::ReactingProp& prop) {
    auto* selector = UIManager::Popup() ? UIManager::Popup()->Tooltip<PopupItemSelector>() : nullptr;
    if (!selector)
        return;
    // If the server named no tags, the filter is made from an empty list.
    const Item::OrTagFilter tags(prop.RequiredTags.value_or(std::vector<std::string>()), 1);
    // The popup outlives the prop it was opened for, so verb, count and the text of what is needed
    // are copied. The title reads like the verb followed by 1/3 when one of three is chosen.
    const auto showCount = [verb = prop.Interaction, count = prop.Count,
                            needed = Util::LocalizedTagRequiredMsg(tags, false)](std::size_t chosen) {
        UIManager::Popup()->FindTooltip<PopupItemSelector>()->Title(
            T::Format("{0}  {1}/{2}", InteractionMenuData::NameOf(verb), chosen, count), {}, {}, needed);
    };
    showCount(0);
    // Things that are worn out completely aren't offered, even if their tag fits.
    selector->Filter([tags](const ItemData& item) { return item.HasTag(tags, true) && item.DurabilityRatio() > 0; })
        .SelectableCount(prop.Count)
        .OnChanged([showCount](const ItemDataList* chosen) { showCount(chosen->size()); })
        .OnConfirmed([target, verb = prop.Interaction](const ItemDataList* chosen) {
            // Without a list nothing is sent.
            if (!chosen)
                return;
            // The gauge shows the first of the chosen things; for an empty list it falls back to
            // the picture of the verb.
            const std::string icon = chosen->empty() ? GetGaugeIcon(verb) : chosen->front()->Icon;
            // The request waits for this callback, which gets the ids after the question about
            // locked items. It needs its own copies of target, verb and icon until then.
            LockQuestion::ShowLockConfirm(*chosen, [=](std::vector<std::string> ids) {
                ContactReactingProp(target, verb, icon, std::move(ids));
            });
        });
    constexpr float LongTime = 3600;
    selector->Show(LongTime);
}

void RescueWithCPR(const InteractionObject& target) {
    // Only a character can be revived; for any other target nothing opens and nothing is sent.
    auto* body = target.Target() ? target.Target()->Get<CharacterBehavior>() : nullptr;
    if (!body || !PlayerController::HasInstance())
        return;
    // The player is prepared and the screen opened before the request goes out, so the answer can
    // find the screen.
    PlayerController::Instance()->PrepareCPR(*body);
    UIManager::Open<CPRGroup>();
    Connections::Frontend().Send(RequestTo(target)).On<Messages::Timer>([](const Messages::Timer& answer) {
        const auto timer = ShowGauge(answer.Duration, GetGaugeIcon(Interaction::RescueWithCpr));
        // The screen is looked up again when the answer arrives, as it may have been closed
        // meanwhile. If it is there, the end of the timer finishes the rescue; no OK is handled
        // here.
        if (auto* rescue = UIManager::FindScript<CPRGroup>())
            timer->Finished.Add(*rescue, [rescue](TimerData::Timer&) { rescue->FinishCPR(true); });
    });
}

// What it waits for counts, whatever was chosen.
void OnInteractionReactingProp(const InteractionObject& target) {
    // A copy, so a later touch can't change what is being handled. Without a prop the click does
    // nothing.
    const auto prop = InteractionSystem::Instance().LastTouched.ReactingProp;
    if (!prop)
        return;
    // CPR is tested before the count, which therefore has no say in it. For the others a count of
    // 0 or less means that no items are needed, and the request goes out at once.
    if (prop->Interaction == Interaction::RescueWithCpr)
        RescueWithCPR(target);
    else if (prop->Count <= 0)
        ContactReactingProp(target, prop->Interaction, GetGaugeIcon(prop->Interaction), {});
    else
        ChooseItems(target, *prop);
}

// This object is what connects the handlers above to the menu; nothing else here refers to them.
// All the verbs share one handler, which tells them apart by the touched prop.
const InteractionSystem::Verbs reactingPropVerbs([](InteractionSystem& interactions) {
    for (const Interaction verb :
         {Interaction::RescueWithFood, Interaction::RescueWithMedicine, Interaction::RescueWithWater,
          Interaction::RescueWithCpr, Interaction::ConfirmIdentity, Interaction::BreakDownRadio})
        interactions.AddInteractionHandler(verb, OnInteractionReactingProp);
});
}
}
