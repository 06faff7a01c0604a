/*
 * Turns packed byte records into vectors of structs and back, and names the fields of two types
 * for reflection. Read and Write both take the field order from FieldsOf, so one change there
 * alters both directions alike. Copying goes field by field, since a struct in memory may have
 * padding that the bytes lack.
 */
#include "world/TerrainData.h"

#include <bit>
#include <cstring>
#include <tuple>

#include "engine/types/Reflect.h"

namespace TerrainData {

REFLECT(LandmarkInfo, (X, "X"), (Y, "Y"), (Id, "Id"), (Rotate, "Rotate"), (OffsetX, "OffsetX"), (OffsetY, "OffsetY"),
        (OffsetZ, "OffsetZ"), (ScaleX, "ScaleX"), (ScaleY, "ScaleY"), (ScaleZ, "ScaleZ"))
REFLECT(Indicator, (Tile, "Tile"), (EntityType, "EntityType"))

namespace {

// The records lie field after field, without gaps, the low byte of a number first.
static_assert(std::endian::native == std::endian::little);

// The constraint picks this overload for records with a Rotate. The order here is the order of the
// bytes, and the sizes 2+2+2+1+2+2+2+1+1+1 must add up to RawLandmarkDataSize, 16.
auto FieldsOf(auto& landmark) requires requires {
    landmark.Rotate;
}
{
    return std::tie(landmark.X, landmark.Y, landmark.Id, landmark.Rotate, landmark.OffsetX, landmark.OffsetY,
                    landmark.OffsetZ, landmark.ScaleX, landmark.ScaleY, landmark.ScaleZ);
}
auto FieldsOf(auto& natural) {
    return std::tie(natural.X, natural.Y, natural.EntityType);
}

template <class Record>
std::vector<Record> Read(std::span<const std::uint8_t> bytes, std::size_t size) {
    // The division rounds down, so a rest shorter than one record is left out: 20 bytes at size 6
    // give 3 records.
    std::vector<Record> records(bytes.size() / size);
    const std::uint8_t* next = bytes.data();
    const auto read = [&](auto& field) {
        // A plain cast would not do, because a field can begin at an odd address: OffsetX starts
        // at byte 7.
        std::memcpy(&field, next, sizeof field);
        next += sizeof field;
    };
    for (Record& record : records)
        std::apply([&](auto&... fields) { (read(fields), ...); }, FieldsOf(record));
    return records;
}

template <class Record>
std::vector<std::uint8_t> Write(std::span<const Record> records) {
    std::vector<std::uint8_t> bytes;
    const auto write = [&](const auto& field) {
        const auto* first = reinterpret_cast<const std::uint8_t*>(&field);
        bytes.insert(bytes.end(), first, first + sizeof field);
    };
    for (const Record& record : records)
        std::apply([&](const auto&... fields) { (write(fields), ...); }, FieldsOf(record));
    return bytes;
}
}

std::optional<std::vector<LandmarkInfo>> LandmarkInfo::FromBytes(std::span<const std::uint8_t> bytes,
                                                                 std::size_t offset) {
    // The first test must precede the subtraction, which would wrap around for an offset beyond
    // the end. An offset right at the end gives an empty list, not nothing.
    if (offset > bytes.size() || (bytes.size() - offset) % RawLandmarkDataSize != 0)
        return {};
    return Read<LandmarkInfo>(bytes.subspan(offset), RawLandmarkDataSize);
}

std::vector<std::uint8_t> LandmarkInfo::ToBytes(std::span<const LandmarkInfo> list) {
    return Write(list);
}

std::vector<NaturalInfo> NaturalInfo::FromBytes(std::span<const std::uint8_t> bytes) {
    return Read<NaturalInfo>(bytes, RawNaturalDataSize);
}

std::vector<std::uint8_t> NaturalInfo::ToBytes(std::span<const NaturalInfo> list) {
    return Write(list);
}
}
