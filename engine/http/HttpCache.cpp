/*
 * Stores each answer in a file named by the hash of its address: one line of JSON for the Head,
 * then the body as it came. Keep writes such a file and Find reads it back, and both run the
 * request's headers through HashAsked, so an answer is found again only by a request that agrees
 * in the headers named by "Vary". What Find returns still has to be confirmed by the server with
 * its Questions. The files are the only state besides the folder's path.
 */
#include "engine/http/HttpCache.h"

#include <stdexcept>

#include "engine/files/FolderLimit.h"
#include "engine/files/WholeFile.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/text/Hash128.h"
#include "engine/types/Json.h"
#include "engine/types/Reflect.h"

namespace engine {

namespace {
// What stands in the first line of a cached file; the body follows.
struct Head {
    int Status = 0;
    std::string Message;
    HttpHeaders Headers;
    std::string Asked;  // hash of the request's headers on which the answer depends
    std::string Body;   // hash of the body, which tells a damaged file
    REFLECTED
};
REFLECT(Head, Status, Message, Headers, Asked, Body)

// Of those request headers that the answer names in "Vary".
std::string HashAsked(const HttpHeaders& answered, const HttpHeaders& asked) {
    // Without "Vary" the result is the same for every request, so such an answer fits whatever
    // headers are sent.
    const std::string* vary = FindHeader(answered, "Vary");
    if (!vary)
        return {};
    std::string values;
    std::string_view names = *vary;
    while (!names.empty()) {
        // For "Accept-Encoding, Accept-Language" the first name ends at 15. The blank after the
        // comma then gives an end of 0, which is skipped as an empty name.
        const std::size_t end = std::min(names.find_first_of(", "), names.size());
        if (const std::string* value = end ? FindHeader(asked, names.substr(0, end)) : nullptr)
            values += Concat(names.substr(0, end), ":", *value, "\n");
        names.remove_prefix(std::min(end + 1, names.size()));
    }
    return Hash128::Of(values).Text();
}
}

HttpCache::HttpCache(std::filesystem::path folder, std::uintmax_t mostBytes) : _folder(std::move(folder)) {
    // The size is limited here alone; Keep doesn't check it. The member is used because the
    // parameter has been moved from.
    LimitFolder(_folder, mostBytes);
}

std::filesystem::path HttpCache::FileOf(const std::string& url) const {
    // There is one file per address, so an answer for other "Vary" headers replaces the earlier
    // one.
    return _folder / Hash128::Of(url).Text();
}

std::optional<HttpCache::Kept> HttpCache::Find(const std::string& url, const HttpHeaders& asked) const {
    const std::filesystem::path file = FileOf(url);
    std::optional<std::string> content = ReadFile(file);
    if (!content)
        return {};
    Head head;
    // Without a line break the whole content counts as the head and the body is empty.
    const std::size_t headEnd = std::min(content->find('\n'), content->size());
    try {
        ReadJson(Head::Reflection, JsonDocument(content->substr(0, headEnd)).Root(), &head);
    } catch (const JsonError&) {
        return {};
    }
    content->erase(0, headEnd + 1);
    // The stored answer's own "Vary" tells which of the new request's headers to compare.
    if (Hash128::Of(*content).Text() != head.Body || HashAsked(head.Headers, asked) != head.Asked)
        return {};

    MarkUsed(file);
    Kept kept;
    // The questions are copied out first, since tag and date point into the headers that are moved
    // below.
    if (const std::string* tag = FindHeader(head.Headers, "ETag"))
        kept.Questions.push_back({"If-None-Match", *tag});
    if (const std::string* date = FindHeader(head.Headers, "Last-Modified"))
        kept.Questions.push_back({"If-Modified-Since", *date});
    kept.Response = {head.Status, std::move(head.Message), std::move(head.Headers), std::move(*content), true};
    return kept;
}

void HttpCache::Keep(const std::string& url, const HttpHeaders& asked, const HttpResponse& response) const {
    const std::string* control = FindHeader(response.Headers, "Cache-Control");
    const std::string* vary = FindHeader(response.Headers, "Vary");
    const bool hasVersion = FindHeader(response.Headers, "ETag") || FindHeader(response.Headers, "Last-Modified");
    // An answer without a version could never be confirmed, and "Vary: *" says that no later
    // request is sure to match.
    if (!hasVersion || (control && control->find("no-store") != std::string::npos) || (vary && *vary == "*"))
        return;

    const Head head{response.Status, response.Message, response.Headers, HashAsked(response.Headers, asked),
                    Hash128::Of(response.Body).Text()};
    // A failed write costs only the cached copy: it is logged, and the caller goes on with its
    // answer.
    try {
        ReplaceFile(FileOf(url), Concat(WriteJson(Head::Reflection, &head), "\n", response.Body));
    } catch (const std::runtime_error& error) {
        Log::Warning(Concat("An answer is not kept: ", std::string_view(error.what())));
    }
}
}
