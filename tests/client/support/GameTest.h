#pragma once

#include <memory>
#include <string>

#include "start/GameManager.h"
#include "tests/support/TestApp.h"
#include "testservers/GameServer.h"

// The client and the game server beside it, both stepped by the test.
class GameTest : public testing::Test {
protected:
    ~GameTest() override;
    static void TearDownTestSuite();

    void Start(std::string title);  // what the title scene holds, as a document's text
    void Start();                   // nothing but the manager

    // The player "p1" signs in and comes to the island; false when he doesn't get there.
    bool Enter(std::vector<GameManager::Address> radiotowers = {});
    std::string failure;  // why the server did not let him in

    // Steps both until that is so; false when it takes too long.
    bool Until(const std::function<bool()>& isDone);
    virtual void PollServers();

    static GameManager& Manager() { return *GameManager::Instance(); }

    TestApp app;
    std::unique_ptr<TestServers::GameServer> server = std::make_unique<TestServers::GameServer>();
};
