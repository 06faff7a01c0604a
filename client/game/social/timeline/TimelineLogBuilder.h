#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/Gettext.h"
#include "messages/social/Timeline.h"
#include "player/PlayerInfo.h"

namespace Yaml {
struct Blueprint;
}

// An entry of a timeline as the gateway tells it.
struct ArtifactDigestJson {
    std::string PrototypeId;
    std::string EntityId;
    std::string RegionId;
    std::vector<int> Tile;
    REFLECTED
};
struct TimelineLogJson {
    Shared::System::TimelineEvent Type = Shared::System::TimelineEvent::Invalid;
    double At = 0;
    std::optional<ArtifactDigestJson> TargetArtifact;
    std::string TargetEntityId;
    std::string AgentEntityId;
    std::vector<Gettext> Params;
    REFLECTED
};

// Tells one thing that happened in a sentence, once it knows the names of those who took part. Sentences are design
// data: who reads of his own deeds gets another one than who looks on.
class TimelineLogBuilder : public std::enable_shared_from_this<TimelineLogBuilder> {
public:
    using OnCompleted = std::function<void(const TimelineLogBuilder&)>;

    explicit TimelineLogBuilder(Messages::TimelineLog log) : _log(std::move(log)) {}
    explicit TimelineLogBuilder(const TimelineLogJson& log);

    std::optional<std::string> Text;                   // none until it is built, and for what has no sentence
    std::optional<Player::PlayerInfo> AgentPlayer;     // who did it
    std::optional<Player::PlayerInfo> TargetPlayer;    // to whom
    std::shared_ptr<const Yaml::Blueprint> Blueprint;  // of the building to which it happened

    double At() const { return _log.At; }  // server time
    bool IsNegative() const { return _log.Type == Shared::System::TimelineEvent::Destroy; }
    void Build(OnCompleted completed);  // at once when it has been built

private:
    void RequestPlayer(const std::string& entityId, std::optional<Player::PlayerInfo> TimelineLogBuilder::*player);
    void BuildText();
    std::string ChooseText() const;
    std::string GetParam(std::size_t index) const;

    const Messages::TimelineLog _log;
    int _missingPlayers = 0;
    std::vector<OnCompleted> _completed;
    bool _isCompleted = false;
};
