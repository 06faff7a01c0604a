/*
 * Evaluates watch expressions against a live object through the type table and the operations in
 * WatchCalls. TryGetValue takes an expression apart from left to right, and Member, Element or a
 * call replaces the value reached so far by the next one. Resolve runs after such a step, so that
 * the following one sees the thing itself and not its wrapper. Values mostly point into the
 * inspected object; results of calls are kept alive by Answer, which is handed on from step to
 * step. Calc repeats this for the stored rows.
 */
#include "developer/diagnostics/WatchDocs.h"

#include <charconv>

#include "developer/diagnostics/ClassToString.h"
#include "developer/diagnostics/WatchCalls.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"

using engine::Kind;
using Value = WatchDocs::Value;

REFLECT_COMPONENT(WatchDocs, engine::Component, FIELDS(), CALLS())

namespace {
// The whole text must be the number: "12a" and an empty text give nothing, and neither does "-1"
// for an unsigned type.
template <class T>
std::optional<T> Number(std::string_view text) {
    T number{};
    const char* const end = text.data() + text.size();
    const auto [read, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && read == end ? std::optional(number) : std::nullopt;
}

std::optional<Value> Literal(std::string_view text) {
    if (text.size() > 2 && (text.front() == '\'' || text.front() == '"') && text.back() == text.front())
        return Value{.Literal = std::string(text.substr(1, text.size() - 2))};
    // Whole numbers are tried first, so "3" stays an integer; "3000000000" doesn't fit in 32 bits
    // and becomes a float.
    if (const auto whole = Number<std::int32_t>(text))
        return Value{.Literal = *whole};
    if (const auto number = Number<float>(text))
        return Value{.Literal = *number};
    return {};
}

// What a reference, an optional or a union holds.
Value Resolve(Value value) {
    // Loops because wrappers may be nested, such as an optional reference. An empty one leaves
    // Type or Data null, which ends the loop.
    while (value.Type && value.Data) {
        const engine::Type& type = *value.Type;
        if (type.Kind == Kind::Optional) {
            value = {type.Element, type.Optional->Get(value.Data), {}, value.Answer};
        } else if (type.Kind == Kind::Union) {
            const std::size_t member = type.Union->Index(value.Data);
            value = {member ? type.Union->Members[member - 1] : nullptr, type.Union->Get(value.Data), {}, value.Answer};
        } else if (type.Kind == Kind::Reference) {
            engine::Referable* referred = type.Reference->Target ? type.Reference->Get(value.Data) : nullptr;
            auto* component = static_cast<engine::Component*>(referred);
            // The component's own class takes the place of the declared one, so fields of derived
            // classes are found too. dynamic_cast to void* gives the start of the whole object, to
            // match that type. Answer is dropped, since the component doesn't lie in it.
            value = referred ? Value{component->Class().Type, dynamic_cast<void*>(component), {}} : Value();
        } else {
            break;
        }
    }
    return value;
}

std::optional<Value> Member(const Value& object, std::string_view name) {
    // Reflected fields win over registered operations, and a derived class over its base. Secret
    // fields aren't matched.
    for (const engine::Type* type = object.Type; type; type = type->Base)
        for (const engine::Field& field : type->Fields)
            if (field.Name == name && !field.Is(engine::FieldOption::Secret))
                return Resolve({field.Type, field.In(object.Data), {}, object.Answer});
    if (auto value = WatchCalls::Call(object, name, {})) {
        if (!value->Answer)  // it lies in the object
            value->Answer = object.Answer;
        return Resolve(*std::move(value));
    }
    return {};
}

std::optional<Value> Element(const Value& collection, std::string_view key) {
    const engine::Type* type = collection.Type;
    if (type && type->Kind == Kind::Array) {
        const auto index = Number<std::size_t>(key);
        // An index outside the array or one that isn't a number falls through to the empty answer.
        if (index && *index < type->Array->Size(collection.Data))
            return Resolve({type->Element,
                            static_cast<const char*>(type->Array->Data(collection.Data)) + *index * type->Element->Size,
                            {},
                            collection.Answer});
    } else if (type && type->Kind == Kind::Map) {
        const auto literal = Literal(key);
        // Keys are compared as texts, so ['life'] and [life] find the same element, and [1] finds
        // the integer key 1.
        const std::string wanted = literal ? literal->Text() : std::string(key);
        for (std::size_t i = 0; i < type->Map->Size(collection.Data); ++i) {
            const auto [name, element] = type->Map->At(collection.Data, i);
            if (Value{type->Key, name, {}}.Text() == wanted)
                return Resolve({type->Element, element, {}, collection.Answer});
        }
    }
    return {};
}

// Up to the next full stop that no digit follows, or the next bracket.
std::size_t EndOfHead(std::string_view text) {
    // A stop at the very end counts as well: "Clan." gives the head "Clan", and TryGetValue then
    // reports the lone stop.
    for (std::size_t i = 0; i < text.size(); ++i)
        if (text[i] == '[' || text[i] == '(' ||
            (text[i] == '.' && (i + 1 == text.size() || text[i + 1] < '0' || text[i + 1] > '9')))
            return i;
    return text.size();
}

// "1, 'x'": literals, or paths from the inspected object. Answers false with the one that comes to nothing.
bool ReadArguments(std::string text, const Value& root, std::vector<Value>& arguments, std::string& failString) {
    std::erase(text, ' ');
    for (std::string_view left = text; !left.empty();) {
        const std::string_view argument = left.substr(0, left.find(','));
        // The last argument has no comma after it, hence the limit. With "1,'x'" the first round
        // removes 2 characters and the second the remaining 3.
        left.remove_prefix(std::min(argument.size() + 1, left.size()));
        // Arguments start from the inspected object, not from the value that the outer path has
        // reached.
        if (!WatchDocs::TryGetValue(argument, root, arguments.emplace_back(), failString)) {
            failString = argument;
            return false;
        }
    }
    return true;
}
}

std::string Value::Text() const {
    if (const auto* text = std::get_if<std::string>(&Literal))
        return *text;
    if (const auto* whole = std::get_if<std::int32_t>(&Literal))
        return std::to_string(*whole);
    if (const auto* number = std::get_if<float>(&Literal))
        return engine::Concat(*number);
    // Strings come out bare here, while ClassToString would quote them; Element relies on that
    // when it compares keys.
    if (Type && Data && Type->Kind == Kind::String)
        return *static_cast<const std::string*>(Data);
    return Type ? ClassToString::Get(*Type, Data) : "null";
}

bool WatchDocs::TryGetValue(std::string_view expression, const Value& object, Value& value, std::string& failString) {
    value = object;
    failString = expression;
    // Even a literal needs a live object, because this check comes first.
    if (!object.Type || !object.Data || expression.empty())
        return false;
    if (const auto literal = Literal(expression)) {
        value = *literal;
        failString.clear();
        return true;
    }
    // Each round takes a name with an optional call, then an optional index, then a stop.
    // "_nodes[2].Name" reads _nodes and element 2 in the first round and Name in the second.
    while (!expression.empty()) {
        const std::size_t end = EndOfHead(expression);
        const std::string_view head = expression.substr(0, end);
        const auto fail = [&](std::string_view part) {
            failString = part;
            return false;
        };
        expression.remove_prefix(end);
        if (expression.starts_with('(')) {
            // Brackets don't nest: the first closing one ends the arguments.
            const std::size_t close = expression.find(')');
            if (close == expression.npos)
                return fail(expression);
            std::vector<Value> arguments;
            if (!ReadArguments(std::string(expression.substr(1, close - 1)), object, arguments, failString))
                return false;
            auto answer = WatchCalls::Call(value, head, arguments);
            if (!answer)
                return fail(head);
            value = Resolve(std::move(*answer));
            expression.remove_prefix(close + 1);
        } else if (!head.empty()) {
            // An empty head is allowed and skips this step, so that "a[1][2]" can apply its second
            // index in a round of its own.
            const auto member = Member(value, head);
            if (!member)
                return fail(head);
            value = *member;
        }
        if (expression.starts_with('[')) {
            const std::size_t close = expression.find(']');
            const auto element =
                close == expression.npos ? std::nullopt : Element(value, expression.substr(1, close - 1));
            if (!element)
                return fail(expression);
            value = *element;
            expression.remove_prefix(close + 1);
        }
        if (expression == ".")  // not finished yet
            return fail(expression);
        if (expression.starts_with('.'))
            expression.remove_prefix(1);
    }
    failString.clear();
    return true;
}

Value WatchDocs::GetValue(std::string_view key, const Value& object) {
    Value value;
    std::string failString;
    // The outcome is ignored on purpose of the signature: after a failure the value is the last
    // part that could be read.
    TryGetValue(key, object, value, failString);
    return value;
}

std::vector<std::string> WatchDocs::GetAvilableList(const Value& object, std::string_view filter) {
    std::vector<std::string> names;
    const auto add = [&](std::string_view name) {
        // Matches anywhere in the name; an empty filter lets all names through.
        if (name.find(filter) != name.npos)
            names.emplace_back(name);
    };
    for (const engine::Type* type = object.Type; type; type = type->Base) {
        for (const engine::Field& field : type->Fields)
            add(field.Name);
        for (const WatchCalls::Entry& call : WatchCalls::All())
            if (call.Owner == type)
                add(call.Name);
    }
    return names;
}

void WatchDocs::SetSuspect(engine::Component* suspect) {
    // Callers may pass the same component again and again without losing the rows; a different
    // one, or null, clears them.
    if (_suspect == suspect)
        return;
    _suspect = suspect;
    Reset();
}

void WatchDocs::Reset() {
    _watchingParts.clear();
    Calc();
}

void WatchDocs::Calc() {
    const Value suspect =
        _suspect ? Value{_suspect->Class().Type, dynamic_cast<const void*>(_suspect.Get()), {}} : Value();
    // Without a suspect the value has no type, so each row becomes invalid but keeps its key.
    for (ResultSet& row : _watchingParts)
        row.isValid = TryGetValue(row.key, suspect, row.value, row.failkey);
    // Old empty rows go before a new one is added; otherwise each run would leave one more.
    // References to rows don't survive this.
    std::erase_if(_watchingParts, [](const ResultSet& row) { return row.key.empty(); });
    _watchingParts.emplace_back();
}
