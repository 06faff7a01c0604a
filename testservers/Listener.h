#pragma once

#include <functional>
#include <limits>
#include <memory>

namespace TestServers {

class Wire;

// Takes the clients that call on this machine, through a network that is as slow as a test wants it.
class Listener {
public:
    explicit Listener(int port);  // 0 takes any free port
    ~Listener();

    int Port() const;

    // The network between: seconds for each lot of bytes, either way, and how many bytes it takes at a time.
    std::function<double()> Latency = [] { return 0.0; };
    std::size_t LargestPiece = std::numeric_limits<std::size_t>::max();

protected:
    std::unique_ptr<Wire> Accept();  // null when nobody calls

private:
    struct Sockets;
    const std::unique_ptr<Sockets> _sockets;
};
}
