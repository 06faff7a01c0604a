#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/ResourceSingleton.h"
#include "engine/math/Rect.h"
#include "engine/types/Reflected.h"

namespace engine {
class Material;
}

// Which part of which picture shows the face of somebody in the story.
class PortraitMap : public ResourceSingleton<PortraitMap> {
public:
    static constexpr std::string_view ResourcePath = "portrait_map";

    struct PortraitMaterial {
        std::string Key;
        std::shared_ptr<engine::Material> Material;
        REFLECTED
    };
    struct Portrait {
        std::string Id;
        std::string Material;           // the key of one
        engine::Rect Rect{0, 0, 1, 1};  // as fractions of its picture
        REFLECTED
    };

    // False, with neither of them, when there is no such portrait or it has no material.
    static bool TryGet(std::string_view id, std::shared_ptr<engine::Material>& mat, engine::Rect& rect);
    const Portrait* GetPortrait(std::string_view id) const;  // of several, the last one counts
    const PortraitMaterial* GetMaterial(std::string_view key) const;

    REFLECTED

private:
    std::vector<PortraitMaterial> _materials;
    std::vector<Portrait> _portraits;
};
