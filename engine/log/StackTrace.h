#pragma once

#include <string>
#include <vector>

namespace engine {

// Where something happened. Taking one is cheap; naming its places can take a tenth of a second.
class StackTrace {
public:
    static StackTrace Here();

    // Where the exception that is being handled was thrown; for one from elsewhere, the place of this call.
    static StackTrace OfCurrentException();

    bool IsEmpty() const { return _places.empty(); }

    // One line for each call, the innermost first. The same place always gives the same text.
    std::string Text() const;

private:
    std::vector<const void*> _places;
};
}
