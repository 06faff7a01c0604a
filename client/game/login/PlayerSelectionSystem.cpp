#include "login/PlayerSelectionSystem.h"

#include <algorithm>

#include "accountkit/ZimAPI.h"
#include "core/Http.h"
#include "core/Json.h"
#include "core/Session.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/text/UrlPart.h"

using engine::Concat;
using Utils::Http;

namespace {
struct DeletePlayer {
    std::optional<double> DeletesAt;
    REFLECTED
};
REFLECT(DeletePlayer, DeletesAt)

std::string AddressOf(std::string_view entityId) {
    return Concat(Session::GatewayUrl, "/players/", engine::EscapeUrlPart(entityId));
}
}

void PlayerSelectionSystem::UpdateAccounts(std::function<void(bool)> ended) {
    const auto take = [this, ended = std::move(ended)](std::optional<Clusters::Account> account) {
        if (account) {
            _players = std::move(account->Players);
            const int count = PlayersCount();
            PlayerSlotExceeded = account->PlayerSlotCount < count;
            PlayerSlotCount = account->PlayerSlotCount;
            EmptySlotCount = std::max(PlayerSlotCount - count, 0);
            LockedSlotCount = std::max(account->MaxPlayerSlotCount - std::max(PlayerSlotCount, count), 0);
            AccountsUpdated(_players);
        }
        if (ended)
            ended(account.has_value());
    };
    Clusters::RequestAccounts(Session::GatewayUrl, *this, take);
}

const Clusters::PlayerInfo* PlayerSelectionSystem::FindPlayerInfo(std::string_view entityId) const {
    const int index = IndexOf(entityId);
    return index < 0 ? nullptr : &_players[static_cast<std::size_t>(index)];
}

int PlayerSelectionSystem::IndexOf(std::string_view entityId) const {
    const auto found = std::ranges::find(_players, entityId, &PlayerInfo::PlayerEntityId);
    return found == _players.end() ? -1 : static_cast<int>(found - _players.begin());
}

void PlayerSelectionSystem::ChangePlayer(const std::string& playerEntityId) {
    Session::IsPlayerIdSelected = true;
    PlayerSlotIndex = IndexOf(playerEntityId);
    Session::PlayerId = playerEntityId;
    Session::MoveToTitle();
}

void PlayerSelectionSystem::CreateNewPlayer(bool skipPrologue) {
    Session::IsPlayerIdSelected = true;
    PlayerSlotIndex = PlayersCount();  // behind those that he has
    Session::PlayerId.clear();
    Session::PrologueToBeSkipped = skipPrologue;
    Session::MoveToTitle();
}

std::vector<std::pair<std::string, std::string>> PlayerSelectionSystem::BuildSessionHeader(
    const std::string& sessionToken) {
    if (sessionToken.empty())
        engine::Log::Error("Invalid SessionToken");
    return {{"Authorization", Session::SessionToken}};
}

void PlayerSelectionSystem::RequestDeletePlayer(const PlayerInfo& player, OnAnswer answer) {
    Ask(player.PlayerEntityId, true, std::move(answer));
}

void PlayerSelectionSystem::RequestCancelDeletion(const PlayerInfo& player, OnAnswer answer) {
    Ask(player.PlayerEntityId, false, std::move(answer));
}

// Whatever the answer is, the list may have changed. Where the answer doesn't say that it is done, the list knows: it
// may have been broken on its way.
void PlayerSelectionSystem::Ask(const std::string& entityId, bool isDeletion, OnAnswer answer) {
    const auto headers = BuildSessionHeader(Session::SessionToken);
    const auto take = [this, entityId, isDeletion, answer = std::move(answer), account = ZimAPI::Login().QPSN](
                          const std::string* body, const engine::HttpResponse*) {
        const bool isSame = account == ZimAPI::Login().QPSN;  // else another player has signed in meanwhile
        const bool isAccepted =
            isSame && body && (!isDeletion || Utils::Json::Read<DeletePlayer>(*body, true).DeletesAt);
        const auto tell = [answer](bool isDone) {
            if (answer)
                answer(isDone);
        };
        if (isAccepted || !isSame) {
            UpdateAccounts();
            return tell(isAccepted);
        }
        UpdateAccounts([this, entityId, isDeletion, tell](bool isRead) {
            const PlayerInfo* player = isRead ? FindPlayerInfo(entityId) : nullptr;
            tell(player && player->IsSoftDeleted() == isDeletion);
        });
    };
    Http::Request(Concat(AddressOf(entityId), isDeletion ? "" : "/cancel_player_deletion"), take,
                  {.DisableCache = true,
                   .Headers = &headers,
                   .Method = isDeletion ? engine::HttpMethod::Delete : engine::HttpMethod::Post,
                   .Owner = this});
}
