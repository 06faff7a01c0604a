#pragma once

#include <memory>

namespace Yaml {
struct Emotions;
}

namespace Logic::Social {

// The emoticons and motions that a player can express himself with.
class Emotional {
public:
    void Init(std::shared_ptr<const Yaml::Emotions> emotions) { _emotions = std::move(emotions); }

private:
    std::shared_ptr<const Yaml::Emotions> _emotions;
};
}
