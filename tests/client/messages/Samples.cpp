#include "tests/client/messages/Samples.h"

#include <map>
#include <string_view>

#include "engine/math/Random.h"
#include "engine/text/Concat.h"
#include "engine/types/Type.h"
#include "tests/client/messages/WireBytes.h"

using namespace engine;

namespace {

const std::map<std::string_view, std::string_view> CustomValues{
    {"Point2", "920506"},           {"ChunkPoint", "920506"},
    {"WorldPosition", "920506"},    {"Money", "920502"},
    {"ServerText", "a3617865"},     {"OptionalServerText", "a3617865"},
    {"GaugePtr", "93640091920105"}, {"OptionalGaugePtr", "93640091920105"},
    {"vector<bool>", "a25a01"},
};

void Fill(const Type& type, void* value, int depth) {
    const auto number = [](int most) { return Random::Range(0, most + 1); };
    switch (type.Kind) {
        case Kind::Bool:
            *static_cast<bool*>(value) = number(1);
            break;
        case Kind::Int8:
        case Kind::UInt8:
            *static_cast<std::uint8_t*>(value) = static_cast<std::uint8_t>(Random::Next());
            break;
        case Kind::Int16:
        case Kind::UInt16:
            *static_cast<std::uint16_t*>(value) = static_cast<std::uint16_t>(Random::Next());
            break;
        case Kind::Int32:
        case Kind::UInt32:
            *static_cast<std::uint32_t*>(value) = static_cast<std::uint32_t>(Random::Next());
            break;
        case Kind::Int64:
        case Kind::UInt64:
            *static_cast<std::uint64_t*>(value) = Random::Next();
            break;
        case Kind::Float:
            *static_cast<float*>(value) = Random::Range(-1e6f, 1e6f);
            break;
        case Kind::Double:
            *static_cast<double*>(value) = Random::Range(-1e6f, 1e6f);
            break;
        case Kind::Enum:
            WriteEnum(type, value,
                      type.Enumerators[static_cast<std::size_t>(number(static_cast<int>(type.Enumerators.size()) - 1))]
                          .Value);
            break;
        case Kind::String:
            *static_cast<std::string*>(value) = Concat("text", number(99));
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
            const std::size_t count = depth > 3 ? 0 : 2;
            char* elements = static_cast<char*>(type.Array->Reset(value, count));
            for (std::size_t i = 0; i < count; ++i)
                Fill(*type.Element, elements + i * type.Element->Size, depth + 1);
            break;
        }
        case Kind::Map:
            type.Map->Clear(value, 1);
            Fill(*type.Key, type.Map->AddKey(value), depth + 1);
            Fill(*type.Element, type.Map->AddValue(value), depth + 1);
            break;
        case Kind::Optional:
            Fill(*type.Element, type.Optional->Fill(value), depth + 1);
            break;
        case Kind::Union: {
            const int member = number(static_cast<int>(type.Union->Members.size()) - 1);
            const auto index = static_cast<std::size_t>(member);
            Fill(*type.Union->Members[index], type.Union->Fill(value, index), depth + 1);
            break;
        }
        case Kind::Custom: {
            const std::vector<std::uint8_t> bytes = FromHex(CustomValues.at(type.Name));
            PackReader reader(bytes);
            Unpack(reader, type, value);
            break;
        }
        case Kind::Reference:
            throw PackError("references do not travel");
    }
}
}

void FillWithSamples(const Type& type, void* value) {
    Fill(type, value, 0);
}
