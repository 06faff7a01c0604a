/*
 * Defines how some value types are packed, unpacked, printed and copied, as tables of functions
 * over untyped pointers. Points travel as arrays of two unsigned integers, 16 bits wide for
 * Point2Form and 8 for ChunkPointForm, while the other forms can only be copied. The functions
 * cast their pointers without a check, so a form must be used with the type it is made for.
 */
#include "net/WireTypes.h"

#include <cmath>

#include "engine/text/Concat.h"
#include "engine/types/MessagePack.h"

using engine::PackReader;
using engine::PackWriter;

namespace net {

namespace {
template <class T>
const T& As(const void* value) { return *static_cast<const T*>(value); }
template <class T>
T& As(void* value) { return *static_cast<T*>(value); }

template <class T>
void Copy(void* to, const void* from) { As<T>(to) = As<T>(from); }

// Reads the array of a value with a fixed number of elements; surplus ones are passed over.
template <class Read>
void ReadElements(PackReader& reader, std::size_t expected, Read read) {
    const std::size_t count = reader.Array();
    // Too short an array fails before anything is written to the value. Surplus elements must be
    // consumed below, or the reader would take them for the next value.
    if (count < expected)
        throw engine::PackError("a value has too few elements");
    read();
    reader.Skip(count - expected);
}

template <class Cut>
void PackPoint(PackWriter& writer, const void* value) {
    const Point2& point = As<Point2>(value);
    writer.Array(2);
    // Coordinates have to fit in Cut, because the cast keeps only the low bits: with 8 bits, 300
    // would go out as 44.
    writer.Unsigned(static_cast<Cut>(point.x));
    writer.Unsigned(static_cast<Cut>(point.y));
}

template <class Cut>
void UnpackPoint(PackReader& reader, void* value) {
    ReadElements(reader, 2, [&] {
        Point2& point = As<Point2>(value);
        // Casting -1 to Cut gives its largest value, 65535 or 255, which is the upper bound
        // accepted here.
        point.x = static_cast<std::int32_t>(reader.Integer(0, static_cast<Cut>(-1)));
        point.y = static_cast<std::int32_t>(reader.Integer(0, static_cast<Cut>(-1)));
    });
}

void PrintPoint(std::string& text, const void* value) {
    const Point2& point = As<Point2>(value);
    text += engine::Concat(point.x, ", ", point.y);
}
}

constinit const engine::CustomForm Point2Form{
    .Pack = PackPoint<std::uint16_t>, .Unpack = UnpackPoint<std::uint16_t>, .Print = PrintPoint, .Copy = Copy<Point2>};
// Chunk points go through the functions for Point2, so a ChunkPoint has to be usable as one.
constinit const engine::CustomForm ChunkPointForm{
    .Pack = PackPoint<std::uint8_t>, .Unpack = UnpackPoint<std::uint8_t>, .Print = PrintPoint, .Copy = Copy<Point2>};
// Still without a wire form:
constinit const engine::CustomForm WorldPositionForm{.Copy = Copy<WorldPosition>};
constinit const engine::CustomForm MoneyForm{.Copy = Copy<Money>};
constinit const engine::CustomForm GaugeForm{.Copy = Copy<GaugePtr>};
constinit const engine::CustomForm OptionalGaugeForm{.Copy = Copy<OptionalGaugePtr>};
constinit const engine::CustomForm ServerTextForm{.Copy = Copy<ServerText>};
constinit const engine::CustomForm OptionalServerTextForm{.Copy = Copy<OptionalServerText>};
constinit const engine::CustomForm BitsForm{.Copy = Copy<std::vector<bool>>};
}
