/*
 * Turns the text of a document into bound calls, and sends the operation to the target when such a
 * call is made.
 */
#include "engine/events/SignalType.h"

#include <rapidjson/document.h>

#include "engine/objects/Calls.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"

namespace engine {

void BoundCall::operator()() const {
    // A target that is gone is skipped without an error.
    if (Target)
        Send(*Target, Operation);
}

// "@player.OnFinishTweener": a reference to an object and an operation of one of its components; or a list of them.
void ReadBoundCalls(const rapidjson::Value& json, std::vector<BoundCall>& calls, const JsonOptions& options) {
    if (json.IsArray()) {
        for (const auto& element : json.GetArray())
            ReadBoundCalls(element, calls, options);
        return;
    }
    const std::string_view text = json.IsString() ? std::string_view(json.GetString(), json.GetStringLength()) : "";
    // The last point divides: "@player/Arm.Play" gives the target "@player/Arm" and the operation
    // "Play". JSON that is no string becomes an empty text, has no point and so throws below.
    const std::size_t point = text.rfind('.');
    if (!options.References || point == std::string_view::npos)
        throw JsonError("expected an operation such as \"@player.Play\"");
    // Appends, so a list collects its calls in order.
    BoundCall& call = calls.emplace_back();
    call.Operation = text.substr(point + 1);
    const rapidjson::Value target(rapidjson::StringRef(text.data(), static_cast<rapidjson::SizeType>(point)));
    options.References->Resolve(TypeOf<Ref<SceneObject>>(), target, &call.Target);
}
}
