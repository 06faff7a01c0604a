// Runs every server that the client needs, on this machine.

#include <chrono>
#include <thread>

#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "testservers/ChatServer.h"
#include "testservers/GameServer.h"

int main() {
    TestServers::GameServer game(7001);
    TestServers::ChatServer chat(7002);
    engine::Log::Info(engine::Concat("Game server on port ", game.Port(), ", chat server on port ", chat.Port()));
    for (;;) {
        game.Poll();
        chat.Poll();
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
}
