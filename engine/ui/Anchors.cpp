/*
 * Turns the JSON form of a rectangle's anchors into AnchorSide values. The table entry for Anchors
 * lists the sides as fields and also carries ReadAnchors as its JSON form. That reader resolves
 * the shared "to" once, then copies it into each side that the document names.
 */
#include "engine/ui/Anchors.h"

#include <utility>

#include <rapidjson/document.h>

#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "engine/ui/RectBase.h"
#include "engine/ui/UiTypes.h"

namespace engine::ui {

REFLECT_ENUM(AnchorMode, OnEnable, EveryFrame)
REFLECT(AnchorSide, Target, IsToScreen, Relative, Absolute)

bool AnchorSide::IsSet() const {
    return IsToScreen || Target;
}

// Also clears IsToScreen, so a null target leaves the side free.
void AnchorSide::Set(SceneObject* target, float relative, int absolute) {
    *this = {target, false, relative, absolute};
}

namespace {

void ReadAnchors(const rapidjson::Value& json, void* value, const JsonOptions& options) {
    if (!json.IsObject())
        throw JsonError("expected an object with \"to\" and the sides");
    auto& anchors = *static_cast<Anchors*>(value);
    const std::pair<std::string_view, AnchorSide*> sides[] = {
        {"left", &anchors.Left}, {"bottom", &anchors.Bottom}, {"right", &anchors.Right}, {"top", &anchors.Top}};

    // Found before the loop, since a side may stand ahead of "to" in the document.
    AnchorSide to;
    const auto target = json.FindMember("to");
    if (target == json.MemberEnd())
        throw JsonError("anchors need \"to\"");
    if (target->value == "screen")
        to.IsToScreen = true;
    else
        ReadJson(TypeOf<Ref<SceneObject>>(), target->value, &to.Target, options);

    for (const auto& member : json.GetObject()) {
        const std::string_view key(member.name.GetString(), member.name.GetStringLength());
        const auto found =
            std::find_if(std::begin(sides), std::end(sides), [&](const auto& s) { return s.first == key; });
        if (found == std::end(sides)) {
            if (key != "to")
                throw JsonError(Concat('"', key, "\" is no side"));
            continue;
        }
        AnchorSide& side = *found->second;
        // Replaces the whole side, so nothing of its earlier value remains. Sides that are not
        // named keep what they held.
        side = to;
        if (member.value.IsArray()) {
            Vec2 place;
            ReadJson(TypeOf<Vec2>(), member.value, &place, options);
            side.Relative = place.x;
            // The cast drops the fraction: [0.5, -10.7] gives Relative 0.5 and Absolute -10.
            side.Absolute = static_cast<int>(place.y);
        } else {
            // "right": -40 becomes Relative 1, Absolute -40, which is 40 units inside the right
            // edge; "left": 40 becomes 0 and 40.
            side.Relative = key == "right" || key == "top" ? 1.0f : 0.0f;
            ReadJson(TypeOf<int>(), member.value, &side.Absolute, options);
        }
    }
}

constexpr CustomForm AnchorsForm{.ReadJson = ReadAnchors};
}

struct Anchors::Listing {
    using Self = Anchors;
    static constexpr Field Fields[] = {ENGINE_EACH(ENGINE_FIELD, Left, Bottom, Right, Top)};
    static constexpr Type Make() {
        Type type = MakeRecord<Anchors>("Anchors", Fields);
        type.Custom = &AnchorsForm;
        return type;
    }
};
constinit const Type Anchors::Reflection = Anchors::Listing::Make();
}
