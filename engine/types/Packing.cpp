/*
 * Turns values into MessagePack and back by walking their type descriptions. Pack and Unpack
 * switch on the kind and handle plain values themselves; containers go to helpers, which call back
 * for their elements. Records travel as lists by position, without names, so the order of Fields
 * is the wire format and both ends have to agree on it. Announced counts are checked before room
 * is made for them. A throw while reading leaves the target partly filled.
 */
#include <cstring>
#include <limits>

#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/types/AsValue.h"
#include "engine/types/MessagePack.h"
#include "engine/types/Type.h"

namespace engine {

namespace {
template <class T>
void ReadInteger(PackReader& reader, void* value) {
    // The bounds of T make the cast lossless: 300 for a uint8 throws. A uint64 can't go this way,
    // as its maximum is beyond the int64 that Integer takes.
    As<T>(value) = static_cast<T>(reader.Integer(std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
}

// Servers may know more enumerators than we do: what lies outside ours becomes `Invalid`, unknown flags are dropped.
std::int64_t FitEnum(const Type& type, std::int64_t number) {
    // A type with a mask holds flags: with Mask 7, the number 13 becomes 5.
    if (type.Mask)
        return number & type.Mask;
    // Just the ends are compared: with 0 to 4, 9 becomes -1, while a number in a gap between them
    // would pass.
    return number < type.Lowest || number > type.Highest ? -1 : number;
}

// Packing and unpacking both ask this, so they agree that an array of uint8 is one run of bytes
// and other arrays are lists.
bool HoldsBytes(const Type& array) { return array.Element->Kind == Kind::UInt8; }

[[noreturn]] void DoesNotTravel(const Type& type) { throw PackError(Concat(type.Name, " does not travel")); }

void PackTuple(PackWriter& writer, const Type& type, const void* value) {
    writer.Array(type.Count);
    for (std::uint32_t i = 0; i < type.Count; ++i)
        Pack(writer, *type.Element, static_cast<const char*>(value) + i * type.Element->Size);
}

void PackFields(PackWriter& writer, const Type& type, const void* value, bool hint) {
    // The code counts as an element: three fields with a code announce 4. UnpackUnion takes it off
    // again.
    writer.Array(type.Fields.size() + (hint && type.HasCode));
    if (hint && type.HasCode)
        writer.Unsigned(type.Code);
    for (const Field& field : type.Fields)
        Pack(writer, *field.Type, field.In(value));
}

void PackArray(PackWriter& writer, const Type& type, const void* value) {
    const std::size_t count = type.Array->Size(value);
    const char* data = static_cast<const char*>(type.Array->Data(value));
    if (HoldsBytes(type))
        return writer.Bytes({reinterpret_cast<const std::uint8_t*>(data), count});
    writer.Array(count);
    for (std::size_t i = 0; i < count; ++i)
        Pack(writer, *type.Element, data + i * type.Element->Size);
}

void PackMap(PackWriter& writer, const Type& type, const void* value) {
    const std::size_t count = type.Map->Size(value);
    writer.Map(count);
    for (std::size_t i = 0; i < count; ++i) {
        const auto [key, held] = type.Map->At(value, i);
        Pack(writer, *type.Key, key);
        Pack(writer, *type.Element, held);
    }
}

// The fewest bytes that a value takes.
std::size_t LeastSize(const Type& type) {
    if (type.Kind == Kind::Tuple)
        return 1 + type.Count;
    // Records add up their fields: a number and a tuple of three give 1 + 1 + 4 = 6. A type
    // without fields counts 1, which is what nil, an empty text or a small number takes.
    std::size_t size = 1;
    for (const Field& field : type.Fields)
        size += LeastSize(*field.Type);
    return size;
}

// Large elements that take few bytes on the way can't be announced to fill the memory.
void CheckCount(const PackReader& reader, std::size_t count, const Type& element) {
    constexpr std::size_t Harmless = 100'000;
    // The reader has already made sure of one byte per element; this asks for more where elements
    // need more. 1000 elements of 200 bytes that need at least 10 on the way fill 200'000 in
    // memory, so 10'000 bytes have to be left.
    if (count * element.Size > Harmless && count * LeastSize(element) > reader.Left())
        throw PackError("more elements are announced than the body holds");
}

void UnpackTuple(PackReader& reader, const Type& type, void* value) {
    const std::size_t count = reader.Array();
    if (count < type.Count)
        throw PackError("a vector has too few elements");
    for (std::uint32_t i = 0; i < type.Count; ++i)
        Unpack(reader, *type.Element, static_cast<char*>(value) + i * type.Element->Size);
    // Surplus elements have to be consumed as well, or the next value would start in the middle of
    // this one. Four elements for a Count of 3 skip one.
    reader.Skip(count - type.Count);
}

void UnpackBytes(PackReader& reader, const Type& type, void* value) {
    // Nil is read as an empty array. Otherwise the length has been compared with the body, so
    // Reset is not asked for more bytes than were sent.
    const auto bytes = reader.TakeNil() ? std::span<const std::uint8_t>() : reader.Bytes();
    void* data = type.Array->Reset(value, bytes.size());
    if (!bytes.empty())
        std::memcpy(data, bytes.data(), bytes.size());
}

void UnpackArray(PackReader& reader, const Type& type, void* value) {
    if (HoldsBytes(type))
        return UnpackBytes(reader, type, value);
    // The level lasts until the function is left, by a throw as well, and so covers the recursion
    // into the elements.
    const PackReader::Level level(reader);
    const std::size_t count = reader.Array();
    // This has to come before Reset, which makes room for the whole count.
    CheckCount(reader, count, *type.Element);
    char* data = static_cast<char*>(type.Array->Reset(value, count));
    for (std::size_t i = 0; i < count; ++i)
        Unpack(reader, *type.Element, data + i * type.Element->Size);
}

void UnpackElements(PackReader& reader, const Type& type, void* value, std::size_t count) {
    // For union members, the caller has already taken the code off `count`.
    if (count < type.Fields.size())
        throw PackError(Concat(type.Name, " has too few elements"));
    for (const Field& field : type.Fields)
        Unpack(reader, *field.Type, field.In(value));
    if (count > type.Fields.size())
        reader.Skip(count - type.Fields.size());
}

void UnpackFields(PackReader& reader, const Type& type, void* value) {
    const PackReader::Level level(reader);
    UnpackElements(reader, type, value, reader.Array());
}

void UnpackUnion(PackReader& reader, const Type& type, void* value) {
    const PackReader::Level level(reader);
    // Clearing first leaves the union empty in the cases that end early: nil, an empty list and an
    // unknown code.
    type.Union->Clear(value);
    if (reader.TakeNil())
        return;
    const std::size_t count = reader.Array();
    if (count == 0)
        return;
    const std::uint64_t code = reader.Unsigned();
    for (std::size_t i = 0; i < type.Union->Members.size(); ++i)
        if (type.Union->Members[i]->Code == code)
            return UnpackElements(reader, *type.Union->Members[i], type.Union->Fill(value, i), count - 1);
    Log::Error(Concat("Unexpected type code: ", code));
    // Passing over the rest puts the reader behind the union, so an unknown member doesn't cost
    // the whole message. `count` is at least 1 here, so the subtraction can't wrap.
    reader.Skip(count - 1);
}

void UnpackMap(PackReader& reader, const Type& type, void* value) {
    const PackReader::Level level(reader);
    const std::size_t count = reader.Map();
    CheckCount(reader, count, *type.Key);
    CheckCount(reader, count, *type.Element);
    type.Map->Clear(value, count);
    for (std::size_t i = 0; i < count; ++i) {
        // The key must be read in full before AddValue is called, which returns null for a key
        // that the map holds already. The value is then read straight into its place.
        Unpack(reader, *type.Key, type.Map->AddKey(value));
        void* place = type.Map->AddValue(value);
        if (!place)
            throw PackError("a key occurs twice in a map");
        Unpack(reader, *type.Element, place);
    }
}
}

void Pack(PackWriter& writer, const Type& type, const void* value, bool hint) {
    switch (type.Kind) {
        case Kind::Bool: return writer.Bool(As<bool>(value));
        case Kind::Int8: return writer.Signed(As<std::int8_t>(value));
        case Kind::Int16: return writer.Signed(As<std::int16_t>(value));
        case Kind::Int32: return writer.Signed(As<std::int32_t>(value));
        case Kind::Int64: return writer.Signed(As<std::int64_t>(value));
        case Kind::UInt8: return writer.Unsigned(As<std::uint8_t>(value));
        case Kind::UInt16: return writer.Unsigned(As<std::uint16_t>(value));
        case Kind::UInt32: return writer.Unsigned(As<std::uint32_t>(value));
        case Kind::UInt64: return writer.Unsigned(As<std::uint64_t>(value));
        case Kind::Float: return writer.Float(As<float>(value));
        case Kind::Double: return writer.Double(As<double>(value));
        case Kind::Enum: return writer.Signed(ReadEnum(type, value));
        case Kind::String: return writer.Text(As<std::string>(value));
        case Kind::Tuple: return PackTuple(writer, type, value);
        case Kind::Record:
        case Kind::Pair: return PackFields(writer, type, value, hint);
        case Kind::Array: return PackArray(writer, type, value);
        case Kind::Map: return PackMap(writer, type, value);
        case Kind::Optional:
            // An empty optional is nil. If the held value itself packs as nil, such as an empty
            // union, Unpack can't tell the two apart and clears the optional.
            if (const void* held = type.Optional->Get(value))
                return Pack(writer, *type.Element, held);
            return writer.Nil();
        case Kind::Union:
            // Index counts from 1, with 0 for an empty union, hence the minus one. The hint puts
            // the member's code first, by which UnpackUnion finds the member again.
            if (const std::size_t index = type.Union->Index(value))
                return Pack(writer, *type.Union->Members[index - 1], type.Union->Get(value), true);
            return writer.Nil();
        case Kind::Custom:
            if (type.Custom->Pack)
                return type.Custom->Pack(writer, value);
            break;
        // References, and custom types without a function for this direction, end at the throw
        // below.
        case Kind::Reference: break;
    }
    DoesNotTravel(type);
}

void Unpack(PackReader& reader, const Type& type, void* value) {
    switch (type.Kind) {
        case Kind::Bool: As<bool>(value) = reader.Bool(); return;
        case Kind::Int8: return ReadInteger<std::int8_t>(reader, value);
        case Kind::Int16: return ReadInteger<std::int16_t>(reader, value);
        case Kind::Int32: return ReadInteger<std::int32_t>(reader, value);
        case Kind::Int64: return ReadInteger<std::int64_t>(reader, value);
        case Kind::UInt8: return ReadInteger<std::uint8_t>(reader, value);
        case Kind::UInt16: return ReadInteger<std::uint16_t>(reader, value);
        case Kind::UInt32: return ReadInteger<std::uint32_t>(reader, value);
        case Kind::UInt64: As<std::uint64_t>(value) = reader.Unsigned(); return;
        // Number takes float and integer forms alike, and a double may be rounded to fit the
        // float.
        case Kind::Float: As<float>(value) = static_cast<float>(reader.Number()); return;
        case Kind::Double: As<double>(value) = reader.Number(); return;
        case Kind::Enum: {
            using Limits = std::numeric_limits<std::int32_t>;
            // The number has to fit an int32 before FitEnum sees it: one beyond that throws and
            // doesn't become -1.
            return WriteEnum(type, value, FitEnum(type, reader.Integer(Limits::min(), Limits::max())));
        }
        case Kind::String:
            // A nil text is read as an empty one, though Pack writes an empty text as a text of
            // length 0 and not as nil.
            if (reader.TakeNil())
                As<std::string>(value).clear();
            else
                As<std::string>(value) = reader.Text();
            return;
        case Kind::Optional:
            if (reader.TakeNil())
                return type.Optional->Clear(value);
            return Unpack(reader, *type.Element, type.Optional->Fill(value));
        case Kind::Tuple: return UnpackTuple(reader, type, value);
        case Kind::Record:
        case Kind::Pair: return UnpackFields(reader, type, value);
        case Kind::Array: return UnpackArray(reader, type, value);
        case Kind::Map: return UnpackMap(reader, type, value);
        case Kind::Union: return UnpackUnion(reader, type, value);
        case Kind::Custom:
            if (type.Custom->Unpack)
                return type.Custom->Unpack(reader, value);
            break;
        case Kind::Reference: break;
    }
    DoesNotTravel(type);
}
}
