/*
 * Switches between three pages about the factions: the summary, the talks and the support
 * requests. ShowPage keeps just one of them active and records it in _mode, which TryClose reads
 * to step back to the summary before the window closes. The signals of FactionSystem are connected
 * on the first frame; they refresh the pages while the window is open, and the notification
 * whether it is open or not. Rising friendship points also announce new talks, which can open this
 * window at the talks page.
 */
#include "factions/FactionGroup.h"

#include "core/DeveloperMode.h"
#include "core/Enums.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/text/Shorten.h"
#include "factions/Faction.h"
#include "factions/FactionSystem.h"
#include "factions/SummaryPage.h"
#include "factions/SupportRequestPage.h"
#include "factions/TalksPage.h"
#include "hud/TalkWindow.h"
#include "hud/alarms/AlarmGroup.h"
#include "player/PlayerBehavior.h"
#include "progression/rewards/ReceiveRewardsPopup.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"

using engine::Concat;
using L10N::T;

namespace UI::Faction {

REFLECT_COMPONENT(FactionGroup, UIBase, FIELDS(_summaryPage, _factionTalksPage, _supportRequestPage), CALLS())

void FactionGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    _summaryPage->TalksClicked.Add(*this, [this](FactionType type) { ShowHistoryPage(type, nullptr); });
    _summaryPage->SupportRequestClicked.Add(*this, [this](FactionType type) { ShowSupportRequestPage(type); });
    _factionTalksPage->TalksRead.Add(*this, &FactionGroup::UpdateNotificationCount);
    auto& factions = FactionSystem::Instance();
    factions.FactionPointChanged.Add(*this, &FactionGroup::OnChangeFactionPoint);
    factions.FactionsUpdated.Add(*this, &FactionGroup::OnUpdateFactions);
    factions.SupportRequestFinished.Add(*this, &FactionGroup::OnUpdateFactions);
    factions.SupportRewardsAccepted.Add(*this, &FactionGroup::OnSupportRewardsAccepted);
}

void FactionGroup::AddUriMethods(UriMethods& methods) {
    UIBase::AddUriMethods(methods);
    // The base methods are added in any case, but the links to Support and Talks exist only in
    // developer mode.
    if (!DeveloperMode::IsOn)
        return;
    methods.Add("Support", *this, &FactionGroup::OpenSupport);
    methods.Add("Talks", *this, &FactionGroup::OpenTalks);
}

void FactionGroup::OpenSupport(std::string_view faction) {
    OpenSupportRequestPage(Utils::Extensions::ToEnum(faction, FactionType::RescueTf));
}

void FactionGroup::OpenTalks(std::string_view faction) {
    const auto type = Utils::Extensions::ToEnum(faction, FactionType::RescueTf);
    const auto& talks = Logic::Faction::Faction::TalksOf(type);
    // Picks the first talk of the faction; the null pointer for a faction without talks asks for
    // the page without a particular one.
    OpenTalksPage(type, talks.empty() ? nullptr : &talks.front());
}

void FactionGroup::Open() {
    UIBase::Open();
    ShowPage(Mode::Summary);
    Refresh();
}

void FactionGroup::OpenSupportRequestPage(FactionType type) {
    // Open has to come first, because it switches to the summary and would otherwise replace the
    // page asked for. The same holds in OpenTalksPage.
    Open();
    ShowSupportRequestPage(type);
}

void FactionGroup::OpenTalksPage(FactionType type, const Yaml::Talks* talks) {
    Open();
    ShowHistoryPage(type, talks);
}

void FactionGroup::ShowPage(Mode mode) {
    _mode = mode;
    _summaryPage->Object().SetActive(mode == Mode::Summary);
    _factionTalksPage->Object().SetActive(mode == Mode::History);
    _supportRequestPage->Object().SetActive(mode == Mode::SupportRequest);
}

void FactionGroup::ShowMainPage() {
    ShowPage(Mode::Summary);
    _summaryPage->Refresh();
}

void FactionGroup::ShowHistoryPage(FactionType type, const Yaml::Talks* talks) {
    ShowPage(Mode::History);
    if (!_factionTalksPage->Show(type, talks))
        ForceClose();  // the player has not met them
}

void FactionGroup::ShowSupportRequestPage(FactionType type) {
    ShowPage(Mode::SupportRequest);
    _supportRequestPage->Show(type);
}

void FactionGroup::Refresh() {
    _summaryPage->Refresh();
    _factionTalksPage->Refresh();
    _supportRequestPage->Refresh();
}

void FactionGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    if (IsOpened())
        Refresh();
}

// One step back at a time.
bool FactionGroup::TryClose() {
    // Only the summary lets the window close; the other pages return false, which keeps it open. A
    // support request goes straight back to the summary. The talks page is asked through Back, and
    // while that returns false the talks page stays on show.
    if (_mode == Mode::Summary)
        return UIBase::TryClose();
    if (_mode == Mode::SupportRequest || _factionTalksPage->Back())
        ShowMainPage();
    return false;
}

void FactionGroup::OnUpdateFactions() {
    if (IsOpened())
        Refresh();
    // Stands outside the test, since the notification has to be right while the window is closed
    // too.
    UpdateNotificationCount();
}

// Combines all factions into one mark: it is on if any has a support or talk notification. Only an
// important support notification makes it Important; talks alone leave it Normal.
void FactionGroup::UpdateNotificationCount() {
    using Logic::Notification::Type;
    bool isOn = false;
    Type type = Type::Normal;
    for (const auto& faction : FactionSystem::Instance().GetFactions()) {
        const auto support = faction->GetSupportNotification();
        isOn |= support || faction->GetTalkNotification();
        if (support == Type::Important)
            type = Type::Important;
    }
    _notification.BeginSetting();
    _notification.SetType(type);
    _notification.SetOn(isOn);
    _notification.EndSetting();
}

// Talks that came within reach are announced.
void FactionGroup::OnChangeFactionPoint(Logic::Faction::Faction& faction, int diff) {
    constexpr int LongestTitle = 20;
    constexpr float AlarmTime = 5;
    for (const Yaml::Talks& talks : faction.Talks()) {
        // The threshold must lie between the old points and the new: with 120 points after a gain
        // of 30, a talk at 100 is new, as 90 was below it, while one at 80 was open before. A loss
        // has a negative diff, so the old value is the higher one and nothing counts as new.
        const bool isNew = faction.Point - diff < talks.FriendshipPoint && faction.Point >= talks.FriendshipPoint;
        if (talks.List.empty() || !isNew)
            continue;
        // Modal talks go to the TalkWindow and get no alarm, even if that window is not found.
        if (talks.NoticeType == Shared::Faction::TalkType::Modal) {
            if (auto* messenger = UIManager::FindScript<TalkWindow>())
                messenger->AddFactionTalks(talks);
            continue;
        }
        // The callback keeps this and the address of the talks, not a copy, so both must live as
        // long as the alarm can be tapped.
        UI::Alarm::AlarmGroup::ShowAlarm(engine::Shorten(talks.Title, LongestTitle), "alarm_memo", AlarmTime,
                                         [this, type = faction.Type(), &talks] { OpenTalksPage(type, &talks); });
    }
}

void FactionGroup::OnSupportRewardsAccepted(const Messages::AcceptedSupportRewards& message) {
    // Without a popup layer or this popup in it, the message is dropped and nothing is shown.
    if (auto* popup = UIManager::Popup() ? UIManager::Popup()->FindTooltip<ReceiveRewardsPopup>() : nullptr)
        popup->ShowAcceptedSupportRewards(message);
}

std::string FactionGroup::FactionTalksToString(const Yaml::Talk& talk) {
    if (!talk.Target)
        return talk.Message;
    // A talk with a target gets the name in front, as in "<em>@Name</em> Hello"; without one the
    // message is returned unchanged.
    return Concat("<em>@", TalksViewer::NameOf(*talk.Target), "</em> ", talk.Message);
}

engine::SceneObject* FactionGroup::GetSupportAvailableButton() const {
    return _summaryPage->GetSupportAvailableButton();
}

engine::SceneObject* FactionGroup::GetRequestAvailableButton() const {
    return _supportRequestPage->GetRequestAvailableButton();
}
}
