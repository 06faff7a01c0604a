/*
 * Keeps one Faction for each valid type and feeds them from the server. OnReady clears them and
 * asks for missions, factions and support requests; the replies may come in either order, so the
 * mission state is announced only when both factions and missions are known. FactionsUpdated then
 * tells listeners to read again. OnFrame watches for the end of a support request, and the shuffle
 * count is worked out from the clock whenever it is asked for.
 */
#include "factions/FactionSystem.h"

#include <algorithm>
#include <cmath>

#include "core/Enums.h"
#include "core/Session.h"
#include "core/Times.h"
#include "engine/app/Time.h"
#include "factions/Faction.h"
#include "factions/MissionToDo.h"
#include "gamedata/Constants.h"
#include "messages/progression/Rewarded.h"
#include "net/Connections.h"
#include "net/Packet.h"
#include "progression/LearningGuideSystem.h"
#include "progression/StatisticsSystem.h"

FactionSystem::FactionSystem() : _missionToDoUpdater(std::make_unique<Logic::Faction::MissionToDoUpdater>()) {
    for (const FactionType type : Utils::Enums<FactionType>::All())
        if (type != FactionType::Invalid)
            _factions.push_back(std::make_unique<Faction>(type));
}

// Defined here because a unique_ptr can only destroy a type that is complete, and MissionToDo.h is
// included in this file.
FactionSystem::~FactionSystem() = default;

void FactionSystem::OnCreate() {
    // Runs on both events, since the scene and the faction levels can arrive in either order.
    const auto checkGuide = [this] {
        Logic::LearningGuideSystem::CheckAvailable(IsFactionEnabled(Shared::Faction::FactionType::Lama));
    };
    Session::MainSceneLoaded.Add(*this, checkGuide);
    FactionsUpdated.Add(*this, checkGuide);
    auto& frontend = Connections::Frontend();
    frontend.On<Messages::MissionInfos>(*this, &FactionSystem::OnMissionInfos);
    frontend.On<Messages::Factions>(*this, &FactionSystem::OnFactions);
    frontend.On<Messages::SupportRequestUpdated>(*this, [this](const Messages::SupportRequestUpdated& message) {
        SetSupportRequestUntil(message.RequestId, message.Until);
    });
    frontend.On<Messages::AcceptedSupportRewards>(
        *this, [this](const Messages::AcceptedSupportRewards& message) { SupportRewardsAccepted(message); });
    Session::PreReconnect.Add(*this, [this] { _missionToDoUpdater->Clear(); });
    Session::AddOnReady(*this, &FactionSystem::OnReady);
    StatisticsSystem::Instance().Rewarded.Add(*this, &FactionSystem::OnRewarded);
}

void FactionSystem::OnReady() {
    for (const auto& faction : _factions)
        faction->Reset();
    auto& frontend = Connections::Frontend();
    frontend.Send(Messages::GetMissions{});
    frontend.Send(Messages::GetFactions{});
    frontend.Ask(Messages::GetSupportRequests{})
        .On<Messages::SupportRequests>(*this, &FactionSystem::OnSupportRequests);
}

FactionSystem::Faction* FactionSystem::GetFaction(FactionType type) const {
    const auto found = std::ranges::find(_factions, type, [](const auto& faction) { return faction->Type(); });
    return found == _factions.end() ? nullptr : found->get();
}

bool FactionSystem::IsFactionEnabled(FactionType type) const {
    const Faction* faction = GetFaction(type);
    return faction && faction->Level > 0;
}

void FactionSystem::CheckSequenceMissionCleared(const std::string& missionId, std::function<void(bool)> onResult) {
    // Gives the handlers something to call, so neither has to test for an empty function. A reply
    // of any other type reports false.
    if (!onResult)
        onResult = [](bool) {};
    Connections::Frontend()
        .Ask(Messages::CheckSequenceMissionCleared{missionId})
        .On<Messages::SequenceMissionCleared>(
            *this, [onResult](const Messages::SequenceMissionCleared& reply) { onResult(reply.Cleared); })
        .Rest(*this, [onResult](const R7Network::Packet&) { onResult(false); });
}

void FactionSystem::OnFactions(const Messages::Factions& message) {
    DailyMissionAvailableAt = message.DailyMissionAvailableAt;
    // All factions are written before the second loop sends signals, so a listener never sees some
    // of them new and others old.
    for (const Messages::Faction& data : message._Factions)
        if (Faction* faction = GetFaction(data.Type))
            faction->SetFactionData(data);
    // True only for the first list of a player; a reconnect of the same one keeps the read marks.
    // With 120 points, talks at 50 and 100 are marked as read and one at 200 as unread, so
    // GetTalkNotification reports it once 200 is reached.
    const bool isFirst = std::exchange(_talksOf, Session::PlayerId) != Session::PlayerId;
    for (const Messages::Faction& data : message._Factions) {
        Faction* faction = GetFaction(data.Type);
        if (!faction)
            continue;
        if (data.PointBefore && *data.PointBefore < data.Point)
            FactionPointChanged(*faction, data.Point - *data.PointBefore);
        // Only talks that are reached while the game runs are news.
        if (isFirst)
            for (const Yaml::Talks& talks : faction->Talks())
                talks.IsRead = talks.FriendshipPoint <= data.Point;
    }
    _isFactionInitialized = true;
    UpdateMissionAvailable();
    FactionsUpdated();
}

void FactionSystem::OnMissionInfos(const Messages::MissionInfos& infos) {
    ShuffleCount = {infos.ShuffleCount, infos.ShuffleAt.value_or(0)};
    _isMissionInitialized = true;
    for (const auto& faction : _factions) {
        // A faction that the message doesn't list has no mission any more. AvailableAt and the
        // fail reason, in contrast, change only when the message has an entry for the type.
        faction->Mission.reset();
        if (const double* at = infos.MissionActivatesAt.Find(faction->Type()))
            faction->AvailableAt = *at;
        if (const auto* reason =
                infos.RecommendFailReasons ? infos.RecommendFailReasons->Find(faction->Type()) : nullptr)
            faction->RecommendFailReason = *reason;
    }
    for (const Messages::Mission& mission : infos.Missions)
        if (Faction* faction = GetFaction(mission.Faction))
            faction->Mission = mission;
    _missionToDoUpdater->Update(infos.Missions);
    UpdateMissionAvailable();
    FactionsUpdated();
}

void FactionSystem::UpdateMissionAvailable() {
    // With only one of the two replies the state could be announced as Idle too early.
    if (!_isFactionInitialized || !_isMissionInitialized)
        return;
    const double now = Times::ServerTime();
    const bool isReady = std::ranges::any_of(_factions, [now](const auto& faction) {
        // A mission counts as long as it is offered but not begun; one that runs hides
        // AvailableAt. Without a mission the time must be set and past, as 0 means never.
        return faction->Mission ? !faction->Mission->StartedAt : faction->AvailableAt > 0 && faction->AvailableAt < now;
    });
    MissionStateUpdated(isReady ? MissionState::Ready : MissionState::Idle);
}

void FactionSystem::OnRewarded(const Messages::Rewarded& rewarded) {
    if (std::holds_alternative<Messages::MissionCompletedEffect>(rewarded.Effect))
        MissionCompleted();
}

void FactionSystem::OnFrame() {
    // The time is compared with the engine's clock, not with ServerTime, so it has to be stored in
    // that measure. 0 or less turns the check off.
    if (_supportRequestNextUntil <= 0 || engine::Time::Now <= _supportRequestNextUntil)
        return;
    // Runs before the signal, so that listeners meet the renewed time.
    UpdateSupportRequestNextUntil();
    SupportRequestFinished();
}

namespace {
Yaml::FactionInfo::MissionData::ShuffleData Shuffle() {
    const auto& constants = Yaml::Constants::Instance();
    // Until the constants are loaded the defaults of ShuffleData apply.
    return constants ? constants->Faction.Mission.Shuffle : Yaml::FactionInfo::MissionData::ShuffleData();
}
}

int FactionSystem::MissionShuffleCount::Max() {
    return Shuffle().MaxCount;
}

double FactionSystem::MissionShuffleCount::UntilAll() const {
    if (ShuffleAt <= 0)
        return 0;
    const double elapsed = std::max(0.0, Times::ServerTime() - ShuffleAt);
    // The time for all missing shuffles less what has passed. With a cooltime of 600, a maximum of
    // 3, a count of 1 and 300 seconds gone, 600 * 2 - 300 leaves 900.
    return std::max(0.0, Shuffle().RechargeCooltime * (Max() - Count) - elapsed);
}

int FactionSystem::MissionShuffleCount::Now() const {
    const double each = Shuffle().RechargeCooltime;
    // Without a start time nothing recharges, and a cooltime of 0 would divide by zero below.
    if (ShuffleAt <= 0 || each <= 0)
        return Count;
    const double elapsed = std::max(0.0, Times::ServerTime() - ShuffleAt);
    // Count stays as the server sent it; only whole cooltimes since ShuffleAt are added, up to the
    // maximum. With a count of 1, a cooltime of 600 and 700 seconds gone, the result is 2.
    return static_cast<int>(std::min<double>(Max(), Count + std::floor(elapsed / each)));
}
