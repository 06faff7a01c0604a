#pragma once

#include <string>

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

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

    // Where the scene's zero lies in the world: the terrain puts it near the player.
    static inline glm::vec3 SceneOrigin{0};

    friend bool operator==(const WorldPosition&, const WorldPosition&) = default;
};
