#pragma once

#include <functional>
#include <type_traits>
#include <utility>

#include "engine/objects/Ref.h"

namespace engine {

// `call`, or an operation of `owner`, for as long as the owner exists. Later calls are passed over.
template <class Owner, class Call>
auto Tied(Owner& owner, Call call) {
    if constexpr (std::is_member_function_pointer_v<Call>) {
        return Tied(owner, std::bind_front(call, &owner));
    } else {
        return [ life = Ref<Referable>(&owner), call = std::move(call) ]<class... Arguments>(
            const Arguments&... arguments) mutable requires std::is_invocable_v<Call&, const Arguments&...> {
            if (life)
                call(arguments...);
        };
    }
}
}
