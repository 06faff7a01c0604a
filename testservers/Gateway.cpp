/*
 * Answers a game client's web requests: the constructor binds path prefixes to handlers, which
 * reply from files, from Society, Tribes and Chronicle, or from the accounts. The way in runs in
 * steps. A sign-in under "/kit/" yields an account token, "/sessions" checks it against the
 * account id and gives out a session token, and later requests bring that one in the Authorization
 * header. Making, deleting and restoring characters, reports and admission need a known session;
 * looking up players, clans and timelines does not. Desk is read while a request is answered, so
 * what "/desk" writes there steers the requests that follow.
 */
#include "testservers/Gateway.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <random>

#include "core/Json.h"
#include "engine/files/WholeFile.h"
#include "engine/text/Concat.h"
#include "engine/text/Hash128.h"
#include "engine/types/Json.h"
#include "engine/types/Reflect.h"
#include "social/timeline/TimelineLogList.h"
#include "testservers/Chronicle.h"
#include "testservers/Island.h"
#include "testservers/Tribes.h"
#include "testservers/World.h"

using engine::Concat;

namespace TestServers {
namespace {

using Request = HttpServer::Request;
using Reply = HttpServer::Reply;

// Handlers return a copy of this; unlike Refuse, it carries no message for the player.
const Reply NotFound{.Status = 404, .Body = {}};

struct Knock {
    std::string ServerVersion;
    bool Compatible = true;
    std::string AssetbundleUrlRoot;
    std::string AssetbundleIndexUrl;
    std::string DownloadUrl;
    REFLECTED
};
// Json() goes by T::Reflection, so a record needs both REFLECTED and such a list of its fields
// before it can be sent.
REFLECT(Knock, ServerVersion, Compatible, AssetbundleUrlRoot, AssetbundleIndexUrl, DownloadUrl)

struct OpenedSession {
    std::string SessionToken;
    REFLECTED
};
REFLECT(OpenedSession, SessionToken)

struct Admission {
    bool Admitted = true;
    int Position = 0;
    REFLECTED
};
REFLECT(Admission, Admitted, Position)

struct Dispatch {
    // Sent by "/entry" in place of an Entry when Desk names another gateway.
    std::string DispatchTo;
    REFLECTED
};
REFLECT(Dispatch, DispatchTo)

struct SignedIn {
    // Stays 0 on success; a failed sign-in is told here and not by the HTTP status.
    int ErrorCode = 0;
    std::string Qpsn;
    std::string QpToken;
    std::string QpaCode;
    REFLECTED
};
REFLECT(SignedIn, ErrorCode, Qpsn, QpToken, QpaCode)

struct Created {
    std::string EntityId;
    REFLECTED
};
REFLECT(Created, EntityId)

struct Deletion {
    // In seconds since 1970; empty once the deletion has been cancelled.
    std::optional<double> DeletesAt;
    REFLECTED
};
REFLECT(Deletion, DeletesAt)

struct Entry {
    std::vector<std::string> FrontendAddresses;
    std::vector<std::string> RadiotowerAddresses;
    REFLECTED
};
REFLECT(Entry, FrontendAddresses, RadiotowerAddresses)

struct FoundPlayer {
    std::string EntityId;
    int Freq = 0;
    std::string Name;
    REFLECTED
};
REFLECT(FoundPlayer, EntityId, Freq, Name)

struct FoundPlayers {
    std::vector<FoundPlayer> Players;
    REFLECTED
};
REFLECT(FoundPlayers, Players)

struct OnlineStatus {
    std::optional<double> DisconnectedAt;
    bool Online = false;
    REFLECTED
};
REFLECT(OnlineStatus, DisconnectedAt, Online)

template <class T>
Reply Json(const T& record) {
    return {.Body = engine::WriteJson(T::Reflection, &record)};
}

// What players see when something can't be done.
Reply Refuse(const Request& request, int status, std::string_view message) {
    return {.Status = status,
            .Body = Concat(R"({"error": {"message": ")", World::Translate(message, request.Header("Accept-Language")),
                           R"("}})")};
}

// The file clock may count from another epoch than 1970, hence the conversion. Whole seconds are
// enough, as HTTP dates have nothing finer. last_write_time throws for a missing file, so callers
// make sure first that it is there.
std::int64_t DateOf(const std::filesystem::path& file) {
    const auto changed = std::chrono::file_clock::to_sys(last_write_time(file));
    return std::chrono::duration_cast<std::chrono::seconds>(changed.time_since_epoch()).count();
}

// Files keep their date, so that clients can ask whether their copy is still good.
Reply SendFile(const std::filesystem::path& file, std::string type = "application/json") {
    std::optional<std::string> content = engine::ReadFile(file);
    if (!content)
        return NotFound;
    return {.Body = *std::move(content), .Type = std::move(type), .ModifiedAt = DateOf(file)};
}

Reply ServeDocument(const Request& request) {
    const std::string category = request.Field("category");
    // The query was cut off when the request was parsed, so the category is put back to form the
    // document's name: "/entity_types" with category "npc" is looked up as
    // "/entity_types?category=npc". Other fields have no influence on which file is sent.
    Reply reply =
        SendFile(World::FileOf(category.empty() ? request.Path : Concat(request.Path, "?category=", category)));
    // Once dates have been filled in, the file's own date no longer speaks for the content.
    // Without ModifiedAt the reply goes out as "no-store", and clients fetch it again.
    if (World::FillDates(reply.Body))
        reply.ModifiedAt.reset();
    return reply;
}

// What the build made: compiled texts and packed content.
Reply ServeBuilt(const Request& request) {
    // The path is appended to the build folder as it stands, so two dots in a row anywhere in it
    // give a 404, even inside a file name.
    if (request.Path.find("..") != std::string::npos)
        return NotFound;
    return SendFile(BUILD_FOLDER + request.Path,
                    request.Path.ends_with(".json") ? "application/json" : "application/octet-stream");
}
}

REFLECT(Gateway::Reception, PlayersInQueue, IsFull, ClientDownload, IsResting, DispatchTo)

Gateway::Gateway(int port)
    : HttpServer(port),
      Tribes(std::make_shared<TestServers::Tribes>()),
      Chronicle(std::make_shared<TestServers::Chronicle>()) {
    // Paths are prefixes and the longest match wins, so the order of these calls doesn't matter:
    // "/players/robin" goes to "/players/", a plain "/players" to the shorter one. The handlers
    // hold this, so the gateway must stay where it was built.
    On("/clusters", [this](const Request&) { return ListClusters(); });
    On("/knock", [this](const Request&) {
        // Compatible and DownloadUrl come from the same setting, so a client is told it is too old
        // exactly when there is somewhere to send it.
        return Json(Knock{.ServerVersion = "1.0.0",
                          .Compatible = Desk.ClientDownload.empty(),
                          .AssetbundleUrlRoot = Url("/bundles/"),
                          .AssetbundleIndexUrl = Url("/bundles/index.json"),
                          .DownloadUrl = Desk.ClientDownload});
    });
    // The publisher's accounts.
    On("/kit/guest",
       [this](const Request& request) { return SignIn(request, _accounts.SignInGuest(request.Field("device"))); });
    On("/kit/login", [this](const Request& request) {
        return SignIn(request, _accounts.SignIn(request.Field("id"), request.Field("password")));
    });
    // A token from an earlier sign-in needs no password; SignIn finds out whose it is.
    On("/kit/user", [this](const Request& request) { return SignIn(request, request.Field("token")); });
    On("/kit/leave", [this](const Request& request) {
        // What becomes of the token isn't reported: the answer is an ErrorCode of 0 in either
        // case.
        _accounts.Leave(request.Field("token"));
        return Json(SignedIn());
    });

    On("/kit/notice", [](const Request&) -> Reply {
        return {
            .Body = "<!doctype html><meta charset=utf-8><title>공지</title><h1>공지</h1><p>섬에 오신 것을 환영합니다.",
            .Type = "text/html"};
    });

    // The body is put together once and owned by the returned handler, so nothing refers to the
    // title after the constructor has ended.
    const auto page = [](std::string_view title) {
        return [body = Concat("<!doctype html><meta charset=utf-8><title>", title, "</title><h1>", title, "</h1>")](
                   const Request&) { return Reply{.Body = body, .Type = "text/html"}; };
    };
    On("/community", page("공식 커뮤니티"));
    On("/archive", page("셀보라 아카이브"));

    On("/accounts", [this](const Request& request) { return ServeAccount(request); });
    On("/sessions", [this](const Request& request) { return OpenSession(request); });
    // Anybody may read a player; other methods change one and go through the session check first.
    On("/players/", [this](const Request& request) {
        return request.Method == "GET" ? ServePlayer(request) : ForSession(request, &Gateway::ChangePlayer);
    });
    On("/players", [this](const Request& request) {
        return request.Method == "GET" ? SearchPlayers(request) : ForSession(request, &Gateway::CreatePlayer);
    });
    On("/online_statuses", [this](const Request& request) { return TellWhoIsOnline(request); });
    // The region's name isn't looked at: all regions share the notes of Society.
    On("/regions/", [this](const Request& request) {
        return request.Path.ends_with("/pinboard") ? Json(Society->Notes) : NotFound;
    });
    On("/clans/", [this](const Request& request) { return ServeTribe(request); });
    On("/clans", [this](const Request& request) { return SearchTribes(request); });
    On("/entities/", [this](const Request& request) { return ServeTimeline(request); });
    OnSession("/reports", [](const Request& request) -> Reply {
        return {.Status = request.Field("text").empty() ? 400 : 200, .Body = "{}"};
    });
    OnSession("/admission", [this](const Request&) -> Reply {
        // Written by hand because the position has to be null here, which the int in Admission
        // can't express.
        if (Desk.IsFull)
            return {.Body = R"({"admitted": false, "position": null})"};
        // Answers with the old count and stores one less, but not below 0. With 2 players in the
        // queue, three requests get the positions 2, 1 and 0, and the third is admitted. The count
        // is shared, so requests of different players move the same queue.
        const int position = std::exchange(Desk.PlayersInQueue, std::max(Desk.PlayersInQueue - 1, 0));
        return Json(Admission{.Admitted = position == 0, .Position = position});
    });
    On("/entry", [this](const Request& request) {  // sessions of other gateways count, too
        if (request.Header("Authorization").empty())
            return Refuse(request, 401, "로그인이 필요합니다.");
        // The addresses are read at the time of the request, so game servers may be entered after
        // the gateway has started. DispatchTo takes precedence over them.
        return Desk.DispatchTo.empty() ? Json(Entry{GameServers, ChatServers}) : Json(Dispatch{Desk.DispatchTo});
    });

    On("/assets/", ServeDocument);
    On("/entity_types", ServeDocument);
    On("/terrains/", [this](const Request& request) { return ServeTerrain(request); });
    On("/i18n/", ServeBuilt);
    On("/bundles/", ServeBuilt);
    On("/notice", [](const Request&) { return Reply{.Body = R"({"Url": "https://example.org/islands/notices/12"})"}; });

    // For trying out by hand how the client bears it.
    On("/desk", [this](const Request& request) {
        // Reads straight into Desk and answers with the whole of it, so that the caller sees the
        // state now in force.
        engine::ReadJson(Reception::Reflection, engine::JsonDocument(request.Body).Root(), &Desk);
        return Json(Desk);
    });
    On("/trouble", [this](const Request& request) {
        Trouble trouble;
        engine::ReadJson(Trouble::Reflection, engine::JsonDocument(request.Body).Root(), &trouble,
                         {.HasEnumNames = true});
        // Make takes a copy, so the trouble can still be written below. This request has already
        // passed the check for troubles, so the new one can strike the next request at the
        // earliest.
        Make(trouble);
        return Json(trouble);
    });
}

Gateway::~Gateway() = default;

// The check runs with each request, not at registration, so sessions opened later are accepted.
void Gateway::OnSession(std::string path, std::function<Reply(const Request&)> answer) {
    On(std::move(path), [this, answer = std::move(answer)](const Request& request) {
        return IsInSession(request) ? answer(request) : Refuse(request, 401, "로그인이 필요합니다.");
    });
}

// Does for a member function what OnSession does for a whole path; it is needed where one path
// serves both open and guarded methods.
Reply Gateway::ForSession(const Request& request, Reply (Gateway::*answer)(const Request&)) {
    return IsInSession(request) ? (this->*answer)(request) : Refuse(request, 401, "로그인이 필요합니다.");
}

// The whole header is the key, with no scheme such as "Bearer" before it. A missing header reads
// as empty and matches no session, since the tokens begin with "session-".
bool Gateway::IsInSession(const Request& request) const {
    return _sessions.contains(request.Header("Authorization"));
}

Reply Gateway::SignIn(const Request& request, const std::string& token) const {
    // The callers have already asked _accounts for the token by now, so resting holds back the
    // answer but not what was done there.
    if (Desk.IsResting)
        return Refuse(request, 503, "점검 중입니다.");
    constexpr int NotKnown = 5001;
    const auto owner = _accounts.OwnerOf(token);
    if (!owner)
        return Json(SignedIn{.ErrorCode = NotKnown});
    // Derived from the owner alone, so an account gets the same code at each sign-in. A hash text
    // beginning "a1b2c3d4" gives "a1b2-c3d4".
    const std::string code = engine::Hash128::Of(*owner).Text();
    return Json(SignedIn{0, *owner, token, Concat(code.substr(0, 4), '-', code.substr(4, 4))});
}

// Clients without an account kit have neither account nor token; they play with everybody's characters.
Reply Gateway::ServeAccount(const Request& request) {
    const std::string id = request.Field("account_id");
    // An unknown token has no owner, and an empty optional differs from any id, so it is refused
    // like somebody else's token.
    if (!id.empty() && _accounts.OwnerOf(request.Field("token")) != id)
        return Refuse(request, 401, "로그인이 필요합니다.");
    return Json(_accounts.Of(id));
}

Reply Gateway::OpenSession(const Request& request) {
    const std::string id = request.Field("account_id");
    if (!id.empty() && _accounts.OwnerOf(request.Field("token")) != id)
        return Refuse(request, 401, "로그인이 필요합니다.");
    // Sessions are not removed, so the count alone keeps tokens apart within this gateway; the
    // random number sets them apart from those of another run.
    const std::string token = Concat("session-", _sessions.size() + 1, "-", std::random_device()());
    // The id may be empty, for a client without an account kit; its later requests then work on
    // the account stored under the empty id.
    _sessions[token] = id;
    _locales[token] = request.Field("locale");
    return Json(OpenedSession{token});
}

std::string Gateway::LocaleOf(const std::string& session) const {
    // Looks up without inserting. The result is also empty for a session that was opened without a
    // locale.
    const auto found = _locales.find(session);
    return found == _locales.end() ? std::string() : found->second;
}

// Must be reached through ForSession, as it takes the session for granted. All refusals come
// before the first change. After that the new character is entered in three places under one id:
// the account's list, Characters and Society.
Reply Gateway::CreatePlayer(const Request& request) {
    Accounts::Account& account = _accounts.Of(_sessions[request.Header("Authorization")]);
    const std::string name = request.Field("name");
    if (name.empty())
        return Refuse(request, 400, "이름을 적어 주세요.");
    // Names are unique within an account only; another account may use the same one.
    if (std::ranges::count(account.Players, name, &Clusters::PlayerInfo::PlayerName))
        return Refuse(request, 409, "이미 있는 이름입니다.");
    if (std::ssize(account.Players) >= account.PlayerSlotCount)
        return Refuse(request, 409, "빈 캐릭터 슬롯이 없습니다.");
    const Created created{Concat(Character::IdBegin, std::random_device()())};
    account.Players.push_back({.PlayerLevel = 1, .PlayerName = name, .PlayerEntityId = created.EntityId});
    Character& character = Characters[created.EntityId];
    character.Name = name;
    // Anything but "female", even a missing field, makes a man.
    character.IsMale = request.Field("gender") != "female";
    // A missing job or one that isn't a number reads as 0.
    character.Job = static_cast<Shared::Player::Job>(std::atoi(request.Field("job").c_str()));
    character.Look = Utils::Json::Read<Character::Appearance>(request.Field("model_info"), true);
    // The newcomer gets the region of the first inhabitant, or none where nobody lives.
    const Player::PlayerInfoJson* neighbour = Society->Inhabitants.empty() ? nullptr : &Society->Inhabitants[0].Player;
    // Comes after the character is filled in, because Display() is worked out from it. Freq is
    // drawn from 0 to 9999.
    Society->Players[created.EntityId] = {.Player = {.EntityId = created.EntityId,
                                                     .Freq = static_cast<int>(std::random_device()() % 10'000),
                                                     .Name = name,
                                                     .Level = 1,
                                                     .Region = neighbour ? neighbour->Region : std::nullopt,
                                                     .Display = character.Display()},
                                          .Online = false};
    return Json(created);
}

// Characters made here come first, then what Society knows, and an unknown id gets a default
// Character. The result is a copy, so changing it leaves the stored one alone.
Character Gateway::CharacterOf(const std::string& playerId) const {
    if (const auto made = Characters.find(playerId); made != Characters.end())
        return made->second;
    Character character;
    if (const Inhabitant* known = Society->Find(playerId)) {
        const Messages::PlayerDisplay& look = known->Player.Display;
        character.Name = known->Player.Name;
        // Society keeps no sex, so it is read off the name of the default body; a name without
        // "Female" counts as male.
        character.IsMale = look.DefaultBody.find("Female") == std::string::npos;
        character.Look.Hair = look.Hair;
        character.Look.Beard = look.Beard.value_or("");
        character.Look.HairColor = look.HairColor.value_or("");
        character.Look.SkinColor = look.SkinColor.value_or("");
        character.Look.Portrait = look.Portrait;
    }
    return character;
}

Reply Gateway::ServePlayer(const Request& request) const {
    const Inhabitant* person = Society->Find(request.Path.substr(std::string_view("/players/").size()));
    if (!person)
        return NotFound;
    // A copy, since the display and the translated names are meant for this answer and must not
    // get into Society.
    Player::PlayerInfoJson player = person->Player;
    if (player.Display.Body.empty() && LookOf)
        player.Display = LookOf(player.EntityId);  // somebody plays him, and he will stand there so
    // Either region may be missing, and one that is gets skipped.
    for (auto* region : {&player.Region, &player.ReturningRegion})
        if (*region)
            (*region)->Name = World::Translate((*region)->Name, request.Header("Accept-Language"));
    return Json(player);
}

Reply Gateway::SearchPlayers(const Request& request) const {
    FoundPlayers found;
    const std::string freq = request.Field("freq");
    const auto look = [&](const Player::PlayerInfoJson& player) {
        // The same id may stand in both lists below; the first find is kept, so an entry in
        // Players wins over one in Inhabitants.
        const bool isKnown = std::ranges::count(found.Players, player.EntityId, &FoundPlayer::EntityId) > 0;
        // An empty name is found in any name and an empty freq isn't compared, so a search without
        // fields lists everybody.
        if (!isKnown && player.Name.find(request.Field("name")) != std::string::npos &&
            (freq.empty() || std::atoi(freq.c_str()) == player.Freq))
            found.Players.push_back({player.EntityId, player.Freq, player.Name});
    };
    for (const auto& [id, player] : Society->Players)
        look(player.Player);
    for (const Inhabitant& person : Society->Inhabitants)
        look(person.Player);
    return Json(found);
}

Reply Gateway::TellWhoIsOnline(const Request&) const {
    engine::OrderedMap<std::string, OnlineStatus> statuses;
    const double now = std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
    const auto tell = [&](const Inhabitant& person) {
        // Who is offline is said to have left 5400 seconds, an hour and a half, before this
        // request, whenever it is asked.
        statuses[person.Player.EntityId] = {person.Online ? std::nullopt : std::optional(now - 5400), person.Online};
    };
    std::ranges::for_each(Society->Inhabitants, tell);
    // Told after the inhabitants, so that a player replaces an inhabitant with the same id.
    for (const auto& [id, player] : Society->Players)
        tell(player);
    // A map has no Reflection member for Json() to use, so its type is looked up instead.
    return {.Body = engine::WriteJson(engine::TypeOf<decltype(statuses)>(), &statuses)};
}

Reply Gateway::ServeTribe(const Request& request) const {
    const std::string path = request.Path.substr(std::string_view("/clans/").size());
    // Comes before the tribe is looked up, so a timeline is served whether or not the tribe
    // exists.
    if (path.ends_with("timeline"))
        return ServeTimeline(request);
    const Tribes::Tribe* tribe = Tribes->Find(path.substr(0, path.find('/')));
    if (!tribe || !tribe->Exists())
        return NotFound;
    // Any other ending gets the description, not just the bare "/clans/tide".
    if (!path.ends_with("/emblem.png"))
        return Json(tribe->Shown(request.Header("Accept-Language")));
    if (tribe->Emblem.empty())
        return NotFound;
    return {.Body = {tribe->Emblem.begin(), tribe->Emblem.end()}, .Type = "image/png"};
}

Reply Gateway::SearchTribes(const Request& request) const {
    Logic::Clan::ClanJsonContainer found;
    // An empty keyword matches every name, which lists all existing tribes.
    for (const auto& [id, tribe] : Tribes->All)
        if (tribe.Exists() && tribe.Record.Name.find(request.Field("keyword")) != std::string::npos)
            found.Clans.push_back(tribe.Shown(request.Header("Accept-Language")));
    return Json(found);
}

// "/entities/robin/timeline", "/clans/tide/timeline": what has happened there, a page at a time.
Reply Gateway::ServeTimeline(const Request& request) const {
    // The id lies between the second and the third slash. In "/entities/robin/timeline" the second
    // is at 9, so it begins at 10 and ends before 15. Without a third slash it takes the rest of
    // the path.
    const std::size_t begin = request.Path.find('/', 1) + 1;
    const std::string id = request.Path.substr(begin, request.Path.find('/', begin) - begin);
    // A page or page_size that is missing arrives as 0.
    return Json(Chronicle->Page(id, request.Path.starts_with("/clans/"), std::atoi(request.Field("page").c_str()),
                                std::atoi(request.Field("page_size").c_str())));
}

// "DELETE /players/robin" marks him; "POST /players/robin/cancel_player_deletion" takes that back.
Reply Gateway::ChangePlayer(const Request& request) {
    constexpr double SecondsUntilDeletion = 7 * 24 * 3600;
    std::string id = request.Path.substr(std::string_view("/players/").size());
    const std::size_t end = id.find('/');
    // What follows the id must match exactly; the method isn't looked at for a cancellation.
    const bool cancels = end != std::string::npos && id.substr(end) == "/cancel_player_deletion";
    id = id.substr(0, end);
    // Goes through the session's own account only, so somebody else's character gets the same 404
    // as one that doesn't exist.
    for (Clusters::PlayerInfo& player : _accounts.Of(_sessions[request.Header("Authorization")]).Players)
        if (player.PlayerEntityId == id && (cancels || request.Method == "DELETE")) {
            using Clock = std::chrono::system_clock;
            const double now = std::chrono::duration<double>(Clock::now().time_since_epoch()).count();
            // Nothing is removed here, only the date is set, seven days or 604,800 seconds ahead.
            // Deleting again starts the time anew.
            player.DeletesAt = cancels ? std::nullopt : std::optional(now + SecondsUntilDeletion);
            return Json(Deletion{player.DeletesAt});
        }
    return Refuse(request, 404, "없는 캐릭터입니다.");
}

Reply Gateway::ListClusters() const {
    Reply reply = SendFile(World::FileOf("/clusters"));
    // Goes in right behind the first brace and ends in a comma, so the file must hold at least one
    // more member after it.
    if (Desk.IsResting)
        reply.Body.insert(reply.Body.find('{') + 1, R"(
  "maintenance": {
    "name": { "ko_KR": "서버 점검 중입니다.", "en_US": "The servers take a rest." },
    "utc_start": "2026/05/03 01:00", "utc_end": "2026/05/03 05:00" },)");
    constexpr std::string_view Here = "@gateway";
    // The file can't know the port, so it has a mark where the address belongs. The loop ends
    // because the address doesn't contain the mark itself.
    for (std::size_t at; (at = reply.Body.find(Here)) != std::string::npos;)
        reply.Body.replace(at, Here.size(), Url());
    return reply;
}

// "/terrains/home" is the description, "/terrains/home/3,4" one of the chunks.
Reply Gateway::ServeTerrain(const Request& request) {
    const std::string& path = request.Path;
    const std::size_t place = path.find('/', std::string_view("/terrains/").size());
    if (place == std::string::npos)
        return SendFile(World::FileOf(path));
    int x = 0, y = 0;
    // Both numbers must be there; "/3" alone gives a 404.
    if (std::sscanf(&path[place], "/%d,%d", &x, &y) != 2)
        return NotFound;
    // For "/terrains/home/3,4" place is 14, which leaves "/terrains/home", and what follows its
    // second slash is "home".
    const std::string id = path.substr(0, place).substr(path.find('/', 1) + 1);
    // Checked first, so that Island::Of is asked only for islands with a plan; the plan also dates
    // the chunks below.
    const std::filesystem::path plan = World::FileOf(Concat("/islands/", id));
    if (!exists(plan))
        return NotFound;
    const Island& island = Island::Of(id);
    // The island is square: one count bounds both directions, and indices run from 0 to one less
    // than it.
    if (x < 0 || y < 0 || x >= island.ChunkCount() || y >= island.ChunkCount())
        return NotFound;
    return {.Body = island.ChunkFile(x, y), .Type = "application/octet-stream", .ModifiedAt = DateOf(plan)};
}
}
