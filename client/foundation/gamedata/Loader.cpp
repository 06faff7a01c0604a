#include "gamedata/Loader.h"

#include <functional>
#include <vector>

#include "core/Http.h"
#include "core/Session.h"
#include "engine/app/Time.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"

using engine::Concat;

namespace Yaml::Util {
namespace {

constexpr int MaxTries = 5;

// A document on its way.
class Download {
public:
    explicit Download(Document& document) : _document(&document), _url(Session::GatewayUrl) {
        _url += document.Path;
        Send();
    }

    // True once it is there or given up.
    bool IsOver() {
        if (!_request->IsDone())
            return false;
        bool isCached;
        const std::string* body = Utils::Http::ProcessResult(*_request, isCached);
        const std::size_t content = body ? std::hash<std::string>()(*body) : 0;
        const bool isInstalled = _document->Url == _url && _document->Content == content;
        if (isCached && isInstalled && Loader::Cached && _document->WhenUnchanged == WhenUnchanged::Stays)
            return true;
        if (const auto record = Read(body)) {
            Install(record, content);
            return true;
        }
        if (_tries == MaxTries) {
            Loader::Error = _url;
            engine::Log::Warning(Concat("Can't load ", _url, ": ", _problem));
            return HasFailed = true;
        }
        Send();
        return false;
    }

    bool HasFailed = false;

private:
    // Only the first try may be answered from the cache.
    void Send() { _request = Utils::Http::Request(_url, {}, {.DisableCache = _tries++ > 0}); }

    std::shared_ptr<void> Read(const std::string* body) {
        if (!body) {
            const engine::HttpResponse* response = _request->Response();
            _problem = response ? Concat("status ", response->Status) : _request->Error();
            return nullptr;
        }
        try {
            const std::shared_ptr<void> record = _document->Make();
            engine::ReadJson(*_document->Type, engine::JsonDocument(*body).Root(), record.get());
            return record;
        } catch (const std::exception& error) {
            _problem = error.what();
            return nullptr;
        }
    }

    void Install(std::shared_ptr<void> record, std::size_t content) {
        _document->Url.clear();
        try {
            _document->Install(std::move(record));
            _document->Url = _url;
            _document->Content = content;
        } catch (const std::exception& error) {
            engine::Log::CurrentException(_url);
            Loader::Error = error.what();
            HasFailed = true;
        }
    }

    Document* _document;
    std::string _url;
    std::shared_ptr<engine::HttpRequest> _request;
    int _tries = 0;
    std::string _problem;  // of the last try
};
}

void Loader::Load(engine::Component& owner) {
    _loading.Start(owner, Run());
}

void Loader::Stop() {
    LoadState = State::None;
    _loading.Stop();
}

engine::Routine Loader::Run() {
    LoadState = State::Loading;
    Error.clear();
    const double start = engine::RealTime();
    std::vector<Download> downloads(Documents.begin(), Documents.end());
    const std::size_t count = downloads.size();
    bool hasFailed = false;
    for (;;) {
        std::erase_if(downloads, [&](Download& download) {
            const bool isOver = download.IsOver();
            hasFailed |= download.HasFailed;
            return isOver;
        });
        if (downloads.empty())
            break;
        co_await engine::NextFrame();
    }
    LoadState = hasFailed ? State::Failure : State::Succees;
    Cached = !hasFailed;
    if (hasFailed)
        co_return;
    engine::Log::Info(
        Concat("Design data: ", count, " documents in ", engine::Fixed(engine::RealTime() - start, 1), " s"));
    Session::YamlLoaded.RaiseGuarded();
}
}
