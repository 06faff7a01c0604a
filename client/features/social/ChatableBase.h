#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/math/Vectors.h"
#include "engine/objects/Ref.h"
#include "prologue/appearance/PortraitBuilder.h"

class CharacterBehavior;

// Somebody in the world who speaks: who he is and where. He may be gone while his words are still shown.
class ChatableBase {
public:
    virtual ~ChatableBase() = default;

    virtual std::string EntityId() const = 0;
    virtual engine::Vec3 ChatterPosition() const = 0;  // in the scene
    virtual bool IsVisible() const { return true; }
    virtual std::string PortraitName() const { return {}; }  // a picture; empty for a drawn face
    // How he looks; none for who has no face.
    virtual std::optional<PortraitBuilder::Argument> GetPortraitArgument(ChatData::PortraitEmotion emotion) const;
    virtual bool IsLocalPlayer() const { return false; }
    virtual std::string ChatterName() const { return {}; }
    virtual bool ChatLineAddible() const { return false; }  // his words stand in the lists of chat, not only over him

    // The speaker of a character; there is only one.
    static std::shared_ptr<ChatableBase> Of(CharacterBehavior& character);
};
