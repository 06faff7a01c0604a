#pragma once

#include <string>

#include <glm/fwd.hpp>

// A point on the world's ground, in world units, as the servers send and receive it. A tile measures 200 units.
struct WorldPosition {
    float x = 0;
    float y = 0;  // the world's z

    glm::vec2 ToVector2() const;
    glm::vec3 ToVector3() const;
    std::string ToString() const;

    // The same point where the scene shows it.
    glm::vec3 ToClientPosition() const;
    void SetFromClientPosition(const glm::vec3& scenePosition);

    friend bool operator==(const WorldPosition&, const WorldPosition&) = default;
};
