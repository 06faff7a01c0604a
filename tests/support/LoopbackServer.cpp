#include "tests/support/LoopbackServer.h"

#include <thread>

#include <asio.hpp>

#include "engine/text/Concat.h"

using asio::use_awaitable;
using asio::ip::tcp;
using engine::Concat;

struct LoopbackServer::Content {
    explicit Content(Answer answer) : Reply(std::move(answer)) {
        asio::co_spawn(Context, Accept(), asio::detached);
        Thread = std::thread([this] { Context.run(); });
    }
    ~Content() {
        Context.stop();
        Thread.join();
    }

    asio::awaitable<void> Accept() {
        for (;;)
            asio::co_spawn(Context, Serve(co_await Acceptor.async_accept(use_awaitable)), asio::detached);
    }

    asio::awaitable<void> Serve(tcp::socket socket) {
        std::string text;
        const auto buffer = asio::dynamic_buffer(text);
        const std::size_t headEnd = co_await asio::async_read_until(socket, buffer, "\r\n\r\n", use_awaitable);

        Request request;
        request.Line = text.substr(0, text.find("\r\n"));
        bool isName = true;
        for (const char c : text.substr(request.Line.size(), headEnd - request.Line.size())) {
            isName = c == '\n' || (isName && c != ':');
            if (c != '\r')
                request.Headers += isName ? static_cast<char>(std::tolower(c)) : c;
        }
        const std::size_t length = request.Headers.find("\ncontent-length: ");
        const std::size_t bodySize = length == std::string::npos ? 0 : std::stoul(request.Headers.substr(length + 17));
        if (text.size() < headEnd + bodySize)
            co_await asio::async_read(socket, buffer, asio::transfer_exactly(headEnd + bodySize - text.size()),
                                      use_awaitable);
        request.Body = text.substr(headEnd);

        const std::optional<std::string> answer = Reply(request);
        if (answer)
            co_await asio::async_write(socket, asio::buffer(*answer), use_awaitable);
        else
            Silent.push_back(std::move(socket));
    }

    Answer Reply;
    asio::io_context Context;
    tcp::acceptor Acceptor{Context, tcp::endpoint(asio::ip::address_v4::loopback(), 0)};
    std::vector<tcp::socket> Silent;
    std::thread Thread;
};

LoopbackServer::LoopbackServer(Answer answer) : _content(std::make_unique<Content>(std::move(answer))) {}
LoopbackServer::~LoopbackServer() = default;

std::string LoopbackServer::Url(std::string_view path) const {
    return Concat("http://127.0.0.1:", _content->Acceptor.local_endpoint().port(), path);
}

std::string LoopbackServer::Ok(std::string_view body, std::string_view headers, std::string_view status) {
    return Concat("HTTP/1.1 ", status, "\r\nConnection: close\r\nContent-Length: ", body.size(), "\r\n", headers,
                  "\r\n", body);
}
