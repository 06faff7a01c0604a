/*
 * Sends crafts, dyeings and bleachings to the server and follows each through its replies with a
 * predicted timer. Craft turns the prepared slots into a queue of units, and DoNextCraftQueue
 * sends the first and keeps it as the last craft data. RegisterPostCraftEvents handles the
 * replies; a finished or entrusted unit sends the next, while an unexpected reply ends the chain.
 * Dyeing uses the same handlers with an empty queue. Estimates and workbench requests touch
 * neither queue nor timer.
 */
#include "crafting/CraftSystem.h"

#include "buildings/Artifact.h"
#include "core/Session.h"
#include "crafting/CraftSlotContainer.h"
#include "crafting/RecipeSystem.h"
#include "items/InventorySystem.h"
#include "items/ItemUtil.h"
#include "items/LowEnergyWarning.h"
#include "messages/items/Craft.h"
#include "messages/items/Dye.h"
#include "messages/items/Workbench.h"
#include "messages/world/EnergyWarning.h"
#include "messages/world/Timer.h"
#include "net/Connections.h"
#include "player/LostWork.h"
#include "timers/Timer.h"

using Logic::Item::ItemPtr;
using R7Network::Packet;
using R7Network::PacketHeader;

namespace {

constexpr float GuessedSeconds = 10;  // until the server tells how long it takes
// This tag on the dye chooses both the recipe in MakeDyeing and the message in Dyeing, so the two
// agree.
constexpr std::string_view Decolorizer = "decolorizer";

std::optional<Messages::PropKey> KeyOf(const Artifact* workbench) {
    return workbench ? std::optional(workbench->GetPropKey()) : std::nullopt;
}

// What dyeing an item takes: the item itself, and the dye.
CraftSystem::CraftQueueItem MakeDyeing(const ItemPtr& item, const ItemPtr& dye, CraftSystem::ColorChannel channel) {
    // The slot marked IsModifyBase gets the item and every other slot the dye, one each. Without a
    // recipe the materials stay empty, and callers must check Recipe before using the result.
    const auto& recipes = RecipeSystem::Instance();
    CraftSystem::CraftQueueItem work;
    work.Recipe = dye->HasTag(Decolorizer) ? recipes.GetBleachingRecipe(channel) : recipes.GetDyeingRecipe(channel);
    if (work.Recipe)
        for (const auto& slot : work.Recipe->Slots)
            work.Materials[slot->Id] = {slot->IsModifyBase ? item : dye};
    return work;
}

template <class Message>
void SendAndTell(const Message& message, CraftSystem::OnResult onResult) {
    const auto replies = Connections::Frontend().Send(message);
    // A caller that passes no callback still has the message sent; only the reply goes unreported.
    if (onResult)
        replies.All([onResult = std::move(onResult)](const Packet& reply) { onResult(Packet::IsSuccess(reply)); });
}
}

engine::OrderedMap<std::string, std::vector<std::string>> CraftSystem::CraftQueueItem::MakeMaterialIds() const {
    engine::OrderedMap<std::string, std::vector<std::string>> ids;
    for (const auto& [slot, items] : Materials)
        ids[slot] = Logic::Item::Util::ItemsToIds(items);
    return ids;
}

std::vector<std::string> CraftSystem::CraftQueueItem::CreateMaterialsTags() const {
    std::vector<std::string> tags;
    // The tags of all items are put in one list, and a tag that two items share appears twice.
    for (const auto& [slot, items] : Materials)
        for (const ItemPtr& item : items)
            for (const auto& tag : item->Tags)
                tags.push_back(tag.Id);
    return tags;
}

// The slot container is only declared in the header, so constructor and destructor stand here,
// where its type is complete and can be deleted.
CraftSystem::CraftSystem() : _slotContainer(std::make_unique<CraftSlotContainer>()) {}
CraftSystem::~CraftSystem() = default;

void CraftSystem::OnCreate() {
    CraftSucceed.Add(InventorySystem::Instance(), &InventorySystem::OnCraftSucceed);
    // The timer is made with the player's id, so it waits for the main scene. A further load
    // replaces it with a new one.
    Session::MainSceneLoaded.Add(*this, &CraftSystem::MakeTimer);
}

void CraftSystem::MakeTimer() {
    _craftingTimer = std::make_unique<TimerData::PredictTimer>(Session::PlayerId, "item_crafting");
    // Listeners hold on to the signals of this system instead of the timer's own, and so survive
    // its replacement.
    _craftingTimer->Started.Add([this](TimerData::PredictTimer&) { CraftingStarted(); });
    _craftingTimer->Ended.Add([this](TimerData::PredictTimer&) { CraftingEnded(); });
}

bool CraftSystem::IsCrafting() const {
    return _craftingTimer && !_craftingTimer->Timer()->IsStop();
}

void CraftSystem::StopTimer() {
    if (_craftingTimer)
        _craftingTimer->Stop();
}

void CraftSystem::PlayTimer() {
    // Starts before the server has answered: a ping of 0.2 gives 10.2. The duration in the Timer
    // reply then takes the place of this guess.
    if (_craftingTimer)
        _craftingTimer->Play(Connections::Frontend().Ping() + GuessedSeconds);
}

// --- Crafting

void CraftSystem::Craft() {
    MakeCraftQueue();
    DoNextCraftQueue();
}

void CraftSystem::MakeCraftQueue() {
    const CraftSlotContainer& slots = *_slotContainer;
    const ItemPtr tool = slots.Tool().ToolRequired() ? slots.Tool().GetSelectedItem() : nullptr;
    _craftQueue.clear();
    // Stops at the first unit that lacks material but keeps those before it: quantity 5 with
    // material for 3 queues 3. All units share the one tool.
    for (int unit = 0; unit < slots.Quantity(); ++unit) {
        auto materials = slots.CreateMaterialItemsDictionary(unit, true);
        if (!materials)
            return;
        _craftQueue.push_back({slots.Recipe, std::move(*materials), tool, slots.Workbench});
    }
}

void CraftSystem::DoNextCraftQueue() {
    if (_craftQueue.empty())
        return;
    // Moved out before sending, because RegisterPostCraftEvents takes the recipe for its handlers
    // from _lastCraftData.
    _lastCraftData = std::move(_craftQueue.front());
    _craftQueue.pop_front();
    const CraftQueueItem& unit = _lastCraftData;
    RegisterPostCraftEvents(Connections::Frontend().Send(Messages::Craft{
        unit.Recipe->Id, unit.MakeMaterialIds(), unit.Tool ? unit.Tool->Id : std::string(), KeyOf(unit.Workbench)}));
}

void CraftSystem::RegisterPostCraftEvents(const R7Network::ReplyMessageHandlerRegistrar& replies) {
    PlayTimer();
    // Tells whether the energy warning of this request is open. It is shared because the handlers
    // outlive this call, and each request has its own.
    const auto isConfirming = std::make_shared<bool>(false);
    replies
        .On<Messages::Timer>(*this,
                             [this](const Messages::Timer& answer) {
                                 // A duration that comes after the timer was stopped must not
                                 // start it again. A running timer also proves that there is one.
                                 if (IsCrafting())
                                     _craftingTimer->Play(answer.Duration);
                             })
        .On<Messages::CraftStartedOnWorkbench>(*this,
                                               [this](const Messages::CraftStartedOnWorkbench&) {
                                                   // The workbench carries on alone, so the player is
                                                   // free and the next unit goes out without waiting
                                                   // for a Crafted reply.
                                                   StopTimer();
                                                   EntrustedCraftStarted();
                                                   DoNextCraftQueue();
                                               })
        .On<Messages::Crafted>(*this, [this, recipe = _lastCraftData.Recipe](
                                          const Messages::Crafted& crafted) { OnCrafted(crafted, recipe); })
        .On<Messages::EnergyWarning>(*this,
                                     [this, isConfirming](const Messages::EnergyWarning&, const PacketHeader& header) {
                                         // Time stands still while the player decides. Going on
                                         // starts the timer afresh with the guess, and any other
                                         // answer stops it.
                                         if (_craftingTimer)
                                             _craftingTimer->Pause();
                                         *isConfirming = true;
                                         LowEnergyWarning::Show(
                                             header, [this, isConfirming](LowEnergyWarning::Result result) {
                                                 *isConfirming = false;
                                                 if (result == LowEnergyWarning::Result::IgnoreWarning)
                                                     PlayTimer();
                                                 else
                                                     StopTimer();
                                             });
                                     })
        .Rest(*this, [this, isConfirming](const Packet& answer) {
            // Every reply not named above ends here. The next unit is not sent, and units left in
            // the queue wait until Craft or Dyeing clears them.
            LostWork::Tell(answer);
            // Lowers the flag and hides the warning in one step, and only if this request still
            // has it open.
            if (std::exchange(*isConfirming, false))
                LowEnergyWarning::Hide();
            StopTimer();
        });
}

void CraftSystem::OnCrafted(const Messages::Crafted& crafted, const RecipePtr& recipe) {
    StopTimer();  // the next unit has one of its own
    // Every result but BigFailure counts as success. The signals go out before the next unit is
    // sent, so listeners still find this unit in LastCraftData. A big failure does not end the
    // queue.
    if (crafted.Result != Shared::Item::Result::BigFailure)
        CraftSucceed(crafted);
    else if (recipe)
        CraftFailed(*recipe, crafted.ActionInfo);
    DoNextCraftQueue();
}

// The callback is copied into both handlers, as either may be the one to run. The pointer leads to
// the reply being handled, so a receiver should copy what it wants to keep.
void CraftSystem::CraftEstimation(const Messages::EstimateCraft& request, OnEstimation onResult) {
    Connections::Frontend()
        .Ask(request)
        .On<Messages::CraftEstimation>([onResult](const Messages::CraftEstimation& answer) { onResult(&answer); })
        .Rest([onResult](const Packet&) { onResult(nullptr); });
}

// --- Dyeing

void CraftSystem::Dyeing(Artifact* workbench, const ItemPtr& item, const ItemPtr& dye, ColorChannel channel) {
    // OnCrafted sends whatever is next in the queue, so old units must go first, or they would
    // follow the dyeing.
    _craftQueue.clear();
    const CraftQueueItem work = MakeDyeing(item, dye, channel);
    if (!work.Recipe)
        return;
    // Stored before the handlers are registered, since they report a failure with this recipe.
    _lastCraftData = work;
    auto& server = Connections::Frontend();
    if (dye->HasTag(Decolorizer))
        RegisterPostCraftEvents(server.Send(Messages::Bleach{channel, work.MakeMaterialIds(), {}, KeyOf(workbench)}));
    else
        RegisterPostCraftEvents(server.Send(Messages::Dye{channel, work.MakeMaterialIds(), {}, KeyOf(workbench)}));
}

void CraftSystem::DyeingEstimate(Artifact* workbench, const ItemPtr& item, const ItemPtr& dye, ColorChannel channel,
                                 OnEstimation onResult) {
    // Built by the same helper as the real dyeing, so the estimate names the same recipe and
    // materials. The last craft data stays untouched.
    const CraftQueueItem work = MakeDyeing(item, dye, channel);
    if (work.Recipe)
        CraftEstimation({work.Recipe->Id, work.MakeMaterialIds(), {}, KeyOf(workbench)}, std::move(onResult));
}

// --- Workbenches

void CraftSystem::CancelCrafting(const Messages::PropKey& workbench, const std::string& craftingId, OnResult onResult) {
    SendAndTell(Messages::CancelCrafting{workbench.EntityId, workbench.Tile, craftingId}, std::move(onResult));
}

void CraftSystem::SkipEntrustedCraft(const Messages::PropKey& workbench, const std::string& craftingId,
                                     OnResult onResult) {
    SendAndTell(Messages::SkipEntrustedCraft{workbench.EntityId, workbench.Tile, craftingId}, std::move(onResult));
}
