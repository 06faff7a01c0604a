#pragma once

#include <deque>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/http/HttpClient.h"

// Answers requests from a script. A request without an answer stays open until the test gives one, as with a slow
// server.
class ScriptedHttp : public engine::HttpClient {
public:
    // For requests whose path, behind the server's name, begins with `path`. Several answers to one path come one after
    // another; the last one stays.
    void Answer(std::string_view path, std::string_view body, int status = 200);
    void Answer(std::string_view path, engine::HttpResponse response);
    void Fail(std::string_view path, engine::HttpState how = engine::HttpState::Failed);

    // What has been sent, as "GET /path?query", with the newest last.
    std::vector<std::string> Sent;
    std::shared_ptr<const engine::HttpRequest> Last;

    std::size_t OpenRequests() const { return _open.size(); }

private:
    void Start(Id id, const engine::HttpRequest& request, std::shared_ptr<engine::HttpProgress> progress) override;
    void Stop(Id id) override { _open.erase(id); }

    void Add(std::string_view path, Result result);
    bool TryAnswer(Id id, const std::string& path);

    std::map<Id, std::string> _open;
    std::map<std::string, std::deque<Result>> _answers;
};
