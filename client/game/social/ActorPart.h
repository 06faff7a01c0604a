#pragma once

#include <string>

#include "engine/objects/Component.h"

// With which face somebody of a scene speaks.
class ActorPart : public engine::Component {
public:
    int PortraitType() const { return _portraitType; }
    const std::string& PortraitName() const { return _portraitName; }  // of a picture in place of a drawn face

    REFLECTED_COMPONENT(ActorPart)

private:
    int _portraitType = 0;
    std::string _portraitName;
};
