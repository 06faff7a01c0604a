/*
 * Holds both connections in static pointers; only the first synchronizes its clock.
 */
#include "net/Connections.h"

using R7Network::Connection;

std::shared_ptr<Connection> Connections::_frontend;
std::shared_ptr<Connection> Connections::_radiotower;

Connection& Connections::Frontend() {
    if (!_frontend)
        _frontend = std::make_shared<Connection>(true);
    return *_frontend;
}

Connection& Connections::Radiotower() {
    if (!_radiotower)
        _radiotower = std::make_shared<Connection>(false);
    return *_radiotower;
}

void Connections::Reset() {
    // Both pointers are emptied before the first Close, and the list keeps the old connections
    // alive until the loop ends.
    for (const auto& connection : {std::exchange(_frontend, {}), std::exchange(_radiotower, {})})
        if (connection)
            connection->Close(false);
}
