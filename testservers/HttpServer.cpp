/*
 * Serves HTTP/1.1 with one request to a connection, driven by repeated calls of Poll. Poll takes
 * in new connections, gathers their bytes and hands them to Serve, which cuts out a whole request,
 * lets Answer find the handler with the longest matching path and has Write turn the reply into
 * text. Handlers run inside Poll, so a slow one holds up the other visitors. Troubles handed to
 * Make spoil chosen answers on the way out, to try out how a client copes.
 */
#include "testservers/HttpServer.h"

#include <algorithm>
#include <charconv>
#include <ctime>
#include <stdexcept>

#include <zlib.h>

#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/text/Hash128.h"
#include "engine/types/Reflect.h"
#include "testservers/Wire.h"

using engine::Concat;

namespace TestServers {

REFLECT_MEMBER_ENUM(HttpServer, Fault, Away, Slow, Broken, CutOff, Status)
REFLECT(HttpServer::Trouble, What, Path, Times, Every, Seconds, Code)

namespace {

constexpr std::size_t MostRequestBytes = 10'000'000;

// As it stands in addresses and forms.
std::string Decode(std::string_view text) {
    std::string decoded;
    for (std::size_t at = 0; at < text.size(); ++at) {
        unsigned char byte = 0;
        // Both hex digits must be there and valid, otherwise the percent sign is kept as it is:
        // "%41" becomes "A", "%4" and "%zz" stay unchanged.
        if (text[at] == '%' && at + 2 < text.size() &&
            std::from_chars(&text[at + 1], &text[at + 1] + 2, byte, 16).ptr == &text[at + 1] + 2) {
            decoded += static_cast<char>(byte);
            at += 2;
        } else {
            decoded += text[at] == '+' ? ' ' : text[at];
        }
    }
    return decoded;
}

// What stands before the mark, which goes with it.
std::string_view CutAt(std::string_view& text, std::string_view mark) {
    // Without the mark, all of the text is the front and nothing is left, which is what ends the
    // loops of the callers.
    const std::size_t end = text.find(mark);
    const std::string_view front = text.substr(0, end);
    text.remove_prefix(end == std::string_view::npos ? text.size() : end + mark.size());
    return front;
}

void AddFields(HttpServer::Request& request, std::string_view fields) {
    while (!fields.empty()) {
        // Splits before decoding, so that an encoded "&" stays within its value:
        // "name=a%26b&page=2" gives "a&b" and "2". A field without "=" gets an empty value, and a
        // repeated name keeps the last one.
        std::string_view field = CutAt(fields, "&");
        std::string name = Decode(CutAt(field, "="));
        request.Fields[std::move(name)] = Decode(field);
    }
}

// Takes the first request off the text once it is whole.
std::optional<HttpServer::Request> TakeRequest(std::string& received) {
    const std::size_t headSize = received.find("\r\n\r\n");
    // Checked even while the request is incomplete, so a client can't make the buffer grow without
    // end. Poll catches the error and closes the connection.
    if (received.size() > MostRequestBytes)
        throw std::length_error("the request is too long");
    if (headSize == std::string::npos)
        return std::nullopt;

    std::string_view head = std::string_view(received).substr(0, headSize);
    std::string_view line = CutAt(head, "\r\n");
    HttpServer::Request request{.Method = std::string(CutAt(line, " "))};
    while (!head.empty()) {
        std::string_view value = CutAt(head, "\r\n");
        const std::string_view name = CutAt(value, ":");
        // A value of nothing but spaces has no first other character, hence the min, which leaves
        // it empty.
        value.remove_prefix(std::min(value.find_first_not_of(' '), value.size()));
        request.Headers.push_back({std::string(name), std::string(value)});
    }
    const std::string length = request.Header("Content-Length");
    // A length that isn't a number makes stoul throw, which ends the connection in Poll.
    const std::size_t bodySize = length.empty() ? 0 : std::stoul(length);
    const std::string_view rest = std::string_view(received).substr(headSize + 4);
    // The text is left untouched until the body has arrived, so the next attempt reads the head
    // again from the start.
    if (rest.size() < bodySize)
        return std::nullopt;

    std::string_view address = CutAt(line, " ");
    // The query is cut off before decoding, so an encoded question mark stays part of the path.
    request.Path = Decode(CutAt(address, "?"));
    AddFields(request, address);
    request.Body = rest.substr(0, bodySize);
    // Form fields land in the same map as those of the address and replace them where names are
    // equal.
    if (request.Header("Content-Type").starts_with("application/x-www-form-urlencoded"))
        AddFields(request, request.Body);
    // Has to come last, since the views above point into this text.
    received.erase(0, headSize + 4 + bodySize);
    return request;
}

std::string Compress(std::string_view text) {
    z_stream stream{};
    // The largest window, 15 bits, plus the 16 by which zlib is told to write a gzip header.
    constexpr int GzipFormat = 15 + 16;
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, GzipFormat, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::bad_alloc();
    // Room for the worst case, so one call of deflate with Z_FINISH can finish the work; the
    // surplus is cut off afterwards.
    std::string packed(deflateBound(&stream, text.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(text.data()));
    stream.avail_in = static_cast<uInt>(text.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

std::string HttpDate(std::time_t time) {
    char text[40];
    std::tm parts{};
    return {text, std::strftime(text, sizeof(text), "%a, %d %b %Y %H:%M:%S GMT", gmtime_r(&time, &parts))};
}

std::string_view Message(int status) {
    switch (status) {
        case 200:
            return "OK";
        case 304:
            return "Not Modified";
        case 401:
            return "Unauthorized";
        case 404:
            return "Not Found";
        case 503:
            return "Service Unavailable";
        default:
            // Covers codes such as 400 and 409; clients go by the number, not by this text.
            return status < 400 ? "Fine" : "Trouble";
    }
}

// The whole answer as it goes over the wire.
std::string Write(const HttpServer::Request& request, HttpServer::Reply reply) {
    std::string headers = "Connection: close\r\nVary: Accept-Encoding\r\n";
    if (reply.Status == 200 && reply.ModifiedAt) {
        // Made from the uncompressed body, so it is the same with and without gzip, and changes
        // with the content even if the date doesn't.
        const std::string tag = Concat('"', engine::Hash128::Of(reply.Body).Text(), '"');
        const std::string date = HttpDate(*reply.ModifiedAt);
        headers += Concat("ETag: ", tag, "\r\nLast-Modified: ", date, "\r\nCache-Control: no-cache\r\n");
        const std::string askedTag = request.Header("If-None-Match");
        // A tag from the client decides alone; the date counts only without one, and has to be the
        // very text sent before.
        if (askedTag.empty() ? request.Header("If-Modified-Since") == date : askedTag == tag)
            reply = {.Status = 304, .Body = {}};
    } else {
        headers += "Cache-Control: no-store\r\n";
    }
    if (reply.Status != 304) {
        headers += Concat("Content-Type: ", reply.Type, "\r\n");
        if (request.Header("Accept-Encoding").find("gzip") != std::string::npos) {
            reply.Body = Compress(reply.Body);
            headers += "Content-Encoding: gzip\r\n";
        }
        // Counted after compression, as it must give the bytes that really follow.
        headers += Concat("Content-Length: ", reply.Body.size(), "\r\n");
    }
    return Concat("HTTP/1.1 ", reply.Status, " ", Message(reply.Status), "\r\n", headers, "\r\n", reply.Body);
}
}

std::string HttpServer::Request::Header(std::string_view name) const {
    // A missing header and an empty one look the same to the caller.
    const std::string* value = engine::FindHeader(Headers, name);
    return value ? *value : std::string();
}

std::string HttpServer::Request::Field(std::string_view name) const {
    const auto found = Fields.find(name);
    return found == Fields.end() ? std::string() : found->second;
}

struct HttpServer::Visitor {
    std::unique_ptr<TestServers::Wire> Wire;
    std::string Received;
};

HttpServer::HttpServer(int port) : Listener(port) {}
// Stands here, behind Visitor, because destroying the list of visitors needs the complete type.
HttpServer::~HttpServer() = default;

void HttpServer::On(std::string path, std::function<Reply(const Request&)> answer) {
    // A second answer for the same path replaces the first.
    _answers[std::move(path)] = std::move(answer);
}

void HttpServer::Make(Trouble trouble) {
    _troubles.push_back({std::move(trouble)});
}

std::string HttpServer::Url(std::string_view path) const {
    return Concat("http://127.0.0.1:", Port(), path);
}

void HttpServer::Poll() {
    while (auto wire = Accept())
        _visitors.push_back(std::make_unique<Visitor>(Visitor{std::move(wire), {}}));
    for (const auto& visitor : _visitors) {
        // Each visitor has its own try, so a request that can't be read costs only its own
        // connection.
        try {
            const std::vector<std::uint8_t> bytes = visitor->Wire->Receive();
            visitor->Received.append(bytes.begin(), bytes.end());
            Serve(*visitor);
        } catch (const std::exception&) {
            engine::Log::CurrentException("A web request can't be read");
            visitor->Wire->Close();
        }
        visitor->Wire->Flush();
    }
    // Closed connections are removed after the loop, which must not lose elements while it runs.
    std::erase_if(_visitors, [](const auto& visitor) { return !visitor->Wire->IsOpen(); });
}

void HttpServer::Serve(Visitor& visitor) {
    const std::optional<Request> request = TakeRequest(visitor.Received);
    if (!request)
        return;
    Asked.push_back(Concat(request->Method, " ", request->Path));
    const std::optional<Trouble> trouble = TakeTrouble(request->Path);
    const auto isMade = [&](Fault fault) { return trouble && trouble->What == fault; };
    if (isMade(Fault::Away))
        return visitor.Wire->Close();

    // With a made-up status the handler isn't run, so nothing changes on the server. With Slow,
    // Broken and CutOff it does its work, and only the answer suffers.
    Reply reply = isMade(Fault::Status) ? Reply{.Status = trouble->Code, .Body = {}} : Answer(*request);
    // Halved before Write counts it, so the length is right and the client gets a complete
    // transfer of half a content.
    if (isMade(Fault::Broken))
        reply.Body.resize(reply.Body.size() / 2);
    if (isMade(Fault::Broken) || isMade(Fault::CutOff))
        reply.ModifiedAt.reset();  // a client who knows the answer is to get it all the same
    std::string text = Write(*request, std::move(reply));
    // Cut after Write, halfway between the end of the head and the end of the text, so less
    // arrives than Content-Length promises. With the head ending at 200 and 1000 bytes in all, 600
    // are sent.
    if (isMade(Fault::CutOff))
        text.resize((text.size() + text.find("\r\n\r\n")) / 2);
    visitor.Wire->Send(std::span(reinterpret_cast<const std::uint8_t*>(text.data()), text.size()),
                       isMade(Fault::Slow) ? trouble->Seconds : 0);
    visitor.Wire->CloseBehind();
}

HttpServer::Reply HttpServer::Answer(const Request& request) const {
    const std::function<Reply(const Request&)>* answer = nullptr;
    std::size_t longest = 0;
    for (const auto& [path, candidate] : _answers)
        if (request.Path.starts_with(path) && path.size() > longest) {
            answer = &candidate;
            longest = path.size();
        }
    return answer ? (*answer)(request) : Reply{.Status = 404, .Body = {}};
}

std::optional<HttpServer::Trouble> HttpServer::TakeTrouble(const std::string& path) {
    // Counts while it searches: a matching trouble that isn't due yet notes the request, and those
    // behind the one found don't. With Every at 3, two requests pass and the third is struck.
    const auto found = std::find_if(_troubles.begin(), _troubles.end(), [&](Coming& coming) {
        return path.starts_with(coming.Trouble.Path) && ++coming.Passed >= coming.Trouble.Every;
    });
    if (found == _troubles.end())
        return std::nullopt;
    found->Passed = 0;
    // Copied before it may be erased, and before Times is counted down.
    const Trouble trouble = found->Trouble;
    // Times at 0 means without end, but only if some requests get through in between. With Every
    // at 1 or less it strikes once and is gone, while Times at 3 strikes three times.
    const bool isLasting = trouble.Times == 0 && trouble.Every > 1;
    if (!isLasting && --found->Trouble.Times <= 0)
        _troubles.erase(found);
    return trouble;
}
}
