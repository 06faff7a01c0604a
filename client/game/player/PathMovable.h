#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "messages/entities/Movement.h"

class CharacterBehavior;

// Moves one character along paths that say when he is where: those that the server sends, or, for the own player, those
// that he has just walked. Each path begins with a motion.
class PathMovable {
public:
    using Vec3 = engine::Vec3;

    // A place on the path, in the scene.
    struct LocationClient {
        Vec3 ClientPosition{0};
        std::uint8_t Floor = 0;
        float Height = 0;
        float Yaw = 0;
        double Time = 0;
    };

    explicit PathMovable(CharacterBehavior& owner) : _owner(owner) {}

    engine::Signal<const Messages::Movement&> MovementProcessed;  // its time has come
    float Height = 0;                                             // of the present place, above its floor

    // What begins later than the message does, is forgotten. Of what is over already, only the last movement counts.
    void HandleMoveMsg(const Messages::Move& message);
    void HandleMovement(const Messages::Movement& movement, bool isLastMovement);
    void RemoveClientSideMovements();  // the server moves him from now on

    void Process();  // once per frame

    bool HasMovingPath() const;
    Vec3 GetPositionAt(double predictedServerTime) const;
    const std::vector<LocationClient>& PathBuffer() const { return _pathBuffer; }  // still to come, in order

    // Where, and in which motion, somebody is who comes into view with that path.
    static std::optional<Messages::Location> GetLocation(const Messages::Move& message, double time);
    static std::string GetLatestMotionName(const Messages::Move& message);
    static std::string GetInitialMotionName(const Messages::Move& message, double time);

private:
    struct Orientation {
        LocationClient Place;
        std::size_t Point;  // of the buffer, at or before that time
    };

    void ProcessMovementQueue(double now);
    void Begin(const Messages::Movement& movement, double now);
    void ProcessPathBuffer(double now);
    std::optional<Orientation> GetPathOrientation(double time) const;

    CharacterBehavior& _owner;
    std::vector<Messages::Movement> _movementQueue;
    float _rotInterpReserveTime = 0;  // until then he turns smoothly
    Vec3 _initialPos{0};              // when the present movement began
    double _initialTime = 0;
    std::uint8_t _curMotionOption = 0;
    std::string _lastMotionName;
    std::vector<LocationClient> _pathBuffer;
};
