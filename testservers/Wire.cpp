/*
 * Carries bytes between a socket and two queues that hold them back for the listener's latency.
 * Receive reads all that the socket has and hands out what is due; Send only queues, and Flush
 * does the writing, so it has to be called again and again. The socket must be non-blocking, or
 * reading would wait.
 */
#include "testservers/Wire.h"

#include <array>
#include <limits>

#include "testservers/Listener.h"

namespace TestServers {

Wire::Wire(const Listener& listener, std::shared_ptr<asio::io_context> context, asio::ip::tcp::socket socket)
    : _listener(listener), _context(std::move(context)), _socket(std::move(socket)) {}

void Wire::Close() {
    std::error_code ignored;
    _socket.close(ignored);
}

void Wire::CloseBehind() {
    _closesBehind = true;
}

std::vector<std::uint8_t> Wire::Receive() {
    std::array<std::uint8_t, 65'536> buffer;
    std::error_code error;
    while (IsOpen()) {
        const std::size_t size = _socket.read_some(asio::buffer(buffer), error);
        if (error == asio::error::would_block)
            break;
        // The end of the stream counts as an error, too. What came before it is still handed out
        // below.
        if (error)
            Close();
        else
            _incoming.Put(std::span(buffer).first(size), _listener.Latency());
    }
    return _incoming.Take(std::numeric_limits<std::size_t>::max());
}

void Wire::Send(std::span<const std::uint8_t> bytes, double delay) {
    _outgoing.Put(bytes, _listener.Latency() + delay);
}

void Wire::Flush() {
    const std::vector<std::uint8_t> due = _outgoing.Take(_listener.LargestPiece);
    _unsent.insert(_unsent.end(), due.begin(), due.end());
    if (!IsOpen())
        return;
    if (!_unsent.empty()) {
        std::error_code error;
        const std::size_t size = _socket.write_some(asio::buffer(_unsent), error);
        // The socket may take only a part: of 1000 bytes it takes 600, and the other 400 go first
        // next time.
        _unsent.erase(_unsent.begin(), _unsent.begin() + static_cast<std::ptrdiff_t>(size));
        if (error && error != asio::error::would_block)
            Close();
    }
    // Bytes in _outgoing are still waiting for their time, so an empty _unsent alone isn't the
    // end.
    if (_closesBehind && _unsent.empty() && _outgoing.IsEmpty())
        Close();
}
}
