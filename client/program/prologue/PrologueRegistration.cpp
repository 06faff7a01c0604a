// How the gateway learns of a new character.
#include "prologue/PrologueManager.h"

#include <rapidjson/document.h>

#include "accountkit/ZimAPI.h"
#include "core/AdvertisingKit.h"
#include "core/Enums.h"
#include "core/Http.h"
#include "core/Json.h"
#include "core/Preferences.h"
#include "core/Question.h"
#include "core/Session.h"
#include "engine/http/HttpRequest.h"
#include "engine/math/Random.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/routines/Routine.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "engine/types/Reflect.h"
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
using Utils::Question;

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
    // What the costume leaves unset goes as an empty string or list. The initializers have to stay
    // in the order of the fields above, as C++ demands.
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

// What the gateway calls the new session, and the new character.
struct Opened {
    std::string SessionToken;
    REFLECTED
};
struct Created {
    std::string EntityId;
    REFLECTED
};
REFLECT(Opened, (SessionToken, Required))
REFLECT(Created, (EntityId, Required))

bool IsObject(std::string_view text) {
    // Text that doesn't parse is no object either, so ReasonOf can ask this of any body, an HTML
    // page included.
    try {
        return engine::JsonDocument(text).Root().IsObject();
    } catch (const engine::JsonError&) {
        return false;
    }
}
}

// Starts the registration without waiting for its outcome, which comes later, through `failed` or
// through the state PrerequsiteLoading. On failure the return to CreatePlayer is requested before
// `failed` is called, and LastCostumeInfo is still filled for another try.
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
std::string PrologueManager::ReasonOf(const engine::HttpResponse* response, std::string_view missing) {
    const std::string refusal = response ? Http::RefusalIn(*response) : std::string();
    if (!refusal.empty())
        return refusal;
    // A missing or unsuccessful response never gets as far as IsObject. A successful `{}` gives
    // `missing`, such as "Empty entity_id", and a successful page of HTML gives "Unknown".
    const std::string_view cause = !response || !response->IsSuccess() ? "Request Failed"
                                   : IsObject(response->Body)          ? missing
                                                                       : "Unknown";
    return Concat(T::_("캐릭터를 생성하지 못 했습니다. 잠시 후 다시 시도해주세요."), "\n(", cause, ')');
}

engine::Routine PrologueManager::Register(std::function<void(const std::string&)> failed) {
    const auto session = ZimAPI::BuildSessionForm();
    // Shared with the callback, which may outlive this routine. It stays empty unless a session
    // was opened, and the test below rests on that.
    const auto token = std::make_shared<std::string>();
    const auto take = [token](const Question&, Opened& session) { *token = std::move(session.SessionToken); };
    const auto opened = Question::Ask<Opened>(
        Concat(Session::GatewayUrl, "/sessions"), take,
        {.Request = {.DisableCache = true, .Fields = &session, .Method = engine::HttpMethod::Post}, .MustExist = true});
    co_await opened->Ended();
    if (token->empty()) {
        failed(ReasonOf(opened->Response(), "Session Failed"));
        co_return;
    }
    // Create sends this as its Authorization header, so it has to be set first.
    Session::SessionToken = *token;
    SetNextState(State::RequestCreatePlayer);

    // The routines awaited below fill both by reference. After FindUnheard, an id means that the
    // character is there, a reason without an id that none may be created now, and both empty that
    // the way is free.
    std::string playerId, reason;
    // An earlier try may have made the character. It is sought under the name sent then, which he
    // may have changed since.
    if (!_unheardName.empty())
        co_await FindUnheard(playerId, reason);
    if (playerId.empty() && reason.empty())
        co_await Create(playerId, reason);
    // Only the id decides: Create leaves its reason standing when FindUnheard finds the character
    // after all.
    if (playerId.empty()) {
        failed(reason);
        co_return;
    }
    Session::PlayerId = playerId;
    // From here on the character exists. A failed try never gets this far and so leaves these
    // entries and the music as they were.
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
    // The request takes pointers to the headers and to this form, so both have to live until it
    // has ended. The job goes as its number and the look as JSON text within one field.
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
    const engine::HttpResponse* answer = created->Response();
    if (answer && answer->IsSuccess())
        playerId = Utils::Json::Read<Created>(answer->Body, true).EntityId;
    if (!playerId.empty())
        co_return;
    // Set before the search below, which replaces it only when the list can't be had. If the list
    // comes without the character, this first cause is what he hears.
    reason = ReasonOf(answer, "Empty entity_id");
    // A status from 400 to 499 is a clear no. Anything else leaves it open whether the character
    // was made: with 409 the search is skipped, with 503, no response or a success without an id
    // it is done.
    const bool isRefused = answer && answer->Status >= 400 && answer->Status < 500;
    if (!isRefused) {
        // Kept for the next Register too, which then looks before it creates.
        _unheardName = data.UserName;
        co_await FindUnheard(playerId, reason);
    }
}

// The gateway may have made the character although its answer never came. Then it is in the list of the account,
// behind those that were there before. `reason` says when that list can't be had: then nobody knows, and no second one
// may be made.
engine::Routine PrologueManager::FindUnheard(std::string& playerId, std::string& reason) {
    struct Answer {
        bool IsThere = false;
        std::optional<Clusters::Account> Account;
    };
    const auto answer = std::make_shared<Answer>();
    Clusters::RequestAccounts(Session::GatewayUrl, *this, [answer](std::optional<Clusters::Account> account) {
        *answer = {true, std::move(account)};
    });
    // A plain reference: GCC 12 destroys twice what a lambda keeps while it is awaited.
    co_await engine::Until([&heard = *answer] { return heard.IsThere; });
    if (!answer->Account) {
        reason = ReasonOf(nullptr, {});
        co_return;
    }
    const std::vector<Clusters::PlayerInfo>& players = answer->Account->Players;
    // With a PlayerSlotIndex of 2, the players at 0 and 1 were there before and are passed over
    // even if one has the same name. Of several matches the last counts; with none, both arguments
    // stay as they came.
    for (std::size_t i = 0; i < players.size(); ++i)
        if (static_cast<int>(i) >= PlayerSelectionSystem::PlayerSlotIndex && players[i].PlayerName == _unheardName)
            playerId = players[i].PlayerEntityId;
}
