/*
 * Runs the gathering of resources from the selected target, one unit of work after another. The
 * server's Collectible fills _gatheringList and the menu; Gathering then starts a resource or puts
 * it in the queue while another is in work. DoGathering walks the avatar to the target,
 * ReadyForGathering sends the request and plays a guessed timer, and OnCollected shows the result
 * and starts the next in the queue. _currentGatheringData marks the work under way, and a failure
 * or a new target clears it together with the queue.
 */
#include "interaction/GatheringSystem.h"

#include <algorithm>

#include "core/Session.h"
#include "engine/objects/SceneObject.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/EquipSystem.h"
#include "items/InventorySystem.h"
#include "items/ItemUtil.h"
#include "items/LockQuestion.h"
#include "items/LowEnergyWarning.h"
#include "messages/items/Gathering.h"
#include "messages/items/ItemLoss.h"
#include "messages/progression/Skill.h"
#include "messages/world/EnergyWarning.h"
#include "messages/world/Timer.h"
#include "net/Connections.h"
#include "notices/Announcer.h"
#include "player/LostWork.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/animation/MotionMap.h"
#include "player/fights/DeathActionDescriptor.h"
#include "player/movement/LocalMotionUpdater.h"
#include "progression/SkillSystem.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "timers/TimerSystem.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "world/ImmovableBase.h"
#include "world/TerrainDataHelper.h"

using InteractionData::GatheringData;
using InteractionData::Interaction;
using L10N::T;
using Shared::Item::Result;
using UI::Alarm::RewardEffectType;

namespace {
// The guess is long on purpose, so that the timer doesn't run out before the answer arrives: a
// duration of 3 with a ping of 0.1 gives 5.1.
float GuessDuration(const GatheringData& data) {  // until the server tells how long it really takes
    constexpr float Margin = 2;
    return data.Duration + static_cast<float>(Connections::Frontend().Ping()) + Margin;
}
}

void GatheringSystem::OnCreate() {
    R7Network::Connection& server = Connections::Frontend();
    server.On<Messages::Collectible>(*this, &GatheringSystem::OnCollectible);
    server.On<Messages::CollectibleChanged>(*this, &GatheringSystem::OnCollectibleChanged);
    server.On<Messages::Collected>(*this, &GatheringSystem::OnCollected);
    // The list and the queue belong to one target, so choosing another drops the work and the
    // plan.
    InteractionSystem::Instance().InteractionTargetSelected.Add(
        *this, [this](const InteractionObject*) { ResetGatheringData(); });
    server.On<Messages::CollectibleDisplay>(*this, [this](const Messages::CollectibleDisplay& message) {
        UpdateCollectibleDisplay(message.EntityId, message);
    });
    // Cleared without raising CollectiblePermissionChanged. Later CollectibleDisplay messages fill
    // the set again and raise the signal as they do.
    Session::PreReconnect.Add(*this, [this] { _permissions.clear(); });
    InventorySystem::Instance().PlayerItemExpired.Add(*this, &GatheringSystem::OnPlayerItemExpired);
    InteractionSystem::Instance().AddInteractionHandler(Interaction::GiveUpDistribution, AskToGiveUpDistribution);
    // Who walks away or is hurt leaves the work.
    InteractionSystem::Instance().MenuList().CollectTimer().Ended.Add(*this, [this](TimerData::PredictTimer& timer) {
        // Only an interruption while work is under way counts. OnGatheringFailed clears
        // _currentGatheringData before it stops the timer, so the end that it causes itself isn't
        // taken for another failure.
        if (_currentGatheringData && timer.Timer()->IsInterrupt())
            OnGatheringFailed();
    });
}

// Brings the list in line with the server's message and rebuilds the Collect items of the menu. It
// doesn't apply the menu; the caller does, as OnCollectible shows.
void GatheringSystem::SetCollectible(const Messages::Collectible& message, InteractionMenuList& menuList) {
    const auto& target = InteractionSystem::Instance().Target;
    // The answer may arrive after the player has turned to something else; it must not fill the
    // list of the new target.
    if (!target || target->EntityId != message.EntityId)
        return;
    _lastGatherSize = message.Size;
    // Everything is marked invalid first, Set marks what the message names as valid again, and the
    // rest is erased. The known objects are kept rather than made anew because the queue and the
    // menu share them.
    for (const GatheringDataPtr& data : _gatheringList)
        data->IsValid = false;
    for (const Messages::Generator& generator : message.Generators) {
        const auto known = std::ranges::find(_gatheringList, generator.Id, [](const auto& data) { return data->Id; });
        const auto& data =
            known == _gatheringList.end() ? _gatheringList.emplace_back(std::make_shared<GatheringData>()) : *known;
        data->Set(generator, generator.Id == message.CriticalGenerator);
    }
    std::erase_if(_gatheringList, [](const auto& data) { return !data->IsValid; });
    // Set has reset the tools, so they must be chosen again before the menu items are built from
    // the data.
    FindBestTools();
    menuList.RemoveAll(Interaction::Collect);
    for (const GatheringDataPtr& data : _gatheringList)
        menuList.Add(InteractionMenuData(data));
    // Giving up the rights is offered only while something is left to gather and the player holds
    // a permission for it.
    if (!message.Generators.empty() && HasCollectiblePermission(message.EntityId))
        menuList.Add(InteractionMenuData(Interaction::GiveUpDistribution));
}

void GatheringSystem::UpdateCollectibleDisplay(const std::string& entityId,
                                               const std::optional<Messages::CollectibleDisplay>& display) {
    const bool isAllowed = display && std::ranges::count(display->DistributableEntities, Session::PlayerId);
    // The signal is raised only when the set really changes: insert tells whether the id was new,
    // erase whether it was there. A repeated message is therefore silent, and a missing display
    // counts as not allowed.
    if (isAllowed ? _permissions.insert(entityId).second : _permissions.erase(entityId) > 0)
        CollectiblePermissionChanged(entityId, isAllowed);
}

void GatheringSystem::AskToGiveUpDistribution(const InteractionObject& target) {
    // Id and tile are copied because the target may no longer exist when the player answers the
    // question.
    const auto giveUp = [id = target.EntityId, tile = target.Tile](bool isOk) {
        if (!isOk)
            return;
        Connections::Frontend().Send(Messages::GiveUpDistribution{id, tile}, true);
        InteractionSystem::Instance().SetInteractionTarget(nullptr);
    };
    UIManager::MessageBox()->Show(T::_("전리품의 권한을 포기하시겠습니까?"),
                                  T::_("[icon=icon_make_alert] 모두에게 전리품 획득 권한이 공유됩니다."),
                                  MessageBox::OnOkCancel(giveUp));
}

void GatheringSystem::OnCollectible(const Messages::Collectible& message) {
    InteractionMenuList& menuList = InteractionSystem::Instance().MenuList();
    SetCollectible(message, menuList);
    menuList.Apply();
}

// The message only says that something changed. The full state is asked for again and takes the
// same way as the first one, through OnCollectible.
void GatheringSystem::OnCollectibleChanged(const Messages::CollectibleChanged& message) {
    const auto& target = InteractionSystem::Instance().Target;
    if (target && target->EntityId == message.EntityId)
        Connections::Frontend()
            .Ask(Messages::GetCollectible{target->EntityId, target->Tile})
            .On<Messages::Collectible>(*this, &GatheringSystem::OnCollectible);
}

void GatheringSystem::Gathering(std::string_view id) {
    const auto found = std::ranges::find(_gatheringList, id, [](const auto& data) { return data->Id; });
    if (found != _gatheringList.end())
        Gathering(*found);
}

// Counts the unit under way as well as those waiting: two in the queue and one in work give 3.
// Gathering holds this sum against the amount that is there.
int GatheringSystem::CountPlanned(std::string_view id) const {
    const bool isCurrent = _currentGatheringData && _currentGatheringData->Id == id;
    return static_cast<int>(std::ranges::count(_gatheringQueue, id, [](const auto& data) { return data->Id; })) +
           isCurrent;
}

// What the player would work with, of all that he has.
void GatheringSystem::FindBestTools() {
    // A copy of the inventory's list, so adding the bare hands doesn't change it. They come last,
    // and FindBestTool lets the later one win among equals that are alike in their lock.
    Logic::Item::ItemDataList tools = InventorySystem::Instance().PlayerItemList();
    tools.push_back(EquipSystem::Instance().Barehands());
    for (const GatheringDataPtr& data : _gatheringList)
        data->FindBestTool(tools);
}

// The choice is made again only if a tool that was chosen for some resource has expired; the loss
// of other items can't change it.
void GatheringSystem::OnPlayerItemExpired(const Messages::ItemExpired& message) {
    if (std::ranges::any_of(_gatheringList, [&](const auto& data) {
            return data->BestTool && message.ItemNames.Contains(data->BestTool->Id);
        }))
        FindBestTools();
}

// Nobody plans to take more than there is. Without a tool that will do, the server says what is missing.
void GatheringSystem::Gathering(const GatheringDataPtr& data) {
    // BestTool alone proves nothing, since it may be a tool that is too weak. The check also
    // covers null, so BestTool can be dereferenced below when hasTool is true.
    const bool hasTool = !data->CanGateringWithThisTool(data->BestTool.get()).empty();
    if (!_currentGatheringData) {
        // Nothing has begun while the question about a locked tool is open; DoGathering runs from
        // the callback.
        if (hasTool)
            LockQuestion::ShowLockConfirm(*data->BestTool, [this, data] { DoGathering(data); });
        else
            DoGathering(data);
        return;
    }
    if (!hasTool)
        return;
    // With an amount of 3, one in work and one waiting, the count is 2 and another is added. The
    // next call finds 3 and adds none.
    if (CountPlanned(data->Id) < data->Amount)
        _gatheringQueue.push_back(data);
    // The amount may have shrunk since the queue was filled, so the surplus is taken off, the
    // latest first. When no entry is left in the queue, only the unit in work remains, and that
    // can't be taken back here.
    while (CountPlanned(data->Id) > data->Amount) {
        const auto last = std::ranges::find(_gatheringQueue.rbegin(), _gatheringQueue.rend(), data);
        if (last == _gatheringQueue.rend())
            break;
        // base() of a reverse iterator points one past its element, so it is moved on by one first
        // to erase exactly the entry found.
        _gatheringQueue.erase(std::next(last).base());
    }
    GatheringQueueUpdated();
}

// Takes out the first waiting entry for this resource; the unit in work goes on. The signal is
// raised even if none was found.
void GatheringSystem::RemoveGatheringQueue(std::string_view id) {
    const auto found = std::ranges::find(_gatheringQueue, id, [](const auto& data) { return data->Id; });
    if (found != _gatheringQueue.end())
        _gatheringQueue.erase(found);
    GatheringQueueUpdated();
}

void GatheringSystem::DoGathering(const GatheringDataPtr& data) {
    const auto& target = InteractionSystem::Instance().Target;
    if (!target || !target->Target() || !PlayerController::HasInstance())
        return;
    // An old timer is stopped before the new work is set, while its end can't yet be mistaken for
    // an interruption of that work.
    PlayTimer(0);
    _currentGatheringData = data;
    // Remembered from the start, because a change in the inventory may give the data another
    // BestTool during the walk.
    _currentGatheringTool = data->BestTool;
    PlayerController::Instance()->MoveToTarget(
        target->Target(), [this] { ReadyForGathering(); }, {}, target->CalcInteractionDistance());
}

// Runs when the avatar has arrived. The work may have been dropped on the way, for example by
// choosing another target, and then nothing is sent.
void GatheringSystem::ReadyForGathering() {
    const auto& target = InteractionSystem::Instance().LastInteractionTarget;
    if (!target || !_currentGatheringData)
        return;
    const GatheringData& data = *_currentGatheringData;
    // The timer is guessed only if the tool will do. Otherwise the request is still sent, so that
    // the server can answer with what is missing.
    if (data.IsAvailableForGathering())
        MakePredictGahteringTimer();
    // Shared by the reply handlers and the question itself, which outlive this call. It lets a
    // failure that arrives while the question is open close it first.
    const auto isConfirming = std::make_shared<bool>();  // the player is asked whether he goes on
    const auto fail = [this, isConfirming] {
        if (std::exchange(*isConfirming, false))
            LowEnergyWarning::Hide();
        OnGatheringFailed();
    };
    const auto replies = Connections::Frontend().Send(
        Messages::Collect{.EntityId = target->EntityId,
                          .Tile = target->Tile,
                          .GeneratorId = data.Id,
                          .Level = data.Level,
                          .ToolItemId = _currentGatheringTool ? _currentGatheringTool->Id : std::string()});
    // Each kind of answer has its own handler. Timer replaces the guess with the real duration,
    // EnergyWarning asks the player, and ToolNeeded, SkillNeeded and whatever is left to Rest end
    // the work through fail.
    replies
        .On<Messages::Timer>(*this,
                             [this](const Messages::Timer& message) {
                                 // The work may have been dropped while the answer was on its way;
                                 // no timer is started for it then.
                                 if (_currentGatheringData)
                                     PlayTimer(message.Duration);
                                 DeathActionDescriptor::SetLastAction(DeathActionDescriptor::ActionType::Gather);
                             })
        .On<Messages::Collected>(*this, &GatheringSystem::OnCollected)
        .On<Messages::Collectible>(*this, &GatheringSystem::OnCollectible)
        .On<Messages::ToolNeeded>(*this,
                                  [this, fail](const Messages::ToolNeeded& message) {
                                      OnToolNeeded(message);
                                      fail();
                                  })
        .On<Messages::SkillNeeded>(*this,
                                   [this, fail](const Messages::SkillNeeded& message) {
                                       Logic::SkillSystem::Instance().SkillNeeded(message);
                                       SkillNeeded(message);
                                       fail();
                                   })
        .On<Messages::EnergyWarning>(
            *this,
            [this, isConfirming](const Messages::EnergyWarning&, const R7Network::PacketHeader& header) {
                AskWhetherToGoOn(header, isConfirming);
            })
        .Rest(*this, [fail](const R7Network::Packet& answer) {
            LostWork::Tell(answer);
            fail();
        });
}

void GatheringSystem::AskWhetherToGoOn(const R7Network::PacketHeader& warning,
                                       const std::shared_ptr<bool>& isConfirming) {
    InteractionMenuList& menu = InteractionSystem::Instance().MenuList();
    // If the menu no longer shows a Collect timer, the work has ended or given way to another, and
    // there is nothing to ask about.
    if (menu.CollectType() != Interaction::Collect)
        return;
    // The guessed timer must not run out while the player makes up his mind. If he goes on,
    // MakePredictGahteringTimer starts a fresh one over the full guess; any other result ends the
    // work.
    menu.CollectTimer().Pause();
    *isConfirming = true;
    LowEnergyWarning::Show(warning, [this, isConfirming](LowEnergyWarning::Result result) {
        *isConfirming = false;
        if (result != LowEnergyWarning::Result::IgnoreWarning)
            OnGatheringFailed();
        else
            MakePredictGahteringTimer();
    });
}

void GatheringSystem::MakePredictGahteringTimer() {
    if (_currentGatheringData)
        PlayTimer(GuessDuration(*_currentGatheringData));
}

// The avatar works with the tool as long.
void GatheringSystem::PlayMotion(float duration) const {
    constexpr float Longer = 0.5f;  // seconds, until the next one begins
    const auto& target = InteractionSystem::Instance().LastInteractionTarget;
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    LocalMotionUpdater* motions = PlayerController::MotionUpdater();
    if (!target || !player || !motions)
        return;
    // Dereferenced without a check, so this may be called only while work is under way. PlayTimer
    // makes sure of that.
    const GatheringData& data = *_currentGatheringData;
    const auto* immovable = target->ImmovableTarget();
    const auto* info = immovable ? TerrainDataHelper::GetBiomeSpriteInfo(immovable->EntityType) : nullptr;
    // The motion depends on the tag by which the tool qualifies, the resource and the size last
    // told by the server. A fixed object of the world is described by its sprite info and passes 0
    // as its type; other targets pass their own type.
    const std::string& motion =
        MotionInfo::MotionMap::Instance().GetGatheringMotion(data.CanGateringWithThisTool(data.BestTool.get()), data.Id,
                                                             immovable ? 0 : target->EntityType, info, _lastGatherSize);
    const auto& tool = _currentGatheringTool;
    // The motion outlasts the timer, so the avatar doesn't drop its pose between two units: a
    // timer of 4 seconds plays 4.5.
    motions->Motion(motion, {.Time = duration + Longer,
                             .Equip = tool ? Logic::Item::Util::GetItemModel(*tool, player->IsMale).value_or("") : "",
                             .EquipColor = tool ? tool->Colors : ItemColor()});
}

// 0 for nothing.
void GatheringSystem::PlayTimer(float duration) {
    InteractionMenuList& menu = InteractionSystem::Instance().MenuList();
    if (duration > 0 && _currentGatheringData) {
        menu.SetCollectTimer(Interaction::Collect, _currentGatheringData->Id, duration);
        PlayMotion(duration);
    } else if (menu.CollectType() == Interaction::Collect) {
        menu.SetCollectTimer(Interaction::Invalid, "", 0);
    }
}

void GatheringSystem::OnGatheringFailed() {
    _currentGatheringData = nullptr;  // the end of the timer is no news then
    PlayTimer(0);
    if (LocalMotionUpdater* motions = PlayerController::MotionUpdater())
        motions->RefreshMotion({}, false, true);
    // One failure also drops everything that was waiting, and those who show the queue are told.
    ResetGatheringData();
}

void GatheringSystem::ResetGatheringData() {
    _currentGatheringData = nullptr;
    _gatheringQueue.clear();
    GatheringQueueUpdated();
}

void GatheringSystem::OnCollected(const Messages::Collected& message) {
    // Must come before _currentGatheringData is cleared, since a total failure is shown with the
    // icon of the resource.
    ShowResult(message);
    if (!message.Item.Id.empty())
        ItemCollected(message.Item);
    // Cleared before the next one starts; otherwise Gathering would take the work for still
    // running and put the entry back into the queue.
    _currentGatheringData = nullptr;
    if (message.RanOut)
        _gatheringQueue.clear();
    if (!_gatheringQueue.empty()) {
        // Held by value, because erasing the front destroys the queue's own pointer.
        const GatheringDataPtr next = _gatheringQueue.front();
        _gatheringQueue.erase(_gatheringQueue.begin());
        Gathering(next);
    } else if (LocalMotionUpdater* motions = PlayerController::MotionUpdater();
               motions && message.Result == Result::BigFailure) {
        // The gesture of failure is played only when nothing follows, so it doesn't get in the way
        // of the next unit.
        motions->Motion("Craft_Fail", {.ForceTransition = true});
    }
    GatheringQueueUpdated();
}

void GatheringSystem::ShowResult(const Messages::Collected& message) const {
    if (message.Result == Result::Invalid)
        return;
    const Messages::Item& item = message.Item;
    UI::Alarm::RewardArgs announcement{.Icon = item.Icon, .Colors = ItemColor::Of(item)};
    // After a total failure there is no quality to show; the second line gives the chance of
    // success instead.
    if (message.Result != Result::BigFailure)
        announcement.Sub = Logic::Item::Util::ItemQualityString(item);
    // Stays as it is for Failure and for the default case; the two kinds of success replace it.
    const char* sound = "UI_Gathering_Fail_01";
    switch (message.Result) {
        case Result::Failure:
            announcement.Main = T::_("{1:lv:} <em>{0}</em> 채집 실수", item.Name, item.Level);
            break;
        case Result::Success:
            announcement.Main = T::_("{1:lv:} <em>{0}</em> 채집", item.Name, item.Level);
            sound = "UI_Gathering_Success_01";
            break;
        case Result::GreatSuccess:
            announcement.Main = T::_("{1:lv:} <em>{0}</em> 채집 <em>대성공!</em>", item.Name, item.Level);
            sound = "UI_Gathering_Great_01";
            break;
        default:
            announcement.Main = T::_("채집 실패");
            announcement.Sub = T::_("성공 확률 {0:P0}", message.ActionInfo.SuccessRatio);
            announcement.Icon = _currentGatheringData ? _currentGatheringData->Icon : item.Icon;
            break;
    }
    const bool isLost = message.Result == Result::BigFailure;
    UI::Alarm::Announcer::RewardAlarm(announcement, isLost ? RewardEffectType::CollectFail : RewardEffectType::Collect);
    SoundManager::PlayEvent(sound);
}

void GatheringSystem::OnToolNeeded(const Messages::ToolNeeded& message) {
    // The strictest requirement counts: levels 2 and 3 give 3. The text names the level only above
    // 1, as level 1 asks for no more than having such a tool.
    int level = 0;
    for (const auto& [tag, required] : message.Tags)
        level = std::max(level, required);
    const std::string comment =
        level > 1 ? T::_("다음 중 하나의 도구가 필요합니다.\n{1:lv:}이상 <em>{0}</em>", message.TagNames, level)
                  : T::_("다음 중 하나의 도구가 필요합니다.\n<em>{0}</em>", message.TagNames);
    ShowRequireTagPopup(message.RecipeIds, message.Tags, level, comment);
}

// Builds by hand the message that the server sends for a missing tool, so that this case gets the
// same text and popup as the others.
void GatheringSystem::ShowWaterContainerNeeded() {
    OnToolNeeded(
        {.RecipeIds = {"pot_01"}, .TagNames = {std::string(T::_("<em>용기</em>"))}, .Tags = {{"container", 1}}});
}

void GatheringSystem::ShowRequireTagPopup(const std::vector<std::string>& recipeIds,
                                          const engine::OrderedMap<std::string, int>& requireTags, int level,
                                          const std::string& comment) {
    // Only raises the signal, through the one instance of the system; how the missing tool is
    // shown is up to the listeners.
    Instance().ToolMissing(recipeIds, requireTags, level, comment);
}
