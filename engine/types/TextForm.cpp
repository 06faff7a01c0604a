/*
 * Writes any described value as a short text for logs. TextForm starts with an empty string, and
 * Print appends to it, calling itself for the parts of records, pairs, tuples, optionals and
 * unions. Arrays and maps end the descent, as only their counts are written.
 */
#include "engine/types/TextForm.h"

#include "engine/text/Concat.h"
#include "engine/types/AsValue.h"

namespace engine {

namespace {
// The value must point to a live object of exactly the described type, since each case casts
// without a check.
void Print(std::string& text, const Type& type, const void* value) {
    switch (type.Kind) {
        case Kind::Bool: return AppendTo(text, As<bool>(value));
        // To C++ a byte is a character type; widened to int, 65 is passed on as a number and not
        // as the letter A.
        case Kind::Int8: return AppendTo(text, int{As<std::int8_t>(value)});
        case Kind::UInt8: return AppendTo(text, int{As<std::uint8_t>(value)});
        case Kind::Int16: return AppendTo(text, As<std::int16_t>(value));
        case Kind::UInt16: return AppendTo(text, As<std::uint16_t>(value));
        case Kind::Int32: return AppendTo(text, As<std::int32_t>(value));
        case Kind::UInt32: return AppendTo(text, As<std::uint32_t>(value));
        case Kind::Int64: return AppendTo(text, As<std::int64_t>(value));
        case Kind::UInt64: return AppendTo(text, As<std::uint64_t>(value));
        case Kind::Float: return AppendTo(text, As<float>(value));
        case Kind::Double: return AppendTo(text, As<double>(value));
        case Kind::String: return AppendTo(text, As<std::string>(value));
        // A value without a listed name, such as a combination of flags, appears as its number.
        case Kind::Enum: {
            const std::int64_t number = ReadEnum(type, value);
            const std::string_view name = NameOf(type, number);
            return name.empty() ? AppendTo(text, number) : AppendTo(text, name);
        }
        case Kind::Tuple:
            text += '(';
            for (std::uint32_t i = 0; i < type.Count; ++i) {
                text += i ? ", " : "";
                // Elements lie side by side without padding, so the element size is the step.
                Print(text, *type.Element, static_cast<const char*>(value) + i * type.Element->Size);
            }
            text += ')';
            return;
        case Kind::Record:
            text += '<';
            text += type.Name;
            for (const Field& field : type.Fields) {
                text += ' ';
                text += field.Name;
                text += '=';
                // Tested before the descent, so a secret value is not even read, however deeply
                // its record is nested.
                if (field.Is(FieldOption::Secret))
                    text += "***";
                else
                    Print(text, *field.Type, field.In(value));
            }
            text += '>';
            return;
        case Kind::Pair:
            text += "Pair(";
            Print(text, *type.Fields[0].Type, type.Fields[0].In(value));
            text += ", ";
            Print(text, *type.Fields[1].Type, type.Fields[1].In(value));
            text += ')';
            return;
        case Kind::Array: return AppendTo(text, Concat('[', type.Array->Size(value), ']'));
        case Kind::Map: return AppendTo(text, Concat('[', type.Map->Size(value), ']'));
        // An absent value adds nothing, so such a field ends at its equals sign.
        case Kind::Optional:
            if (const void* held = type.Optional->Get(value))
                Print(text, *type.Element, held);
            return;
        case Kind::Union:
            // Index 0 means no value; members count from 1, hence the index - 1.
            if (const std::size_t index = type.Union->Index(value))
                Print(text, *type.Union->Members[index - 1], type.Union->Get(value));
            return;
        case Kind::Reference: return AppendTo(text, type.Reference->Get(value) ? "set" : "none");
        case Kind::Custom:
            if (type.Custom->Print)
                type.Custom->Print(text, value);
            return;
    }
}
}

std::string TextForm(const Type& type, const void* value) {
    std::string text;
    Print(text, type, value);
    return text;
}
}
