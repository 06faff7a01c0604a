/*
 * Describes bound calls and signals to the type table at compile time. A signal appears as a
 * record with the single field Bound, so callbacks added in code are no part of its description.
 * When JSON is read, the custom form hands over to ReadBoundCalls, which fills that field.
 */
#pragma once

// The type-table entry of signals, for source files: a component lists a signal as a field, documents bind it with
// "on": { "Finished": "@player.OnFinishTweener" }.

#include "engine/events/Signal.h"
#include "engine/objects/ReflectComponent.h"

namespace engine {

template <>
struct TypeMaker<BoundCall> {
    static constexpr Field Fields[] = {MakeField("Target", offsetof(BoundCall, Target), TypeOf<Ref<SceneObject>>()),
                                       MakeField("Operation", offsetof(BoundCall, Operation), TypeOf<std::string>())};
    static constexpr Type Make() {
        Type type = MakePlain(Kind::Record, sizeof(BoundCall), "BoundCall");
        type.Fields = Fields;
        return type;
    }
};

void ReadBoundCalls(const rapidjson::Value& json, std::vector<BoundCall>& calls, const JsonOptions& options);

template <class... Arguments>
struct TypeMaker<Signal<Arguments...>> {
    using Self = Signal<Arguments...>;
    static constexpr Field Fields[] = {MakeField("Bound", offsetof(Self, Bound), TypeOf<std::vector<BoundCall>>())};
    // Needed because the JSON is a text or a list of texts, not an object with a key "Bound". The
    // void pointer has to point to a signal with exactly these Arguments.
    static constexpr CustomForm Form{
        .ReadJson = [](const rapidjson::Value& json, void* value, const JsonOptions& options) {
            ReadBoundCalls(json, static_cast<Self*>(value)->Bound, options);
        }};
    static constexpr Type Make() {
        Type type = MakePlain(Kind::Record, sizeof(Self), "Signal");
        type.Fields = Fields;
        type.Custom = &Form;
        return type;
    }
};
}
