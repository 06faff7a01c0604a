// Runs every server that the client needs, on this machine.

#include <chrono>
#include <thread>

#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "testservers/ChatServer.h"
#include "testservers/GameServer.h"
#include "testservers/Gateway.h"

int main() {
    TestServers::Gateway gateway(7000);
    TestServers::GameServer game(7001);
    TestServers::ChatServer chat(7002);
    gateway.GameServers = {engine::Concat("127.0.0.1:", game.Port())};
    gateway.ChatServers = {engine::Concat("127.0.0.1:", chat.Port())};
    engine::Log::Info(engine::Concat("Clusters at ", gateway.Url("/clusters"), ", game server on port ", game.Port(),
                                     ", chat server on port ", chat.Port()));
    for (;;) {
        gateway.Poll();
        game.Poll();
        chat.Poll();
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
}
