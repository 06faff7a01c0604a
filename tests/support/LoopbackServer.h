#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// A small HTTP server on this machine. Each answer is the whole text that goes over the wire, so that a test can also
// send half of one; the connection closes behind it.
class LoopbackServer {
public:
    struct Request {
        std::string Line;     // "GET /path HTTP/1.1"
        std::string Headers;  // each line "\nname: value" with the name in lower case
        std::string Body;

        bool Has(std::string_view header) const {
            return Headers.find("\n" + std::string(header)) != std::string::npos;
        }
    };

    // Without an answer the client waits for as long as it likes. Called on the server's thread.
    using Answer = std::function<std::optional<std::string>(const Request&)>;

    explicit LoopbackServer(Answer answer);
    ~LoopbackServer();

    std::string Url(std::string_view path) const;  // "http://127.0.0.1:..." and the path

    // An answer with its length, after headers such as "ETag: 1\r\n".
    static std::string Ok(std::string_view body, std::string_view headers = {}, std::string_view status = "200 OK");

private:
    struct Content;
    std::unique_ptr<Content> _content;
};
