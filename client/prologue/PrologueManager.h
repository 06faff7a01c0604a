#pragma once

// The way of a new player from the train to the shore.
class PrologueManager {
public:
    static inline bool ToBeSkipped = false;  // he has seen it before and goes straight to his new character
};
