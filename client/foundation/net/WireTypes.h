/*
 * Ties the client's value types to the forms that describe them to the engine's reflection. The
 * forms are declared in `net`; a specialisation of `TypeMaker` in `engine` passes the matching one
 * on when a type is made.
 */
#pragma once

// How the client's own value types travel. Every source file that lists the fields of messages includes this.

#include "core/Gauge.h"
#include "core/Point2.h"
#include "core/WorldPosition.h"
#include "engine/math/VectorTypes.h"
#include "engine/types/Reflect.h"
#include "net/Money.h"
#include "net/ServerText.h"

namespace net {
extern const engine::CustomForm Point2Form;
extern const engine::CustomForm ChunkPointForm;
extern const engine::CustomForm WorldPositionForm;
extern const engine::CustomForm MoneyForm;
extern const engine::CustomForm GaugeForm;
extern const engine::CustomForm OptionalGaugeForm;
extern const engine::CustomForm ServerTextForm;
extern const engine::CustomForm OptionalServerTextForm;
extern const engine::CustomForm BitsForm;
}

namespace engine {

// `#T` passes the type's name as written, so `GaugePtr` goes in as "GaugePtr". A type with a bare
// comma, such as a map, would split into two macro arguments.
#define NET_CUSTOM_TYPE(T, form)                                              \
    template <>                                                               \
    struct TypeMaker<T> {                                                     \
        static constexpr Type Make() { return MakeCustom<T>(#T, net::form); } \
    };
// These specialisations must be seen before `TypeMaker` is first instantiated for the same type,
// or the program is ill-formed.
NET_CUSTOM_TYPE(Point2, Point2Form)
NET_CUSTOM_TYPE(ChunkPoint, ChunkPointForm)
NET_CUSTOM_TYPE(WorldPosition, WorldPositionForm)
NET_CUSTOM_TYPE(Money, MoneyForm)
NET_CUSTOM_TYPE(ServerText, ServerTextForm)
NET_CUSTOM_TYPE(OptionalServerText, OptionalServerTextForm)
NET_CUSTOM_TYPE(GaugePtr, GaugeForm)
NET_CUSTOM_TYPE(OptionalGaugePtr, OptionalGaugeForm)
NET_CUSTOM_TYPE(std::vector<bool>, BitsForm)
#undef NET_CUSTOM_TYPE
}
