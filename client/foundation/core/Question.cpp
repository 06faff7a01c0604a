/*
 * Asks a server by HTTP and repeats the request until the answer can be read, is settled, or there
 * is no more hope. Send starts a try, OnAnswer has Judge rate the result and then either sends
 * again or ends the question and tells the listener. The callback of each request holds the
 * question, so it lives on even if the asker drops it. `_repeated` counts the pending questions
 * that are past their first try.
 */
#include "core/Question.h"

#include <algorithm>
#include <cmath>

#include <rapidjson/document.h>

#include "engine/app/Time.h"
#include "engine/log/Log.h"
#include "engine/routines/Routine.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "text/T.h"

namespace Utils {

engine::Signal<> Question::Unanswered;

std::string_view Question::Explanation() {
    return L10N::T::_("서버가 대답하지 않습니다. 잠시 후 다시 시도해 주세요.");
}

namespace {
constexpr int NotFound = 404;
constexpr int RequestTimeout = 408;
constexpr int TooManyRequests = 429;
constexpr double LongestWait = 20;  // seconds; servers may also be silent

// The server has understood, and says no.
bool IsRefusal(const engine::HttpResponse& response) {
    const bool isOurFault = response.Status >= 400 && response.Status < 500 && response.Status != RequestTimeout &&
                            response.Status != TooManyRequests;
    // A refusal found in the response counts whatever the status is.
    return isOurFault || !Http::RefusalIn(response).empty();
}
}

// Half a second, then twice as long each time.
double Question::PauseAfter(int tries) {
    constexpr double First = 0.5, Longest = 10;
    // The pauses are 0, 0.5, 1, 2, 4 and 8 seconds, then 10. The inner limit keeps the power
    // small.
    return tries == 0 ? 0 : std::min(First * std::exp2(std::min(tries, 10) - 1), Longest);
}

std::shared_ptr<const Question> Question::Ask(std::string_view url, Reader read, Heard heard, const Options& options) {
    const std::shared_ptr<Question> question(new Question(url, std::move(read), std::move(heard), options));
    // Not done in the constructor, since shared_from_this needs the shared pointer to exist.
    question->Send();
    return question;
}

Question::Question(std::string_view url, Reader read, Heard heard, const Options& options)
    : _url(url), _read(std::move(read)), _heard(std::move(heard)), _options(options), _since(engine::RealTime()) {
    // The options only point to the headers and fields. Later tries need them after the caller's
    // own may be gone, so the question keeps copies and points to those.
    if (options.Request.Headers)
        _options.Request.Headers = &_headers.emplace(*options.Request.Headers);
    if (options.Request.Fields)
        _options.Request.Fields = &_fields.emplace(*options.Request.Fields);
}

Question::~Question() {
    // Leaves the outcome as it is, but takes a question that is still pending out of the count.
    End(_outcome);
}

void Question::End(Outcome outcome) {
    // Must look at the old outcome before it is replaced, so that each question is subtracted once
    // at most.
    if (_outcome == Outcome::Pending && _tries > 1)
        --_repeated;
    _outcome = outcome;
}

engine::Wait Question::Ended() const {
    return engine::Until([self = shared_from_this()] { return self->_outcome != Outcome::Pending; });
}

void Question::Send() {
    Http::Options request = _options.Request;
    // Has to come before `_tries` is raised below: the first try may use the cache, repeats may
    // not.
    request.DisableCache |= _tries > 0;
    request.Delay = PauseAfter(_tries++);
    if (_tries == 2)
        ++_repeated;
    _request = Http::Request(
        _url,
        [self = shared_from_this()](const std::string* body, const engine::HttpResponse* response) {
            self->OnAnswer(body, response);
        },
        request);
}

void Question::OnAnswer(const std::string* body, const engine::HttpResponse* response) {
    const Outcome outcome = Judge(body, response);
    // An aborted request ends as failed at once, without a warning or another try.
    const bool isAborted = _request->State() == engine::HttpState::Aborted;
    if (outcome == Outcome::Failed && !isAborted) {
        engine::Log::Warning(
            engine::Concat("No answer from ", std::string_view(_url).substr(0, _url.find('?')), ": ", _problem));
        const bool isHopeless =
            _tries >= MostTries || engine::RealTime() - _since > LongestWait || (response && IsRefusal(*response));
        // The exchange stands last, so the mark is set only when the signal is really sent, once
        // for each question.
        if (isHopeless && _options.IsAwaited && !std::exchange(_isTold, true))
            Unanswered();
        if (!isHopeless || _options.NeverEnds)
            return Send();
    }
    End(outcome);
    // The outcome is settled by now. Emptying `_heard` first means it is called only once and lets
    // go of what it captured.
    if (_heard)
        std::exchange(_heard, {})(*this);
}

Question::Outcome Question::Judge(const std::string* body, const engine::HttpResponse* response) {
    if (!body) {
        _problem = response ? engine::Concat("status ", response->Status) : _request->Error();
        // A 404 is an answer of its own and isn't repeated, unless the thing must exist.
        return response && response->Status == NotFound && !_options.MustExist ? Outcome::Absent : Outcome::Failed;
    }
    try {
        // What the reader throws counts as a failed try, so a garbled body is asked for again.
        _read(*response);
        return Outcome::Read;
    } catch (const std::exception& error) {
        _problem = error.what();
        return Outcome::Failed;
    }
}

// Gateways are not agreed on how members are written.
void Question::ReadRecord(const engine::Type& type, const std::string& body, void* record) {
    const engine::JsonDocument document(body);
    if (document.Root().IsNull())
        throw engine::JsonError("nothing");
    engine::ReadJson(type, document.Root(), record,
                     {.Keys = engine::JsonOptions::KeyStyle::AnyCase, .HasEnumNames = true});
}
}
