#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>

#include "engine/http/HttpRequest.h"

namespace engine {

// Answers kept on the device. Each is good only once its server has confirmed it, so only those are kept that name a
// version to ask for. One thread at a time.
class HttpCache {
public:
    HttpCache(std::filesystem::path folder, std::uintmax_t mostBytes);

    // An earlier answer to the same request, with the headers that ask the server whether it still holds.
    struct Kept {
        HttpResponse Response;
        HttpHeaders Questions;
    };
    std::optional<Kept> Find(const std::string& url, const HttpHeaders& asked) const;
    void Keep(const std::string& url, const HttpHeaders& asked, const HttpResponse& response) const;

private:
    std::filesystem::path FileOf(const std::string& url) const;

    std::filesystem::path _folder;
};
}
