// Runs every server that the client needs, on this machine:
//
//   testservers [first of three ports, 7000] [tile on which players appear, such as 72,34]

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <thread>

#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "testservers/ChatServer.h"
#include "testservers/GameServer.h"
#include "testservers/Gateway.h"

using engine::Concat;

// The gateway takes the given port, the game server the next and the chat server the one after:
// 7000, 7001 and 7002 by default. All three run in turn on this thread, so what they share needs
// no locks.
int main(int count, char** arguments) {
    const int port = count > 1 ? std::atoi(arguments[1]) : 7000;
    try {
        TestServers::Gateway gateway(port);
        TestServers::GameServer game(port + 1);
        TestServers::ChatServer chat(port + 2);
        // The servers work on the same society and tribes, so what one changes the others see at
        // their next poll.
        chat.Society = gateway.Society = game.Society;
        gateway.Tribes = game.Tribes;
        gateway.Society = game.Society;
        gateway.Chronicle = game.Chronicle;
        // "72,34" sets x to 72 and y to 34. It is early enough here, since animals look up the
        // entry point only when polled.
        if (count > 2)
            std::sscanf(arguments[2], "%d,%d", &game.EntryPoint.x, &game.EntryPoint.y);
        // These references stay valid because all servers live until the end of this block.
        game.FindCharacter = [&gateway](const std::string& playerId) { return gateway.CharacterOf(playerId); };
        gateway.LookOf = [&game](const std::string& playerId) { return game.LookOf(playerId); };
        game.FindAccount = [&gateway](const std::string& playerId) { return gateway.AccountWith(playerId); };
        game.FindLocale = [&gateway](const std::string& session) { return gateway.LocaleOf(session); };
        gateway.GameServers = {Concat("127.0.0.1:", game.Port())};
        gateway.ChatServers = {Concat("127.0.0.1:", chat.Port())};
        engine::Log::Info(Concat("Clusters at ", gateway.Url("/clusters"), ", game server on port ", game.Port(),
                                 ", chat server on port ", chat.Port()));
        // Ends only by an exception. The pause keeps the loop from using up a processor.
        for (;;) {
            gateway.Poll();
            game.Poll();
            chat.Poll();
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
    } catch (const std::exception& error) {
        engine::Log::Error(Concat("The test servers can't run from port ", port, " on: ", error.what()));
        return EXIT_FAILURE;
    }
}
