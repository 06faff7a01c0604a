/*
 * Drives a Gateway with a CurlClient on a single thread: Ask sends a request, then turns the
 * gateway and the posted work by hand until the answer is there. The tests go through Ask or
 * BodyOf and look at caching, at faults made on purpose and at the way from the cluster list to a
 * game server's address. Every test has its own gateway, client and folder, so neither kept
 * answers nor faults reach the next one.
 */
#include "testservers/Gateway.h"

#include "engine/http/CurlClient.h"
#include "engine/threads/MainThread.h"
#include "tests/support/TemporaryFolder.h"

using engine::HttpRequest;
using engine::HttpState;
using testing::HasSubstr;
using testing::Not;
using TestServers::Gateway;

namespace {
class Gateway_ : public testing::Test {
protected:
    // The reference lasts only until the next Ask, which puts a new request into _last. Whoever
    // compares two answers must copy the first.
    const HttpRequest& Ask(std::string_view path, std::string token = {}) {
        _last = std::make_shared<HttpRequest>(gateway.Url(path));
        _last->Headers = {{"Accept-Encoding", "gzip"}};
        if (!token.empty())
            _last->Headers.push_back({"Authorization", std::move(token)});
        client.Send(_last);
        while (!_last->IsDone()) {
            // Gateway and client share this thread, so the gateway must get its turn between the
            // short waits, or the request would have nobody to answer it.
            gateway.Poll();
            engine::MainThread::WaitForPost(0.001);
            engine::MainThread::RunPosted();
        }
        return *_last;
    }
    std::string BodyOf(std::string_view path, std::string token = {}) {
        const engine::HttpResponse* response = Ask(path, std::move(token)).Response();
        return response ? response->Body : "no answer";
    }

    // Stands before the client, which is built with its path and must be gone before the folder
    // is.
    const TemporaryFolder folder;
    Gateway gateway;
    engine::CurlClient client{folder.Path};

private:
    std::shared_ptr<HttpRequest> _last;
};

// The text between the quotes behind `key`.
std::string TextOf(const std::string& json, const std::string& key) {
    // The 4 counts the two quotes around the key, the colon and the opening quote: for
    // session_token, 13 letters long, the text begins 17 after the match. The key must be present
    // and its value a plain string.
    const std::size_t begin = json.find("\"" + key + "\":\"") + key.size() + 4;
    return json.substr(begin, json.find('"', begin) - begin);
}
}

TEST_F(Gateway_, LetsClientsKeepWhatHasNotChanged) {
    for (const char* path :
         {"/terrains/home", "/terrains/home/3,4", "/i18n/en_US/messages.mo", "/bundles/index.json"}) {
        const engine::HttpResponse first = *Ask(path).Response();
        EXPECT_EQ(first.Status, 200) << path;
        EXPECT_FALSE(first.FromCache);
        const engine::HttpResponse second = *Ask(path).Response();
        EXPECT_TRUE(second.FromCache) << path;
        EXPECT_EQ(second.Body, first.Body);
    }
    for (const char* path : {"/terrains/nowhere", "/terrains/home/8,0", "/terrains/../../CMakeLists", "/else"})
        EXPECT_EQ(Ask(path).Response()->Status, 404) << path;
}

TEST_F(Gateway_, MakesTroubleForAsManyRequestsAsAskedFor) {
    using Fault = Gateway::Fault;
    const std::string whole = BodyOf("/terrains/home");
    const auto ask = [&](Gateway::Trouble trouble) -> const HttpRequest& {
        trouble.Path = "/terrains";
        gateway.Make(trouble);
        EXPECT_EQ(Ask("/knock").Response()->Status, 200) << "others are left alone";
        return Ask("/terrains/home");
    };
    EXPECT_EQ(ask({.What = Fault::Away}).State(), HttpState::Failed);
    EXPECT_EQ(ask({.What = Fault::CutOff}).State(), HttpState::Failed);
    EXPECT_EQ(ask({.What = Fault::Slow, .Seconds = 0.05}).Response()->Body, whole);
    EXPECT_EQ(ask({.What = Fault::Status, .Code = 503}).Response()->Status, 503);
    // Times = 2 spoils this answer and the next, cutting this one to half its length; the third is
    // whole again.
    EXPECT_EQ(ask({.What = Fault::Broken, .Times = 2}).Response()->Body, whole.substr(0, whole.size() / 2));
    EXPECT_NE(BodyOf("/terrains/home"), whole);
    EXPECT_EQ(BodyOf("/terrains/home"), whole);

    gateway.Make({.What = Fault::Broken, .Path = "/terrains", .Every = 3});
    // With Every = 3 the answers 3, 6 and 9 are spoilt and the other six are whole.
    for (int i = 1; i < 10; ++i)
        EXPECT_EQ(BodyOf("/terrains/home") == whole, i % 3 != 0) << i;
}

TEST_F(Gateway_, LeadsPlayersThroughTheQueueToTheServers) {
    gateway.GameServers = {"127.0.0.1:7001"};
    gateway.Desk.PlayersInQueue = 2;
    EXPECT_THAT(BodyOf("/clusters?version=1"), HasSubstr("\"" + gateway.Url() + "\""));
    EXPECT_THAT(BodyOf("/knock"), HasSubstr("\"compatible\":true"));
    EXPECT_THAT(BodyOf("/accounts"), HasSubstr("player_entity_id"));
    EXPECT_EQ(Ask("/entry?entity_id=robin").Response()->Status, 401);

    const std::string token = TextOf(BodyOf("/sessions"), "session_token");
    // Two players wait ahead, and each question moves the queue on by one: 2, then 1, then
    // admitted.
    for (const char* place : {"2", "1"})
        EXPECT_EQ(BodyOf("/admission", token), std::string(R"({"admitted":false,"position":)") + place + "}");
    EXPECT_THAT(BodyOf("/admission", token), HasSubstr("\"admitted\":true"));
    EXPECT_THAT(BodyOf("/entry?entity_id=robin", token), HasSubstr(R"("frontend_addresses":["127.0.0.1:7001"])"));
}
