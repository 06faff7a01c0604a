// How the gateway learns of a new character.
#include "prologue/PrologueManager.h"

#include <rapidjson/document.h>

#include "accountkit/ZimAPI.h"
#include "core/AdvertisingKit.h"
#include "core/Enums.h"
#include "core/Http.h"
#include "core/Json.h"
#include "core/Preferences.h"
#include "core/Session.h"
#include "engine/http/HttpRequest.h"
#include "engine/math/Random.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/routines/Routine.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "login/Clusters.h"
#include "login/PlayerSelectionSystem.h"
#include "prologue/CreateCharacterPanel.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/curtains/LoadingCurtainGroup.h"

using engine::Concat;
using L10N::T;
using Utils::Http;

namespace {
// The look as the gateway keeps it.
struct PlayerDisplay {
    std::string Hair;
    std::vector<std::string> BodyColor;
    std::vector<std::string> HeadColor;
    std::string SkinColor;
    std::string HairColor;
    std::string LipColor;
    std::string EyeColor;
    int Portrait = 0;
    int PortraitBg = 0;
    std::string PortraitBgColor;
    std::string Beard;
    int VoiceType = 0;
    float BodySize = 0;
    REFLECTED
};
REFLECT(PlayerDisplay, Hair, BodyColor, HeadColor, SkinColor, HairColor, LipColor, EyeColor, Portrait, PortraitBg,
        PortraitBgColor, Beard, VoiceType, BodySize)

std::string WriteLook(const Messages::PlayerDisplay& costume) {
    const PlayerDisplay look{.Hair = costume.Hair,
                             .BodyColor = costume.BodyColor.value_or(std::vector<std::string>()),
                             .HeadColor = costume.HeadColor.value_or(std::vector<std::string>()),
                             .SkinColor = costume.SkinColor.value_or(""),
                             .HairColor = costume.HairColor.value_or(""),
                             .LipColor = costume.LipColor.value_or(""),
                             .EyeColor = costume.EyeColor.value_or(""),
                             .Portrait = costume.Portrait,
                             .PortraitBg = costume.PortraitBg,
                             .PortraitBgColor = costume.PortraitBgColor.value_or(""),
                             .Beard = costume.Beard.value_or(""),
                             .VoiceType = costume.VoiceType,
                             .BodySize = costume.BodySize};
    return Utils::Json::Write(look);
}

std::string TextOf(const engine::HttpRequest& request, std::string_view key) {
    bool isCached;
    const std::string* body = Http::ProcessResult(request, isCached);
    try {
        return body ? Utils::JsonTreeExtensions::Get<std::string>(engine::JsonDocument(*body).Root(), key)
                    : std::string();
    } catch (const engine::JsonError&) {
        return {};
    }
}
}

void PrologueManager::FinishCreateCharacter(std::function<void(const std::string&)> failed) {
    AdvertisingKit::TrackingEvent("02. Character Naming");
    AdvertisingKit::SetUserCohortVariable(AdvertisingKit::CohortType::CharacterJob,
                                          Utils::Enums<Shared::Player::Job>::NameOf(LastCostumeInfo.Job));
    SetNextState(State::RefreshSessionToken);
    StartRoutine(Register([this, failed = std::move(failed)](const std::string& reason) {
        SetNextState(State::CreatePlayer);
        failed(reason);
    }));
}

// The gateway's own words if it has any, else what went wrong. `missing` says so for an answer without what was asked.
std::string PrologueManager::ReasonOf(const engine::HttpRequest& request, std::string_view missing) {
    std::string reason;
    bool isObject = false;
    if (request.Response()) {
        try {
            const engine::JsonDocument reply(request.Response()->Body);
            isObject = reply.Root().IsObject();
            if (isObject && reply.Root().HasMember("error"))
                reason = Utils::JsonTreeExtensions::Get<std::string>(reply.Root()["error"], "message");
        } catch (const engine::JsonError&) {  // some other server has answered
        }
    }
    bool isCached;
    const std::string_view cause = !Http::ProcessResult(request, isCached) ? "Request Failed"
                                   : isObject                              ? missing
                                                                           : "Unknown";
    return reason.empty() ? Concat(T::_("캐릭터를 생성하지 못 했습니다. 잠시 후 다시 시도해주세요."), "\n(", cause, ')')
                          : reason;
}

engine::Routine PrologueManager::Register(std::function<void(const std::string&)> failed) {
    const auto session = ZimAPI::BuildSessionForm();
    const auto opened = Http::Request(Concat(Session::GatewayUrl, "/sessions"), {},
                                      {.DisableCache = true, .Fields = &session, .Method = engine::HttpMethod::Post});
    co_await opened->Ended();
    const std::string token = TextOf(*opened, "session_token");
    if (token.empty()) {
        failed(ReasonOf(*opened, "Session Failed"));
        co_return;
    }
    Session::SessionToken = token;
    SetNextState(State::RequestCreatePlayer);

    std::string playerId, reason;
    if (!_unheardName.empty())
        co_await FindUnheard(playerId);
    if (playerId.empty())
        co_await Create(playerId, reason);
    if (playerId.empty()) {
        failed(reason);
        co_return;
    }
    Session::PlayerId = playerId;
    Preferences::SetString("play_guide_progress", {});
    Preferences::SetString("new_object", {});
    LoadingCurtainGroup::IsFirstPlayAfterCreatePlayer = true;
    SoundManager::StopEvent(std::exchange(_createCharBgmId, 0), _createCharBgmFadeOutDuration);
    SetNextState(State::PrerequsiteLoading);
}

// `reason` says why there is none.
engine::Routine PrologueManager::Create(std::string& playerId, std::string& reason) {
    const CreateCharacterData& data = LastCostumeInfo;
    const Http::Pairs headers{{"Authorization", Session::SessionToken}};
    const Http::Pairs form{{"region_id", "0"},
                           {"gender", data.IsMale() ? "male" : "female"},
                           {"name", data.UserName},
                           {"job", Concat(static_cast<int>(data.Job))},
                           {"slot", Concat(PlayerSelectionSystem::PlayerSlotIndex)},
                           {"model_info", WriteLook(data.Costume())}};
    const auto created =
        Http::Request(Concat(Session::GatewayUrl, "/players"), {},
                      {.DisableCache = true, .Headers = &headers, .Fields = &form, .Method = engine::HttpMethod::Post});
    co_await created->Ended();
    playerId = TextOf(*created, "entity_id");
    if (!playerId.empty())
        co_return;
    reason = ReasonOf(*created, "Empty entity_id");
    const engine::HttpResponse* answer = created->Response();
    const bool isRefused = answer && answer->Status >= 400 && answer->Status < 500;
    if (!isRefused) {
        _unheardName = data.UserName;
        co_await FindUnheard(playerId);
    }
}

// The gateway may have made the character although its answer never came. Then it is in the list of the account,
// behind those that were there before.
engine::Routine PrologueManager::FindUnheard(std::string& playerId) {
    const auto answer = std::make_shared<std::optional<std::vector<Clusters::PlayerInfo>>>();
    Clusters::RequestAccounts(Session::GatewayUrl, *this, [answer](const std::optional<Clusters::Account>& account) {
        answer->emplace(account ? account->Players : std::vector<Clusters::PlayerInfo>());
    });
    // A plain reference: GCC 12 destroys twice what a lambda keeps while it is awaited.
    co_await engine::Until([&answered = *answer] { return answered.has_value(); });
    for (std::size_t i = 0; i < (*answer)->size(); ++i)
        if (static_cast<int>(i) >= PlayerSelectionSystem::PlayerSlotIndex && (**answer)[i].PlayerName == _unheardName)
            playerId = (**answer)[i].PlayerEntityId;
}
