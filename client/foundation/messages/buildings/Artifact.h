#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/buildings/ArtifactState.h"
#include "messages/buildings/Tag.h"
#include "net/Pair.h"
#include "shared/Artifact.h"

namespace Messages {

// What a building looks like: models and textures by the part of the building, decorations and add-ons with a model and
// a colour each.
struct ArtifactDisplay {
    std::string EntityId;
    Shared::Artifact::Condition Condition = Shared::Artifact::Condition::Invalid;
    std::optional<std::string> Color;
    engine::OrderedMap<std::string, std::string> Parts;
    engine::OrderedMap<std::string, std::string> Textures;
    engine::OrderedMap<std::string, Pair<std::string, std::string>> Decorations;
    engine::OrderedMap<std::int32_t, Pair<std::string, std::string>> AddOns;
    std::optional<std::string> Crop;
    std::optional<std::vector<std::uint16_t>> PetEntityTypes;
    std::optional<std::string> Effect;
    std::optional<float> Yaw;
    REFLECTED_MESSAGE(2433)
};

// A building comes into view.
struct AppearArtifact {
    std::string EntityId;
    std::uint16_t EntityType = 0;
    Point2 Tile;
    Point2 Size;
    std::int32_t Height = 0;
    Shared::Artifact::Rotation Rotation = Shared::Artifact::Rotation::Invalid;
    ArtifactDisplay Display;
    Messages::Tags Tags;
    ArtifactState States;
    std::string FounderEntityId;
    REFLECTED_MESSAGE(93)
};
}
