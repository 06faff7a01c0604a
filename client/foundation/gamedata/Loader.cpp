/*
 * Fetches the listed documents together, parses each reply into a fresh record and installs it
 * from a routine that polls once per frame. A Download carries one document through this: its
 * reply handler fills a shared File, and IsOver later hands the record on. Failures don't stop the
 * others; they are gathered into the final state, and only a load without any announces that the
 * data is there.
 */
#include "gamedata/Loader.h"

#include <functional>
#include <vector>

#include <rapidjson/document.h>

#include "core/Question.h"
#include "core/Session.h"
#include "engine/app/Time.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"

using engine::Concat;
using Utils::Question;

namespace Yaml::Util {
namespace {

// A document on its way.
class Download {
public:
    explicit Download(Document& document)
        : _document(&document), _url(Concat(Session::GatewayUrl, document.Path)), _file(std::make_shared<File>()) {
        // Captures copies and the shared File rather than this, because Downloads are moved about
        // in their vector while the request is running. The document is held by pointer, so the
        // list of Documents mustn't change during a load.
        const auto read = [file = _file, document = _document, url = _url](const engine::HttpResponse& response) {
            file->Content = std::hash<std::string>()(response.Body);
            const bool isInstalled = document->Url == url && document->Content == file->Content;
            // Parsing is skipped only if the reply is from the cache, the same content from the
            // same address is installed, the last load succeeded and the document allows it. The
            // record then stays null, and IsOver installs nothing.
            if (response.FromCache && isInstalled && Loader::Cached && document->WhenUnchanged == WhenUnchanged::Stays)
                return;
            const engine::JsonDocument text(response.Body);
            if (text.Root().IsNull())
                throw engine::JsonError("nothing");
            const std::shared_ptr<void> record = document->Make();
            engine::ReadJson(*document->Type, text.Root(), record.get(), {.NullIsGiven = true});
            file->Record = record;
        };
        _question = Question::Ask(_url, read, {}, {.MustExist = true});
    }

    // True once it is there or given up.
    bool IsOver() {
        if (_question->Result() == Question::Outcome::Pending)
            return false;
        if (_question->Result() == Question::Outcome::Failed) {
            Loader::Error = _url;
            HasFailed = true;
        } else if (_file->Record) {
            Install();
        }
        return true;
    }

    bool HasFailed = false;

private:
    struct File {
        std::shared_ptr<void> Record;  // null when the one that is there stays
        std::size_t Content = 0;
    };

    void Install() {
        // Cleared first, so that a document whose installing throws no longer counts as installed
        // and is read again next time.
        _document->Url.clear();
        try {
            _document->Install(std::move(_file->Record));
            _document->Url = _url;
            _document->Content = _file->Content;
        } catch (const std::exception& error) {
            engine::Log::CurrentException(_url);
            Loader::Error = error.what();
            HasFailed = true;
        }
    }

    Document* _document;
    std::string _url;
    std::shared_ptr<File> _file;
    std::shared_ptr<const Question> _question;
};
}

void Loader::Load(engine::Component& owner) {
    _loading.Start(owner, Run());
}

void Loader::Stop() {
    // Reset here because a stopped routine doesn't reach the line that sets its final state.
    // Documents already installed stay.
    LoadState = State::None;
    _loading.Stop();
}

engine::Routine Loader::Run() {
    LoadState = State::Loading;
    Error.clear();
    const double start = engine::RealTime();
    // Constructing the Downloads sends all requests at once, before the first wait.
    std::vector<Download> downloads(Documents.begin(), Documents.end());
    const std::size_t count = downloads.size();
    bool hasFailed = false;
    for (;;) {
        std::erase_if(downloads, [&](Download& download) {
            // IsOver has to run before HasFailed is read, since it is what sets it; after that the
            // Download is erased.
            const bool isOver = download.IsOver();
            hasFailed |= download.HasFailed;
            return isOver;
        });
        if (downloads.empty())
            break;
        co_await engine::NextFrame();
    }
    LoadState = hasFailed ? State::Failure : State::Succees;
    // After a failure the next load takes no shortcut and parses every document anew.
    Cached = !hasFailed;
    if (hasFailed)
        co_return;
    engine::Log::Info(
        Concat("Design data: ", count, " documents in ", engine::Fixed(engine::RealTime() - start, 1), " s"));
    Session::YamlLoaded.RaiseGuarded();
}
}
