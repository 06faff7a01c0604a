/*
 * Brings a request's address into its travelling form once, at construction, and offers the
 * helpers to search headers, wait for the end and take the body.
 */
#include "engine/http/HttpRequest.h"

#include <curl/curl.h>
#include <strings.h>

#include "engine/routines/Routine.h"
#include "engine/types/Reflect.h"

namespace engine {

REFLECT(HttpHeader, Name, Value)

namespace {
// The address with blanks and foreign letters in the form in which they travel. What can't be one stays as it is.
std::string Normalize(const std::string& url) {
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), &curl_url_cleanup);
    // A blank in the path becomes %20, for example.
    if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), CURLU_URLENCODE) != CURLUE_OK)
        return url;
    char* whole = nullptr;
    curl_url_get(parts.get(), CURLUPART_URL, &whole, 0);
    const std::unique_ptr<char, decltype(&curl_free)> owner(whole, &curl_free);
    return whole;
}
}

const std::string* FindHeader(const HttpHeaders& headers, std::string_view name) {
    // The sizes are compared first, as a string_view need not end in a zero and "ETag" must not
    // match a longer name. The result points into the headers and holds only while they stay
    // unchanged.
    for (const HttpHeader& header : headers)
        if (header.Name.size() == name.size() && strncasecmp(header.Name.data(), name.data(), name.size()) == 0)
            return &header.Value;
    return nullptr;
}

HttpRequest::HttpRequest(std::string_view url, HttpMethod method) : Url(Normalize(std::string(url))), Method(method) {}

Wait HttpRequest::Ended() {
    // The condition shares ownership, so the request outlives the wait. It must already belong to
    // a shared_ptr, or shared_from_this throws.
    return Until([request = shared_from_this()] { return request->IsDone(); });
}

std::string HttpRequest::TakeBody() {
    // Moves the body out without a copy; a second call gives an empty string.
    return _response ? std::exchange(_response->Body, {}) : std::string();
}
}
