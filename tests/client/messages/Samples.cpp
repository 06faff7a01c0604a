/*
 * Fills any reflected value with random content by walking its Type description, either with plain
 * values or with troublesome ones taken from Temptations. Filler recurses through records,
 * containers and unions down to single numbers and texts, which it writes straight into memory.
 * Types with a wire form of their own are made by unpacking bytes, so they pass through the normal
 * reader. Spoil follows one random path into an already filled value and hands the part at its end
 * to the same Filler.
 */
#include "tests/client/messages/Samples.h"

#include <cmath>
#include <map>
#include <string_view>

#include "engine/math/Random.h"
#include "engine/text/Concat.h"
#include "engine/types/Type.h"
#include "tests/client/messages/WireBytes.h"

using namespace engine;

namespace {

// Plain samples for types with a wire form of their own, by type name. For example, 920506 is the
// pair (5, 6), and 93640091920105 is the array [100, 0, [[1, 5]]]. A custom type without an entry
// makes at() throw.
const std::map<std::string_view, std::string_view> CustomValues{
    {"Point2", "920506"},           {"ChunkPoint", "920506"},
    {"WorldPosition", "920506"},    {"Money", "920502"},
    {"ServerText", "a3617865"},     {"OptionalServerText", "a3617865"},
    {"GaugePtr", "93640091920105"}, {"OptionalGaugePtr", "93640091920105"},
    {"vector<bool>", "a25a01"},
};

// The result is used as an index, so it has to stay below end, and end must not be zero.
std::size_t Below(std::size_t end) {
    return static_cast<std::size_t>(Random::Range(0, static_cast<int>(end)));
}
// Returns a reference into the container, which must not be empty and must outlive the use of the
// result.
const auto& OneOf(const auto& values) {
    return values[Below(values.size())];
}

// Without temptations numbers and texts are random and optionals are filled. The pointer is only
// borrowed and must stay valid while filling.
class Filler {
public:
    explicit Filler(const Temptations* temptations) : _temptations(temptations) {}

    // The value must be a constructed object of exactly this type, since the casts trust Kind.
    // Depth grows with each container, optional or union, but not with records, pairs or tuples.
    void Fill(const Type& type, void* value, int depth) const {
        switch (type.Kind) {
            case Kind::Bool:
                *static_cast<bool*>(value) = Below(2);
                break;
            // Signed and unsigned kinds share a case because only the width matters: the cast
            // keeps the low bits, so -1 from the temptations becomes ff in either.
            case Kind::Int8:
            case Kind::UInt8:
                *static_cast<std::uint8_t*>(value) = static_cast<std::uint8_t>(Whole());
                break;
            case Kind::Int16:
            case Kind::UInt16:
                *static_cast<std::uint16_t*>(value) = static_cast<std::uint16_t>(Whole());
                break;
            case Kind::Int32:
            case Kind::UInt32:
                *static_cast<std::uint32_t*>(value) = static_cast<std::uint32_t>(Whole());
                break;
            case Kind::Int64:
            case Kind::UInt64:
                *static_cast<std::uint64_t*>(value) = Whole();
                break;
            case Kind::Float:
                *static_cast<float*>(value) = static_cast<float>(Real());
                break;
            case Kind::Double:
                *static_cast<double*>(value) = Real();
                break;
            case Kind::Enum:
                // Only listed enumerators are drawn, even with temptations.
                WriteEnum(type, value, OneOf(type.Enumerators).Value);
                break;
            case Kind::String:
                *static_cast<std::string*>(value) = Text();
                break;
            case Kind::Tuple:
                for (std::uint32_t i = 0; i < type.Count; ++i)
                    Fill(*type.Element, static_cast<char*>(value) + i * type.Element->Size, depth);
                break;
            case Kind::Record:
            case Kind::Pair:
                for (const Field& field : type.Fields)
                    Fill(*field.Type, field.In(value), depth);
                break;
            case Kind::Array: {
                // Arrays nested more than three levels down stay empty, which ends the recursion
                // for types that contain lists of themselves.
                const std::size_t count = depth > 3 ? 0 : _temptations ? Below(4) : 2;
                char* elements = static_cast<char*>(type.Array->Reset(value, count));
                for (std::size_t i = 0; i < count; ++i)
                    Fill(*type.Element, elements + i * type.Element->Size, depth + 1);
                break;
            }
            case Kind::Map:
                // A single entry rules out duplicate keys, which the reader refuses.
                type.Map->Clear(value, 1);
                Fill(*type.Key, type.Map->AddKey(value), depth + 1);
                Fill(*type.Element, type.Map->AddValue(value), depth + 1);
                break;
            case Kind::Optional:
                // With temptations, one optional in four is skipped and keeps what it held before.
                if (!_temptations || Below(4) > 0)
                    Fill(*type.Element, type.Optional->Fill(value), depth + 1);
                break;
            case Kind::Union: {
                const std::size_t member = Below(type.Union->Members.size());
                Fill(*type.Union->Members[member], type.Union->Fill(value, member), depth + 1);
                break;
            }
            case Kind::Custom: {
                const std::vector<std::uint8_t> bytes =
                    _temptations ? Tempting(type) : FromHex(CustomValues.at(type.Name));
                PackReader reader(bytes);
                Unpack(reader, type, value);
                break;
            }
            case Kind::Reference:
                throw PackError("references do not travel");
        }
    }

private:
    std::uint64_t Whole() const {
        if (!_temptations)
            return Random::Next();
        const double number = OneOf(_temptations->Numbers);
        // Converting a double outside the range of int64 is undefined, so large numbers are
        // replaced by random ones. So is NaN, for which the comparison is false.
        return std::abs(number) < 9e18 ? static_cast<std::uint64_t>(static_cast<std::int64_t>(number)) : Random::Next();
    }
    double Real() const { return _temptations ? OneOf(_temptations->Numbers) : double{Random::Range(-1e6f, 1e6f)}; }
    std::string Text() const { return _temptations ? OneOf(_temptations->Texts) : Concat("text", Below(100)); }

    // A value with a form of its own, as it travels.
    std::vector<std::uint8_t> Tempting(const Type& type) const {
        // The buffer has to hold the longest tempting text with its header, and is cut to the
        // written size at the end.
        std::vector<std::uint8_t> bytes(10'000);
        PackWriter writer(bytes);
        // Calls write twice, so the two halves are drawn separately.
        const auto pair = [&](auto write) {
            writer.Array(2);
            write();
            write();
        };
        if (type.Name.ends_with("Point2")) {
            // The mask keeps a coordinate within 16 bits: -1 becomes 65535.
            pair([&] { writer.Unsigned(Whole() & 0xFFFF); });
        } else if (type.Name == "ChunkPoint") {
            pair([&] { writer.Unsigned(Whole() & 0xFF); });
        } else if (type.Name == "WorldPosition") {
            pair([&] { writer.Double(Real()); });
        } else if (type.Name == "Money") {
            pair([&] { writer.Signed(static_cast<std::int32_t>(Whole())); });
        } else if (type.Name.ends_with("ServerText")) {
            writer.Text(Text());
        } else if (type.Name.ends_with("GaugePtr")) {
            writer.Array(3);
            writer.Double(Real());
            writer.Double(Real());
            const std::size_t nodes = Below(3);
            writer.Array(nodes);
            for (std::size_t i = 0; i < nodes; ++i)
                pair([&] { writer.Double(Real()); });
        } else {
            // Custom types without a tempting form, such as vector<bool>, fall back to the fixed
            // sample.
            return FromHex(CustomValues.at(type.Name));
        }
        bytes.resize(writer.Size());
        return bytes;
    }

    const Temptations* _temptations;
};
}

void FillWithSamples(const Type& type, void* value, const Temptations* temptations) {
    Filler(temptations).Fill(type, value, 0);
}

// Each step down picks one field, element or map value at random. Map keys are left alone, so they
// stay unique. The descent ends at a plain value, an empty container, an unset optional, or a kind
// not handled here such as a union or tuple, and that part is refilled whole.
void Spoil(const Type& type, void* value, const Temptations& temptations) {
    // The reflection helpers return const pointers, but the value itself was passed in as mutable,
    // so casting const away is allowed.
    const auto goOn = [&](const Type& part, const void* at) { Spoil(part, const_cast<void*>(at), temptations); };
    if (type.Kind == Kind::Record && !type.Fields.empty()) {
        const Field& field = OneOf(type.Fields);
        return goOn(*field.Type, field.In(value));
    }
    if (type.Kind == Kind::Array && type.Array->Size(value) > 0)
        return goOn(*type.Element, static_cast<const char*>(type.Array->Data(value)) +
                                       Below(type.Array->Size(value)) * type.Element->Size);
    if (type.Kind == Kind::Map && type.Map->Size(value) > 0)
        return goOn(*type.Element, type.Map->At(value, Below(type.Map->Size(value))).Value);
    if (type.Kind == Kind::Optional && type.Optional->Get(value))
        return goOn(*type.Element, type.Optional->Get(value));
    FillWithSamples(type, value, &temptations);
}
