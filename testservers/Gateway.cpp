#include "testservers/Gateway.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <random>

#include "engine/files/WholeFile.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "engine/types/Reflect.h"
#include "testservers/Island.h"
#include "testservers/World.h"

using engine::Concat;

namespace TestServers {
namespace {

using Request = HttpServer::Request;
using Reply = HttpServer::Reply;

const Reply NotFound{.Status = 404, .Body = {}};

struct Knock {
    std::string ServerVersion;
    bool Compatible = true;
    std::string AssetbundleUrlRoot;
    std::string AssetbundleIndexUrl;
    std::string DownloadUrl;
    REFLECTED
};
REFLECT(Knock, ServerVersion, Compatible, AssetbundleUrlRoot, AssetbundleIndexUrl, DownloadUrl)

struct Session {
    std::string SessionToken;
    REFLECTED
};
REFLECT(Session, SessionToken)

struct Admission {
    bool Admitted = true;
    int Position = 0;
    REFLECTED
};
REFLECT(Admission, Admitted, Position)

struct Entry {
    std::vector<std::string> FrontendAddresses;
    std::vector<std::string> RadiotowerAddresses;
    REFLECTED
};
REFLECT(Entry, FrontendAddresses, RadiotowerAddresses)

template <class T>
Reply Json(const T& record) {
    return {.Body = engine::WriteJson(T::Reflection, &record)};
}

// What players see when something can't be done.
Reply Refuse(int status, std::string_view message) {
    return {.Status = status, .Body = Concat(R"({"error": {"message": ")", message, R"("}})")};
}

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
    return SendFile(World::FileOf(category.empty() ? request.Path : Concat(request.Path, "?category=", category)));
}

Reply ServeAccount(const Request& request) {
    const std::filesystem::path own = World::FileOf(Concat("/accounts/", request.Field("account_id")));
    return SendFile(exists(own) ? own : World::FileOf("/accounts/everybody"));
}

// What the build made: compiled texts and packed content.
Reply ServeBuilt(const Request& request) {
    if (request.Path.find("..") != std::string::npos)
        return NotFound;
    return SendFile(BUILD_FOLDER + request.Path,
                    request.Path.ends_with(".json") ? "application/json" : "application/octet-stream");
}
}

Gateway::Gateway(int port) : HttpServer(port) {
    On("/clusters", [this](const Request&) { return ListClusters(); });
    On("/knock", [this](const Request&) {
        return Json(Knock{.ServerVersion = "1.0.0",
                          .Compatible = ClientDownload.empty(),
                          .AssetbundleUrlRoot = Url("/bundles/"),
                          .AssetbundleIndexUrl = Url("/bundles/index.json"),
                          .DownloadUrl = ClientDownload});
    });
    On("/accounts", ServeAccount);
    On("/sessions", [this](const Request&) {
        const std::string token = Concat("session-", _sessions.size() + 1, "-", std::random_device()());
        _sessions.insert(token);
        return Json(Session{token});
    });
    OnSession("/admission", [this](const Request&) {
        const int position = std::exchange(PlayersInQueue, std::max(PlayersInQueue - 1, 0));
        return Json(Admission{.Admitted = position == 0, .Position = position});
    });
    OnSession("/entry", [this](const Request&) { return Json(Entry{GameServers, ChatServers}); });

    On("/assets/", ServeDocument);
    On("/entity_types", ServeDocument);
    On("/terrains/", [this](const Request& request) { return ServeTerrain(request); });
    On("/i18n/", ServeBuilt);
    On("/bundles/", ServeBuilt);
    On("/notice", [](const Request&) { return Reply{.Body = R"({"Url": "https://example.org/islands/notices/12"})"}; });

    // For trying out by hand how the client bears it.
    On("/trouble", [this](const Request& request) {
        Trouble trouble;
        engine::ReadJson(Trouble::Reflection, engine::JsonDocument(request.Body).Root(), &trouble,
                         {.HasEnumNames = true});
        Make(trouble);
        return Json(trouble);
    });
}

Gateway::~Gateway() = default;

void Gateway::OnSession(std::string path, std::function<Reply(const Request&)> answer) {
    On(std::move(path), [this, answer = std::move(answer)](const Request& request) {
        return _sessions.contains(request.Header("Authorization")) ? answer(request)
                                                                   : Refuse(401, "로그인이 필요합니다.");
    });
}

Reply Gateway::ListClusters() const {
    Reply reply = SendFile(World::FileOf("/clusters"));
    constexpr std::string_view Here = "@gateway";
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
    if (std::sscanf(&path[place], "/%d,%d", &x, &y) != 2)
        return NotFound;
    const std::string id = path.substr(0, place).substr(path.find('/', 1) + 1);
    const std::filesystem::path plan = World::FileOf(Concat("/islands/", id));
    if (!exists(plan))
        return NotFound;
    std::unique_ptr<Island>& island = _islands[id];
    if (!island)
        island = std::make_unique<Island>(id);
    if (x < 0 || y < 0 || x >= island->ChunkCount() || y >= island->ChunkCount())
        return NotFound;
    return {.Body = island->ChunkFile(x, y), .Type = "application/octet-stream", .ModifiedAt = DateOf(plan)};
}
}
