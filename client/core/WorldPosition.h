#pragma once

// A point on the world's ground, in world units, as the servers send and receive it.
struct WorldPosition {
    float x = 0;
    float y = 0;

    friend bool operator==(const WorldPosition&, const WorldPosition&) = default;
};
