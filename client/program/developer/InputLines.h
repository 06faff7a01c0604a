#pragma once

#include <memory>
#include <string>

// Lines that come on the standard input while the program runs.
class InputLines {
public:
    InputLines();

    std::string Take();  // the next one; empty while there is none

private:
    struct Queue;
    std::shared_ptr<Queue> _queue;  // the reader may wait for a line longer than the program runs
};
