#pragma once

#include <initializer_list>
#include <string_view>
#include <type_traits>

namespace engine {

class Component;
class SceneObject;

// An argument of a call by name: a value and its kind. Texts, whole numbers, other numbers, and truth values are
// converted to what the operation takes.
struct CallArgument {
    enum class Kind { Text, Integer, Number, Truth };
    CallArgument(std::string_view text) : Is(Kind::Text), Text(text) {}
    CallArgument(const char* text) : Is(Kind::Text), Text(text) {}
    CallArgument(bool truth) : Is(Kind::Truth), Integer(truth) {}
    template <class T>
    requires(std::is_integral_v<T> && !std::is_same_v<T, bool>) CallArgument(T number)
        : Is(Kind::Integer), Integer(number) {}
    CallArgument(double number) : Is(Kind::Number), Number(number) {}

    Kind Is;
    std::string_view Text;
    long long Integer = 0;
    double Number = 0;
};

// Calls an operation by its name on every component of the object that lists it. A name that none of them lists is
// logged. The operation may take fewer arguments than are given.
void Send(SceneObject& object, std::string_view name, std::initializer_list<CallArgument> arguments = {});

// The same for the object and all below it; a name that nobody lists is no mistake here.
void Broadcast(SceneObject& object, std::string_view name, std::initializer_list<CallArgument> arguments = {});

// Calls an operation of one component after some seconds of game time, unless it is gone by then.
void SendLater(Component& component, std::string_view name, float seconds);
}
