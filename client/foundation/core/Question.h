#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "core/Http.h"
#include "engine/events/Signal.h"
#include "engine/types/Reflect.h"

namespace engine {
struct Wait;
}

namespace Utils {

// Something that the client asks of a web service, and how that ended:
//
//   Read     it is known now
//   Absent   there is none: only that may be remembered as such
//   Failed   nobody knows. Whatever is not what was asked for counts as that: a cut text, a proxy's page, an error
//
// What fails is asked again, with growing pauses, so a question has to be one that changes nothing. Records tell by
// their Required fields what they can't do without.
//
//   Question::Ask<Notice>(url, [](const Question& question, Notice& notice) {
//       if (question.Result() == Question::Outcome::Read) ...
//   });
class Question : public std::enable_shared_from_this<Question> {
public:
    enum class Outcome { Pending, Read, Absent, Failed };

    struct Options {
        Http::Options Request;
        bool MustExist = false;  // the game knows that it is there: "404" is a failure, too
        bool NeverEnds = false;  // asked until it is known; else it fails after `MostTries` or 20 seconds
        bool IsAwaited = false;  // on a page, or by a touch: the player reads that nobody answers
    };

    // Throws when the answer is not what was asked for. It may be called again with the next one.
    using Reader = std::function<void(const engine::HttpResponse& response)>;
    using Heard = std::function<void(const Question&)>;  // called once, unless the owner is gone

    static constexpr int MostTries = 5;
    static double PauseAfter(int tries);  // seconds

    static std::shared_ptr<const Question> Ask(std::string_view url, Reader read, Heard heard, const Options& options);

    // Hands over a record; an empty one unless it was read.
    template <class T>
    static std::shared_ptr<const Question> Ask(std::string_view url, std::function<void(const Question&, T&)> heard,
                                               const Options& options) {
        const auto record = std::make_shared<T>();
        return Ask(
            url, [record](const engine::HttpResponse& response) { *record = ReadRecord<T>(response); },
            [record, heard = std::move(heard)](const Question& question) {
                if (question.Result() != Outcome::Read)
                    *record = {};
                heard(question, *record);
            },
            options);
    }

    // For readers that look closer. Throws when it is not one.
    template <class T>
    static T ReadRecord(const engine::HttpResponse& response) {
        T record{};
        ReadRecord(engine::TypeOf<T>(), response.Body, &record);
        return record;
    }

    static engine::Signal<> Unanswered;                    // somebody waits in vain
    static std::string_view Explanation();                 // what he reads then
    static bool IsAnyRepeated() { return _repeated > 0; }  // a first answer was none, and no other one has come yet

    ~Question();
    Outcome Result() const { return _outcome; }
    engine::Wait Ended() const;                                                    // co_await question->Ended();
    const engine::HttpResponse* Response() const { return _request->Response(); }  // the last one; null without any
    const std::string& Problem() const { return _problem; }                        // of the last try, in words

private:
    Question(std::string_view url, Reader read, Heard heard, const Options& options);

    void Send();
    void End(Outcome outcome);
    void OnAnswer(const std::string* body, const engine::HttpResponse* response);
    Outcome Judge(const std::string* body, const engine::HttpResponse* response);
    static void ReadRecord(const engine::Type& type, const std::string& body, void* record);

    static inline int _repeated = 0;

    const std::string _url;
    const Reader _read;
    Heard _heard;
    Options _options;
    std::optional<Http::Pairs> _headers, _fields;  // what the options point to
    std::shared_ptr<engine::HttpRequest> _request;
    const double _since;  // real time
    int _tries = 0;
    bool _isTold = false;
    Outcome _outcome = Outcome::Pending;
    std::string _problem;
};
}
