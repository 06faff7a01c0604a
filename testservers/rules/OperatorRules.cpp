/*
 * Gives operators commands to announce something, to change an option while the server runs and to
 * play through a maintenance break. OnCheat picks the command by its first word and the number of
 * words. Changed options are stored in the server's Options and sent to all, and Rest uses the
 * same way to close and reopen the shop.
 */
#include "testservers/rules/OperatorRules.h"

#include <algorithm>
#include <cstdlib>

#include "messages/world/Notice.h"
#include "messages/world/Session.h"
#include "net/ProtocolMessages.h"
#include "testservers/GameServer.h"

namespace TestServers {
namespace {
// Overwrites the option with this key or appends a new one, so a key stays single within its list.
// Returns a copy to send.
template <class Option, class Value>
Option Set(std::vector<Option>& options, const std::string& key, Value value) {
    auto option = std::ranges::find(options, key, &Option::Key);
    if (option == options.end())
        option = options.insert(options.end(), Option{.Key = key});
    option->Value = value;
    return *option;
}
}

OperatorRules::OperatorRules(GameServer& server) : _server(server) {}

Messages::Options OperatorRules::UsualOptions() {
    return {.Bool = {{"market.ui_enabled", true},
                     {"battle.pvp_enabled", true},
                     {"party.ui_enabled", true},
                     {"cashshop.ui_enabled", true},
                     {"cashshop.coin_transfer_enabled", true}},
            .Int = {{"market.search.limit", 20},
                    {"inventory_access_refresh_period", 24},
                    {"ally.suggestion_cooltime", 86'400},
                    {"ally.suggestion_expire_time", 86'400},
                    {"ally.locked_after_break", 259'200},
                    {"clan_battle.repeat_cycle", 4}}};
}

bool OperatorRules::OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) {
    if (words.size() >= 2 && words[0] == "announce") {
        std::string text = words[1];
        // The command arrived split into words, so the text is joined again with single spaces.
        for (std::size_t i = 2; i < words.size(); ++i)
            text += ' ' + words[i];
        _server.SendAll(Messages::Announce{.Text = {text}});
    } else if (words.size() == 3 && words[0] == "option") {
        Change(words[1], words[2]);
    } else if (words.size() == 1 && words[0] == "rest") {
        Rest();
    } else {
        return false;
    }
    session.Send(Messages::Info{.Text = {words[0]}}, request);
    return true;
}

// The spelling of the value picks the list: "true" goes to Bool, "20" to Int and "0.5" to Float. A
// whole number meant as Float needs its point, as in "2.0".
void OperatorRules::Change(const std::string& key, const std::string& value) {
    Messages::Options& options = _server.Options;
    if (value == "true" || value == "false")
        _server.SendAll(Set(options.Bool, key, value == "true"));
    else if (value.find('.') == std::string::npos)
        _server.SendAll(Set(options.Int, key, std::atoll(value.c_str())));
    else
        _server.SendAll(Set(options.Float, key, std::atof(value.c_str())));
}

// Nobody should buy anything now. Whoever comes in meanwhile is told to come back.
void OperatorRules::Rest() {
    constexpr double TimeToFinish = 10, RestsFor = 30;
    Change("cashshop.ui_enabled", "false");
    _server.SendAll(Messages::Announce{.Text = ServerText::MessageId("잠시 뒤 서버 점검을 시작합니다.")});
    // The flag is set before anyone is evicted, so a player who returns at once already finds the
    // server resting.
    _server.InSeconds(TimeToFinish, [this] {
        _server.IsResting = true;
        for (const auto& session : _server.Sessions) {
            session->Send(Messages::Evicted{Shared::System::EvictionReason::Maintenance});
            session->CloseBehind();
        }
    });
    // Both delays count from the command, so the server reopens after 10 + 30 = 40 seconds.
    _server.InSeconds(TimeToFinish + RestsFor, [this] {
        _server.IsResting = false;
        Change("cashshop.ui_enabled", "true");
    });
}
}
