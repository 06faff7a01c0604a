#pragma once

#include <string>
#include <string_view>

#include "shared/Faction.h"
#include "ui/UIBase.h"
#include "uikit/Notification.h"

namespace Logic::Faction {
class Faction;
}
namespace Messages {
struct AcceptedSupportRewards;
}
namespace Yaml {
struct Talk;
struct Talks;
}

namespace UI::Faction {

class SummaryPage;
class SupportRequestPage;
class TalksPage;

// How the player stands with the factions: a card for each, what they have said to him, and what they can do for him.
class FactionGroup : public UIBase, public Logic::Notification::INotificationable {
public:
    using FactionType = Shared::Faction::FactionType;

    enum class Mode { Summary, History, SupportRequest };

    static constexpr FactionType FactionOrder[] = {FactionType::RescueTf,        FactionType::TheFirm,
                                                   FactionType::ChlorophylForum, FactionType::ChamberOfPioneer,
                                                   FactionType::TheCommittee,    FactionType::Lama};

    Mode CurrentMode() const { return _mode; }
    void Open() override;
    void OpenSupportRequestPage(FactionType type);
    void OpenTalksPage(FactionType type, const Yaml::Talks* talks);
    void ShowMainPage();
    void ShowHistoryPage(FactionType type, const Yaml::Talks* talks);  // all of them without one
    void ShowSupportRequestPage(FactionType type);
    void Refresh();

    // Where the play guide points.
    engine::SceneObject* GetSupportAvailableButton() const;
    engine::SceneObject* GetRequestAvailableButton() const;

    // A line of a talk, with the name of the one that it is meant for.
    static std::string FactionTalksToString(const Yaml::Talk& talk);

    Logic::Notification::Notification& GetNotification() override { return _notification; }
    std::string_view UriAttribute() const override { return "Faction"; }
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(FactionGroup)

protected:
    bool TryClose() override;
    void OnScreenResized() override;
    void AddUriMethods(UriMethods& methods) override;

private:
    void OpenSupport(std::string_view faction);  // links for developers
    void OpenTalks(std::string_view faction);
    void ShowPage(Mode mode);
    void OnUpdateFactions();
    void UpdateNotificationCount();
    void OnChangeFactionPoint(Logic::Faction::Faction& faction, int diff);
    static void OnSupportRewardsAccepted(const Messages::AcceptedSupportRewards& message);

    engine::Ref<SummaryPage> _summaryPage;
    engine::Ref<TalksPage> _factionTalksPage;
    engine::Ref<SupportRequestPage> _supportRequestPage;
    Logic::Notification::Toggle _notification{Logic::Notification::Type::Important};
    Mode _mode = Mode::Summary;
};
}
