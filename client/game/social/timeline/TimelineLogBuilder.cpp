/*
 * Turns a timeline entry into a readable sentence. Build collects callbacks and asks for the
 * agent's and the target's player info; when both requests are settled, BuildText gathers the
 * arguments, ChooseText picks the template and the callbacks run. The finished text is kept, so a
 * later Build answers at once. A builder must be owned by a shared_ptr, since the pending requests
 * hold on to it.
 */
#include "social/timeline/TimelineLogBuilder.h"

#include <array>
#include <charconv>
#include <cstdint>

#include "core/GettextType.h"
#include "engine/types/Reflect.h"
#include "gamedata/Blueprints.h"
#include "gamedata/Social.h"
#include "social/PlayerInfoManager.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/PlayerText.h"

using L10N::T;
using Shared::System::TimelineEvent;

REFLECT(ArtifactDigestJson, PrototypeId, EntityId, RegionId, Tile)
REFLECT(TimelineLogJson, Type, At, TargetArtifact, TargetEntityId, AgentEntityId, Params)

namespace {

Messages::TimelineLog ToMessage(const TimelineLogJson& json) {
    Messages::TimelineLog log{.Type = json.Type, .At = json.At};
    // The digest's Tile is not carried over; the fourth member keeps its default.
    if (const auto& digest = json.TargetArtifact)
        log.TargetArtifact = {digest->PrototypeId, digest->EntityId, digest->RegionId, {}};
    log.TargetEntityId = json.TargetEntityId;
    log.AgentEntityId = json.AgentEntityId;
    for (const Gettext& param : json.Params)
        log.Params.emplace_back(std::string(param));
    return log;
}

// False for a text that is no number.
template <class Number>
bool Read(const std::string& text, Number& number) {
    // The whole text has to be used up: "120" passes, while "120a" stops at the letter and fails.
    // Empty text and numbers too large for the type fail as well.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size();
}
}

TimelineLogBuilder::TimelineLogBuilder(const TimelineLogJson& log) : _log(ToMessage(log)) {}

void TimelineLogBuilder::Build(OnCompleted completed) {
    if (_isCompleted)
        return completed(*this);
    _completed.push_back(std::move(completed));
    // Only the first caller sends the requests; the others just wait in the list.
    if (_completed.size() > 1)
        return;  // the names are on their way
    // Set to the full count before either request, because an empty id counts down immediately.
    // With no agent and no target it goes 2, 1, 0 and BuildText runs inside Build; counting up per
    // request would reach zero after the first.
    _missingPlayers = 2;
    RequestPlayer(_log.AgentEntityId.value_or(""), &TimelineLogBuilder::AgentPlayer);
    RequestPlayer(_log.TargetEntityId.value_or(""), &TimelineLogBuilder::TargetPlayer);
}

// The member pointer says which of the two fields the answer fills; with an empty id that field
// stays unset.
void TimelineLogBuilder::RequestPlayer(const std::string& entityId,
                                       std::optional<Player::PlayerInfo> TimelineLogBuilder::*player) {
    const auto arrived = [self = shared_from_this()] {
        if (--self->_missingPlayers == 0)
            self->BuildText();
    };
    if (entityId.empty())
        return arrived();
    PlayerInfoManager::AwaitPlayerInfo(entityId,
                                       [self = shared_from_this(), player, arrived](const Player::PlayerInfo& info) {
                                           (*self).*player = info;
                                           // Counting down comes after the info is stored, since
                                           // the last arrival runs BuildText, which reads it.
                                           arrived();
                                       });
}

void TimelineLogBuilder::BuildText() {
    // Arguments are packed without gaps: agent A, target B and parameter 50 take places 0, 1 and
    // 2, but without an agent B takes 0 and 50 takes 1. Unused places stay empty and a ninth
    // argument is dropped.
    std::array<std::string, 8> arguments;
    std::size_t count = 0;
    const auto add = [&](std::string argument) {
        if (count < arguments.size())
            arguments[count++] = std::move(argument);
    };
    if (AgentPlayer && AgentPlayer->Valid)
        add(AgentPlayer->Name);
    if (TargetPlayer && TargetPlayer->Valid) {
        add(TargetPlayer->Name);
    } else if (_log.TargetArtifact) {
        // The artifact gives its name only when there is no valid target player.
        Blueprint = Yaml::BlueprintDict::Get(_log.TargetArtifact->PrototypeId);
        if (Blueprint)
            add(Blueprint->name);
    }
    for (std::size_t i = 0; i < _log.Params.size(); ++i)
        add(GetParam(i));
    if (const std::string text = ChooseText(); !text.empty())
        Text = T::Format(text, arguments[0], arguments[1], arguments[2], arguments[3], arguments[4], arguments[5],
                         arguments[6], arguments[7]);
    // Marked complete before the callbacks, so one that calls Build again is answered directly.
    // The list is emptied first, too, so the loop walks a copy that nobody else can change.
    _isCompleted = true;
    for (const OnCompleted& completed : std::exchange(_completed, {}))
        completed(*this);
}

std::string TimelineLogBuilder::ChooseText() const {
    const auto& document = Yaml::TimelineMessagesYaml::Instance();
    const Yaml::TimelineMessage* message = document ? document->messages.Find(static_cast<int>(_log.Type)) : nullptr;
    if (!message)
        return {};
    // Goes by the ids in the log, not by whether the player info turned out valid.
    const bool hasAgent = !_log.AgentEntityId.value_or("").empty();
    const bool hasTarget = !_log.TargetEntityId.value_or("").empty() || _log.TargetArtifact;
    std::string text;
    if (hasAgent && hasTarget)
        text = message->third_person_side;
    else if (hasTarget)
        text = message->agent_side;
    else if (hasAgent)
        text = message->target_side;
    // Covers an entry with neither side as well as a chosen side that has no text.
    return text.empty() ? std::string(message->simple_state) : text;
}

// What a parameter means depends on the event type and its position. One that does not parse as
// expected falls through to PlayerText.
std::string TimelineLogBuilder::GetParam(std::size_t index) const {
    static constexpr std::string_view Purposes[] = {T::N_("연구비"), T::N_("영토 유지비 적립"), T::N_("선전포고"),
                                                    T::N_("영토 확장"), T::N_("영토 선언")};
    const std::string& param = _log.Params[index];
    // The parameter is an index into Purposes, so the order there must not change: "2" gives the
    // third entry, while "5" is out of range and "-1" does not read as unsigned.
    if (std::size_t purpose = 0;
        _log.Type == TimelineEvent::ClanFundUsed && index == 1 && Read(param, purpose) && purpose < std::size(Purposes))
        return std::string(T::_(Purposes[purpose]));
    const bool hasAmount = _log.Type == TimelineEvent::ClanFunded || _log.Type == TimelineEvent::ClanFundUsed;
    if (std::int64_t amount = 0; hasAmount && index == 0 && Read(param, amount))
        return T::Format("{0:N0}", amount);
    if (double seconds = 0; _log.Type == TimelineEvent::HelpPostprocess && index == 0 && Read(param, seconds))
        return L10N::TimedeltaFormatter::FormatTimedelta(seconds, 2, "sec");
    return PlayerText(param);
}
