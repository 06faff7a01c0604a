#pragma once

#include "core/Maths.h"
#include "player/PlayerBehavior.h"
#include "tests/client/support/GameTest.h"
#include "testservers/Gateway.h"

// The game as players have it, from the title to the island, with the servers beside it.
class OnTheIsland : public GameTest {
protected:
    OnTheIsland();
    ~OnTheIsland() override;
    void SetUp() override;
    void PollServers() override;
    void Wait(double seconds);
    void LiftCurtain();  // with a tap, as players do; most tests don't mind it

    static PlayerBehavior& Player() { return *PlayerBehavior::LocalPlayer; }
    static engine::Vec3 Place() { return Utils::Maths::Make2D(Player().CurrentPosition()); }
    engine::Vec2 PlaceOnServer() { return server->Places.begin()->second.Position.ToVector2(); }

    TemporaryFolder cache;
    TestServers::Gateway gateway;
};
