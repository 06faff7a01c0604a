/*
 * Sends requests through CurlClient to a loopback server and checks both what arrives there and
 * what comes back. A request is shared between test and client, and its end is told by work posted
 * to the main thread, so a test has to call Await or run a frame before it looks at the outcome.
 * Covered are the encoding of forms and headers, a cache on disk, the ways of failing, and
 * aborting.
 */
#include "engine/http/CurlClient.h"

#include <mutex>

#include "engine/files/Gzip.h"
#include "engine/threads/MainThread.h"
#include "tests/support/LoopbackServer.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/TestApp.h"

using namespace engine;
using testing::HasSubstr;

namespace {
std::shared_ptr<HttpRequest> Send(HttpClient& client, const std::string& url, HttpMethod method = HttpMethod::Get) {
    auto request = std::make_shared<HttpRequest>(url, method);
    // The request may still be under way on return; the caller's share keeps it readable after the
    // client has let go of it.
    client.Send(request);
    return request;
}

// The main thread's part, until the request has ended.
const HttpRequest& Await(const std::shared_ptr<HttpRequest>& request) {
    // Also stops when WaitForPost reports nothing, so a request can come back unfinished rather
    // than hang the test.
    while (!request->IsDone() && MainThread::WaitForPost(10))
        MainThread::RunPosted();
    return *request;
}

std::string BodyOf(const HttpRequest& request) {
    // The error takes the place of the body, so a failed comparison prints the reason.
    return request.Response() ? request.Response()->Body : "no answer: " + request.Error();
}
}

TEST(CurlClient, SendsFormsHeadersAndMethods) {
    // Holds the latest request only. It is read after Await, when the answer has come and the
    // server must have stored it.
    LoopbackServer::Request seen;
    const LoopbackServer server([&](const auto& request) {
        seen = request;
        return LoopbackServer::Ok("made", "X-Place: beach\r\n", "201 Created here");
    });
    CurlClient client;

    auto request = std::make_shared<HttpRequest>(server.Url("/players/곰?a=b c"), HttpMethod::Post);
    request->Headers = {{"Authorization", "token"}, {"X-Empty", ""}};
    request->Fields = {{"name", "a&b=곰"}, {"place", "1 2"}};
    client.Send(request);
    const HttpResponse* response = Await(request).Response();
    ASSERT_TRUE(response) << request->Error();
    // The letter is EA B3 B0 in UTF-8. The address escapes it in lower case and turns a blank in
    // the query into +, whereas the form below uses upper case and %20.
    EXPECT_EQ(seen.Line, "POST /players/%ea%b3%b0?a=b+c HTTP/1.1");
    EXPECT_EQ(seen.Body, "name=a%26b%3D%EA%B3%B0&place=1%202");
    EXPECT_TRUE(seen.Has("authorization: token"));
    // libcurl takes a plain "Name:" as the wish to leave that header out, so an empty value has to
    // be handed over in its special form, "Name;".
    EXPECT_TRUE(seen.Has("x-empty:"));
    EXPECT_TRUE(seen.Has("accept-encoding: gzip"));
    // libcurl adds an Accept header of its own unless it is told not to.
    EXPECT_FALSE(seen.Has("accept:")) << "nobody has asked for that";
    EXPECT_EQ(response->Status, 201);
    EXPECT_EQ(response->Message, "Created here");
    EXPECT_EQ(*FindHeader(response->Headers, "x-place"), "beach");
    EXPECT_EQ(response->Body, "made");

    Await(Send(client, server.Url("/"), HttpMethod::Delete));
    EXPECT_EQ(seen.Line, "DELETE / HTTP/1.1");
    // Without a body, DELETE announces no length, but POST has to say that it is zero.
    EXPECT_FALSE(seen.Has("content-length"));
    Await(Send(client, server.Url("/"), HttpMethod::Post));
    EXPECT_TRUE(seen.Has("content-length: 0"));
}

TEST(CurlClient, AsksTheServerWhetherAKeptAnswerStillHolds) {
    const TemporaryFolder folder;
    std::string version = "1";
    const LoopbackServer server([&](const auto& request) {
        // The 304 has no body, so any text the test gets after it must come from the client's own
        // copy.
        if (request.Has("if-none-match: \"" + version + "\""))
            return std::string("HTTP/1.1 304 Not Modified\r\nConnection: close\r\n\r\n");
        const std::string language = request.Has("accept-language: ko") ? "ko" : "en";
        // Vary ties the answer to the language asked for: a kept "ko" must not be given to someone
        // who wants "en".
        return LoopbackServer::Ok(language + version, "ETag: \"" + version + "\"\r\nVary: Accept-Language\r\n");
    });

    const auto ask = [&](CurlClient& client, const std::string& language, bool bypassesCache = false) {
        auto request = std::make_shared<HttpRequest>(server.Url("/texts"));
        request->Headers = {{"Accept-Language", language}};
        request->BypassesCache = bypassesCache;
        client.Send(request);
        const std::string body = BodyOf(Await(request));
        return request->Response() && request->Response()->FromCache ? body + " kept" : body;
    };
    {
        CurlClient client(folder.Path);
        // Bypassing works both ways: this answer is not stored either, so the next request gets a
        // fresh "ko1" and only the third finds a kept one.
        EXPECT_EQ(ask(client, "ko", true), "ko1");
        EXPECT_EQ(ask(client, "ko"), "ko1");
        EXPECT_EQ(ask(client, "ko"), "ko1 kept");
        EXPECT_EQ(ask(client, "ko", true), "ko1");
        EXPECT_EQ(ask(client, "en"), "en1");  // another answer than the one we kept
    }
    // A new client on the same folder finds the answer, since the cache lives in files and not in
    // the client.
    CurlClient client(folder.Path);
    EXPECT_EQ(ask(client, "en"), "en1 kept");
    version = "2";
    EXPECT_EQ(ask(client, "en"), "en2");

    // One byte less spoils each kept file. The server still has version 2, so an intact copy would
    // have given "en2 kept".
    for (const auto& file : std::filesystem::directory_iterator(folder.Path))
        std::filesystem::resize_file(file, file.file_size() - 1);
    EXPECT_EQ(ask(client, "en"), "en2");  // a damaged copy counts as none
}

TEST(CurlClient, TellsTheWaysOfFailingApart) {
    const LoopbackServer server([](const LoopbackServer::Request& request) -> std::optional<std::string> {
        if (request.Line.find("/half") != std::string::npos) {
            const std::string whole = LoopbackServer::Ok("0123456789");
            // The head promises ten bytes and five are sent, hence "5 bytes remaining" and a
            // progress of 5 / 10 = 0.5.
            return whole.substr(0, whole.size() - 5);
        }
        if (request.Line.find("/missing") != std::string::npos)
            return LoopbackServer::Ok("nothing here", {}, "404 Not Found");
        if (request.Line.find("/huge") != std::string::npos)
            return LoopbackServer::Ok(Gzip(std::string(1'000'000, '0')), "Content-Encoding: gzip\r\n");
        return {};
    });
    CurlClient client;

    const auto half = Send(client, server.Url("/half"));
    EXPECT_EQ(Await(half).State(), HttpState::Failed);
    EXPECT_FALSE(half->Response());
    EXPECT_THAT(half->Error(), HasSubstr("5 bytes remaining"));
    EXPECT_FLOAT_EQ(half->Progress()->Fraction(), 0.5f);

    const auto missing = Send(client, server.Url("/missing"));
    // A 404 is a complete answer, so the request has finished; only IsSuccess tells that it was
    // refused.
    EXPECT_EQ(Await(missing).State(), HttpState::Finished);
    EXPECT_FALSE(missing->Response()->IsSuccess());
    EXPECT_EQ(missing->Response()->Body, "nothing here");

    const auto huge = std::make_shared<HttpRequest>(server.Url("/huge"));
    // One byte less than the unpacked body. The zeros shrink to far less on the way, so the limit
    // has to count unpacked bytes.
    huge->MostBytes = 999'999;
    client.Send(huge);
    EXPECT_EQ(Await(huge).State(), HttpState::Failed);
    EXPECT_EQ(huge->Error(), "the answer is too long");

    // Addresses that lead nowhere or cannot be read are reported through the request's state, like
    // any other failure.
    for (const std::string nowhere : {"http://127.0.0.1:1/", "/knock", "https://[", ""})
        EXPECT_EQ(Await(Send(client, nowhere)).State(), HttpState::Failed) << nowhere;

    const auto silent = std::make_shared<HttpRequest>(server.Url("/silent"));
    silent->SilenceTimeout = 1;
    client.Send(silent);
    EXPECT_EQ(Await(silent).State(), HttpState::TimedOut);
}

TEST(CurlClient, AbortsAllRequestsAndTellsThoseWhoAreStillThere) {
    const LoopbackServer server([](const auto&) { return std::nullopt; });
    TestApp app;
    SceneObject& window = app.Objects().Create("Window");
    int heard = 0;
    {
        CurlClient client;
        for (int i = 0; i < 20; ++i) {
            const auto request = Send(client, server.Url("/"));
            request->Done.Add([&](HttpRequest& ended) { heard += ended.State() == HttpState::Aborted; });
            // Bound to the window, so this listener has to vanish with it, while the one above
            // stays.
            request->Done.Add(window, [](HttpRequest&) { FAIL() << "the window is closed"; });
        }
        Destroy(window);
        app.Frame();
        client.AbortAll();
        // AbortAll does not call the listeners itself; they hear of it in the next frame.
        EXPECT_EQ(heard, 0);
        app.Frame();
        EXPECT_EQ(heard, 20);
        Send(client, server.Url("/"));  // the client goes before its answer
    }
    // Runs whatever is still posted once the client is gone; none of it may need the client.
    app.Frame();
}
