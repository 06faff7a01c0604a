/*
 * Tells the type table how to print a shared clip, as its name or as nothing when null, and how to
 * copy it by sharing ownership.
 */
#include "engine/animation/ClipAssetType.h"

#include "engine/animation/Clip.h"

namespace engine {

constinit const CustomForm ClipForm{
    .Print =
        [](std::string& text, const void* value) {
            if (const auto& clip = *static_cast<const std::shared_ptr<const Clip>*>(value))
                text += clip->Name;
        },
    .Copy =
        [](void* to, const void* from) {
            *static_cast<std::shared_ptr<const Clip>*>(to) = *static_cast<const std::shared_ptr<const Clip>*>(from);
        }};
}
