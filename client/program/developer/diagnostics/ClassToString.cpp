/*
 * Turns a value described by the engine's type table into indented text by walking its type and
 * its memory side by side. ClassToString::Get starts a fresh Dump at depth 0; Write settles null
 * and deeply nested values and hands the rest to WriteKind, which calls back into Write for what
 * the value holds. The text grows in one shared string, so the order of the calls is the order of
 * the output.
 */
#include "developer/diagnostics/ClassToString.h"

#include "engine/text/Concat.h"
#include "engine/types/TextForm.h"
#include "engine/types/Type.h"

using engine::Kind;
using engine::Type;

namespace {
constexpr int MaxDepth = 10;

// Writes where the text stands; the depth is the indentation of what follows on new lines.
class Dump {
public:
    std::string Text;

    void Write(const Type& type, const void* value, int depth) {
        // Null is settled first because the later branches read through the pointer. From depth 10
        // on TextForm writes the value, which also ends the recursion here.
        if (!value)
            Text += "null";
        else if (depth >= MaxDepth)
            Text += engine::TextForm(type, value);
        else
            WriteKind(type, value, depth);
    }

private:
    void WriteKind(const Type& type, const void* value, int depth) {
        switch (type.Kind) {
            case Kind::String:
                Text += engine::Concat('\'', *static_cast<const std::string*>(value), '\'');
                return;
            case Kind::Optional:
                return Write(*type.Element, type.Optional->Get(value), depth);
            case Kind::Union: {
                // Index counts from 1, and 0 means that no member is held: 2 leads to Members[1],
                // while 0 passes a null pointer on and so writes "null".
                const std::size_t member = type.Union->Index(value);
                return Write(member ? *type.Union->Members[member - 1] : type,
                             member ? type.Union->Get(value) : nullptr, depth);
            }
            case Kind::Array:
                return WriteArray(type, value, depth);
            case Kind::Map:
                for (std::size_t i = 0; i < type.Map->Size(value); ++i) {
                    const auto [key, element] = type.Map->At(value, i);
                    WritePair(PlainText(*type.Key, key), *type.Element, element, depth);
                }
                return;
            case Kind::Pair:
                return WriteFields(type, value, depth);
            case Kind::Record:
                Text += engine::Concat('(', engine::FullName(type), ')');
                return WriteFields(type, value, depth);
            default:
                Text += engine::TextForm(type, value);
        }
    }

    void WriteArray(const Type& type, const void* value, int depth) {
        const std::size_t count = type.Array->Size(value);
        const char* element = static_cast<const char*>(type.Array->Data(value));
        if (count == 0)
            Text += "[]";
        for (std::size_t i = 0; i < count; ++i, element += type.Element->Size) {
            NewLine(depth);
            Text += "- ";
            // Two levels deeper: for an array at depth 1 the dash stands after 2 spaces and the
            // fields of a record in it after 6.
            Write(*type.Element, element, depth + 2);
        }
    }

    void WriteFields(const Type& type, const void* record, int depth) {
        // The recursion puts the fields of the furthest base first; the same record pointer serves
        // for all levels.
        if (type.Base)
            WriteFields(*type.Base, record, depth);
        // A secret field shows its name with ***, and its value isn't read here.
        for (const engine::Field& field : type.Fields)
            if (field.Is(engine::FieldOption::Secret))
                WritePair(engine::Concat(field.Name, ": ***"), depth);
            else
                WritePair(std::string(field.Name), *field.Type, field.In(record), depth);
    }

    void WritePair(std::string key, const Type& type, const void* value, int depth) {
        WritePair(key + ": ", depth);
        Write(type, value, depth + 1);
    }
    void WritePair(std::string_view text, int depth) {
        NewLine(depth);
        Text += text;
    }

    void NewLine(int depth) {
        // The very first line gets no line break, so a map or a pair at the top doesn't begin with
        // an empty line.
        if (!Text.empty())
            Text += '\n';
        Text.append(static_cast<std::size_t>(depth) * 2, ' ');
    }

    // Map keys stand without the quotes that WriteKind puts round strings.
    static std::string PlainText(const Type& type, const void* value) {
        return type.Kind == Kind::String ? *static_cast<const std::string*>(value) : engine::TextForm(type, value);
    }
};
}

std::string ClassToString::Get(const Type& type, const void* value) {
    Dump dump;
    dump.Write(type, value, 0);
    // A member of a local object isn't moved on return by itself; std::move saves a copy of the
    // text.
    return std::move(dump.Text);
}
