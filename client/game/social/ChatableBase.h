#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/math/Vectors.h"
#include "engine/objects/Ref.h"
#include "player/appearance/PortraitBuilder.h"

class CharacterBehavior;

// Somebody in the world who speaks: who he is and where. He may be gone while his words are still shown.
class ChatableBase {
public:
    using Face = std::optional<PortraitBuilder::Argument>;  // none for a beast

    virtual ~ChatableBase() = default;

    virtual std::string EntityId() const = 0;
    virtual engine::Vec3 ChatterPosition() const = 0;  // in the scene
    virtual bool IsVisible() const = 0;
    virtual Face GetPortraitArgument(PortraitEmotion emotion) const = 0;
    virtual bool IsLocalPlayer() const { return false; }
    virtual std::string ChatterName() const { return {}; }
    virtual bool ChatLineAddible() const { return false; }  // his words stand in the lists of chat, not only over him

    // The speaker of a character; there is only one.
    static std::shared_ptr<ChatableBase> Of(CharacterBehavior& character);
};
