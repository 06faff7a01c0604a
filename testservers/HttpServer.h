#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/http/HttpRequest.h"
#include "engine/types/Reflected.h"
#include "testservers/Listener.h"

namespace TestServers {

// Answers web requests in Poll, on the thread that calls it.
class HttpServer : public Listener {
public:
    struct Request {
        std::string Method;
        std::string Path;
        std::map<std::string, std::string, std::less<>> Fields;  // of the address and of a form
        engine::HttpHeaders Headers;
        std::string Body;

        std::string Header(std::string_view name) const;
        std::string Field(std::string_view name) const;
    };

    struct Reply {
        int Status = 200;
        std::string Body;
        std::string Type = "application/json";
        std::optional<std::int64_t> ModifiedAt;  // Unix time. Such an answer can be kept and asked for again
    };

    enum class Fault {
        Away,    // the connection ends without an answer
        Slow,    // the answer comes late
        Broken,  // half of it is missing, and nothing tells
        CutOff,  // the connection ends in the middle of it
        Status,  // an error in its place
    };
    REFLECTED_MEMBER_ENUM(Fault)

    // Something that goes wrong on the way to the client.
    struct Trouble {
        Fault What = Fault::Away;
        std::string Path;    // how the addresses begin that it meets; empty for all
        int Times = 0;       // how often it happens; 0 is once, or always where only some answers suffer
        int Every = 1;       // only each tenth answer, for instance
        double Seconds = 5;  // for what is slow
        int Code = 500;      // for what is answered with an error
        REFLECTED
    };

    explicit HttpServer(int port = 0);
    ~HttpServer();

    void Poll();

    // Says what answers requests whose path begins with `path`. The longest beginning wins.
    void On(std::string path, std::function<Reply(const Request&)> answer);

    // For the next requests. What was made first happens first.
    void Make(Trouble trouble);

    std::string Url(std::string_view path = {}) const;

    // What has been asked for, as "GET /path", with the newest last.
    std::vector<std::string> Asked;

private:
    struct Visitor;

    void Serve(Visitor& visitor);
    Reply Answer(const Request& request) const;
    std::optional<Trouble> TakeTrouble(const std::string& path);

    std::vector<std::unique_ptr<Visitor>> _visitors;
    std::map<std::string, std::function<Reply(const Request&)>> _answers;
    struct Coming {
        HttpServer::Trouble Trouble;
        int Passed = 0;  // answers since the last one that suffered
    };
    std::vector<Coming> _troubles;
};
}
