#include "tests/support/ScriptedHttp.h"

using namespace engine;

void ScriptedHttp::Answer(std::string_view path, std::string_view body, int status) {
    Answer(path, HttpResponse{.Status = status, .Body = std::string(body)});
}

void ScriptedHttp::Answer(std::string_view path, HttpResponse response) {
    Add(path, {HttpState::Finished, std::move(response), {}});
}

void ScriptedHttp::Fail(std::string_view path, HttpState how) {
    Add(path, {how, {}, "scripted"});
}

void ScriptedHttp::Add(std::string_view path, Result result) {
    _answers[std::string(path)].push_back(std::move(result));
    std::erase_if(_open, [this](const auto& open) { return TryAnswer(open.first, open.second); });
}

void ScriptedHttp::Start(Id id, const HttpRequest& request, std::shared_ptr<HttpProgress>) {
    const std::size_t host = request.Url.find("://") + 3;
    const std::string path = request.Url.substr(std::min(request.Url.find('/', host), request.Url.size()));
    constexpr const char* names[] = {"GET ", "POST ", "DELETE "};
    Sent.push_back(names[static_cast<int>(request.Method)] + path);
    Last = request.shared_from_this();
    SetRunning(id);
    if (!TryAnswer(id, path))
        _open.emplace(id, path);
}

bool ScriptedHttp::TryAnswer(Id id, const std::string& path) {
    // The longest path that fits comes last in the order of the map.
    for (auto at = _answers.rbegin(); at != _answers.rend(); ++at) {
        if (!path.starts_with(at->first))
            continue;
        End(id, at->second.front());
        if (at->second.size() > 1)
            at->second.pop_front();
        return true;
    }
    return false;
}
