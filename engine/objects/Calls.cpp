/*
 * Calls operations of components by name, with arguments converted at run time to the types listed
 * in the type table. Send, Broadcast and SendLater all end in Call, which finds the operation,
 * fills a Converted and passes its pointers on. Since an operation may destroy or change objects,
 * the loops hold Refs and look again after each call. They differ in what an unknown name means:
 * Send and SendLater log it, Broadcast does not.
 */
#include "engine/objects/Calls.h"

#include <charconv>
#include <list>
#include <string>
#include <vector>

#include "engine/log/Log.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"
#include "engine/types/Type.h"

namespace engine {

namespace {

double ToNumber(const CallArgument& argument) {
    if (argument.Is == CallArgument::Kind::Number)
        return argument.Number;
    if (argument.Is != CallArgument::Kind::Text)
        return static_cast<double>(argument.Integer);
    // Text that does not begin with a number stays 0, while "12abc" gives 12.
    double number = 0;
    std::from_chars(argument.Text.data(), argument.Text.data() + argument.Text.size(), number);
    return number;
}

std::string ToText(const CallArgument& argument) {
    switch (argument.Is) {
        case CallArgument::Kind::Text:
            return std::string(argument.Text);
        case CallArgument::Kind::Number:
            return Concat(argument.Number);
        case CallArgument::Kind::Truth:
            return Concat(argument.Integer != 0);
        case CallArgument::Kind::Integer:
            break;
    }
    return Concat(argument.Integer);
}

// The arguments in the types that an operation takes.
class Converted {
public:
    bool Add(const Type& type, const CallArgument& argument) {
        switch (type.Kind) {
            case Kind::String:
                return Keep(_texts.emplace_back(ToText(argument)));
            case Kind::Bool:
                return Keep(*reinterpret_cast<bool*>(&Place(ToNumber(argument) != 0)));
            case Kind::Int32:
                return Keep(*reinterpret_cast<int*>(&Place(static_cast<int>(ToNumber(argument)))));
            case Kind::Float:
                return Keep(*reinterpret_cast<float*>(&Place(static_cast<float>(ToNumber(argument)))));
            case Kind::Double:
                return Keep(*reinterpret_cast<double*>(&Place(ToNumber(argument))));
            case Kind::Enum: {
                // A text is first read as a number, then replaced by the value of the enumerator
                // with that name. So both the name and "2" work, and an unknown name becomes 0.
                std::int64_t number = static_cast<std::int64_t>(ToNumber(argument));
                for (const Enumerator& enumerator : type.Enumerators)
                    if (argument.Is == CallArgument::Kind::Text && enumerator.Name == argument.Text)
                        number = enumerator.Value;
                std::int64_t& place = _numbers.emplace_back();
                WriteEnum(type, &place, number);
                return Keep(place);
            }
            default:
                return false;
        }
    }
    const void* const* Data() const { return _pointers.data(); }

private:
    template <class T>
    std::int64_t& Place(T value) {
        // Each value lies at the start of a 64-bit slot of its own, large enough for every type
        // placed here.
        std::int64_t& place = _numbers.emplace_back();
        *reinterpret_cast<T*>(&place) = value;
        return place;
    }
    template <class T>
    bool Keep(T& value) {
        // Pointers go in the order of the arguments. They stay valid because the values live in
        // lists, which do not move their elements when they grow; a vector would.
        _pointers.push_back(&value);
        return true;
    }

    std::list<std::string> _texts;
    std::list<std::int64_t> _numbers;
    std::vector<const void*> _pointers;
};

const Operation* FindOperation(const Component& component, std::string_view name) {
    // Goes from the class itself up to its bases, so an operation of the derived class hides one
    // of the same name further up.
    for (const Type* type = component.Class().Type; type; type = type->Base)
        for (const Operation& operation : type->Operations)
            if (operation.Name == name)
                return &operation;
    return nullptr;
}

bool Call(Component& component, std::string_view name, std::initializer_list<CallArgument> arguments) {
    const Operation* operation = FindOperation(component, name);
    if (!operation)
        return false;
    Converted converted;
    // Counts the operation's arguments, not the given ones: extras are ignored, a missing one is
    // an error.
    for (std::size_t i = 0; i < operation->Arguments.size(); ++i)
        if (i >= arguments.size() || !converted.Add(*operation->Arguments[i], arguments.begin()[i])) {
            Log::Error(Concat(component.Object().Name, ": the arguments do not fit ", component.Class().Type->Name, ".",
                              name));
            // True although nothing was called: the name is known, and callers would otherwise
            // also log that nobody answers.
            return true;
        }
    // The address is that of the Component part, so operations must take the pointer as a
    // Component.
    operation->Call(static_cast<void*>(&component), converted.Data());
    return true;
}

bool CallAll(SceneObject& object, std::string_view name, std::initializer_list<CallArgument> arguments) {
    bool isKnown = false;
    const Ref<SceneObject> alive = &object;
    // The Ref is tested before the object is touched, since the last call may have destroyed it.
    // The size is read anew because components may have been added or removed.
    for (std::size_t i = 0; alive && i < object.Components().size(); ++i)
        isKnown |= Call(*object.Components()[i], name, arguments);
    return isKnown;
}
}

void Send(SceneObject& object, std::string_view name, std::initializer_list<CallArgument> arguments) {
    // The name can be read here: when nobody answered, no operation ran that could have destroyed
    // the object.
    if (!CallAll(object, name, arguments))
        Log::Error(Concat("Nothing on ", object.Name, " answers to ", name));
}

void Broadcast(SceneObject& object, std::string_view name, std::initializer_list<CallArgument> arguments) {
    std::vector<Ref<SceneObject>> objects;
    // Collects the objects before the first call, because operations may rearrange the tree during
    // the walk. Objects added by them are not called.
    object.Visit([&](const SceneObject& below) { objects.emplace_back(const_cast<SceneObject*>(&below)); });
    for (const auto& below : objects)
        if (below)
            CallAll(*below, name, arguments);
}

void SendLater(Component& component, std::string_view name, float seconds) {
    // The name is copied, as the caller's text may be gone when the time comes.
    component.Object().Owner().CallLater(component, seconds, [&component, name = std::string(name)] {
        if (!Call(component, name, {}))
            Log::Error(Concat(component.Class().Type->Name, " does not answer to ", name));
    });
}
}
