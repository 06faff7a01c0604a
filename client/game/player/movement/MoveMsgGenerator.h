#pragma once

#include <string>
#include <vector>

#include "messages/entities/Movement.h"

// Writes down how the player's avatar moves. The avatar is shown from these notes, as others see it, and the game
// server gets them twice a second.
class MoveMsgGenerator {
public:
    // One frame. `addMove` tells that the avatar moves or turns; without it nothing is noted unless `force` is set.
    void UpdateCurrentLocation(bool addMove, const Messages::Location& location, bool movedByUserInput, bool force);
    void UpdateCurrentRootmotionDelta(const Messages::Location& location);
    void MotionChanged(std::string motionName, float playbackRate, std::uint8_t motionOption);

    void TrySendMoveMessage();  // once a frame; sends when it is time
    void Forget();              // what has not been sent

    static double Now();  // of locations

private:
    void WriteCurrentMovement(std::vector<Messages::Location> path);
    void RequireSend();
    std::vector<Messages::Movement> CompactMovement();

    std::vector<Messages::Movement> _movements;  // written since the last send
    float _nextSendMoveTime = 0;
    bool _sendMoveRequired = false;

    std::string _curMotionName;
    float _curPlaybackRate = 0;
    std::uint8_t _curMotionOption = 0;

    bool _preMove = false;
    Messages::Location _preLocation;  // where the next movement begins
    bool _preLocInitialized = false;
};
