/*
 * Defines how values with a form of their own travel in MessagePack: points, positions, money,
 * gauges, texts and bit sets. For each there is a function to pack, one to unpack and one to
 * print, all taking the value as an untyped pointer. Form joins them with a typed copy into the
 * constants at the end, through which the serializer reaches them. The pack and unpack functions
 * of a type must agree on the layout, since nothing in the data names it.
 */
#include "net/WireTypes.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/text/Concat.h"
#include "engine/types/MessagePack.h"
#include "text/LocalizeSystem.h"

using engine::PackReader;
using engine::PackWriter;

namespace net {

namespace {
// The cast is unchecked: the pointer must lead to a T, or to a type that begins with one.
template <class T>
const T& As(const void* value) {
    return *static_cast<const T*>(value);
}
template <class T>
T& As(void* value) {
    return *static_cast<T*>(value);
}

// Reads the array of a value with a fixed number of elements; surplus ones are passed over.
template <class Read>
void ReadElements(PackReader& reader, std::size_t expected, Read read) {
    const std::size_t count = reader.Array();
    if (count < expected)
        throw engine::PackError("a value has too few elements");
    // The callback has to read exactly the expected number of elements, because the skip counts on
    // from there. Of three elements where two are expected, one is skipped, and the reader stands
    // at the next value.
    read();
    reader.Skip(count - expected);
}

// Cut sets the width on the wire, and higher bits are dropped: as a byte, 300 would travel as 44.
template <class Cut>
void PackPoint(PackWriter& writer, const void* value) {
    const Point2& point = As<Point2>(value);
    writer.Array(2);
    writer.Unsigned(static_cast<Cut>(point.x));
    writer.Unsigned(static_cast<Cut>(point.y));
}

template <class Cut>
void UnpackPoint(PackReader& reader, void* value) {
    ReadElements(reader, 2, [&] {
        Point2& point = As<Point2>(value);
        // Converting -1 to Cut gives its largest value, 255 or 65,535, as the upper bound. Points
        // are read back as unsigned, so they come out from 0 upward.
        point.x = static_cast<std::int32_t>(reader.Integer(0, static_cast<Cut>(-1)));
        point.y = static_cast<std::int32_t>(reader.Integer(0, static_cast<Cut>(-1)));
    });
}

void PrintPoint(std::string& text, const void* value) {
    text += As<Point2>(value).ToString();
}

// World positions travel as whole numbers; one below zero as its two's complement.
std::uint32_t ToWire(float coordinate) {
    // NaN has no place in a range and its conversion to an integer would be undefined, so it is
    // sent as 0.
    if (std::isnan(coordinate))
        return 0;
    const double nearest = std::nearbyint(static_cast<double>(coordinate));
    // The range joins the signed and the unsigned 32 bits, so large positive coordinates pass as
    // well as negative ones. The work is done in double because a float can't hold the upper limit
    // exactly.
    const double fitting = std::clamp<double>(nearest, std::numeric_limits<std::int32_t>::min(),
                                              std::numeric_limits<std::uint32_t>::max());
    // The way through 64 bits is needed, since converting a negative floating-point number
    // straight to unsigned is undefined. From there it wraps: -3 becomes 4,294,967,293.
    return static_cast<std::uint32_t>(static_cast<std::int64_t>(fitting));
}

void PackPosition(PackWriter& writer, const void* value) {
    const auto& position = As<WorldPosition>(value);
    writer.Array(2);
    writer.Unsigned(ToWire(position.x));
    writer.Unsigned(ToWire(position.y));
}

void UnpackPosition(PackReader& reader, void* value) {
    ReadElements(reader, 2, [&] {
        auto& position = As<WorldPosition>(value);
        position.x = static_cast<float>(reader.Number());
        position.y = static_cast<float>(reader.Number());
    });
}

void PrintPosition(std::string& text, const void* value) {
    text += As<WorldPosition>(value).ToString();
}

void PackMoney(PackWriter& writer, const void* value) {
    const Money& money = As<Money>(value);
    writer.Array(2);
    writer.Signed(money.Amount);
    // The currency travels as the number of its enumerator, so renumbering the enumeration would
    // change the meaning of what is sent.
    writer.Signed(static_cast<std::int32_t>(money.Currency));
}

void UnpackMoney(PackReader& reader, void* value) {
    using Limits = std::numeric_limits<std::int32_t>;
    ReadElements(reader, 2, [&] {
        Money& money = As<Money>(value);
        money.Amount = static_cast<std::int32_t>(reader.Integer(Limits::min(), Limits::max()));
        money.Currency = static_cast<Shared::Economy::Currency>(reader.Integer(Limits::min(), Limits::max()));
    });
}

void PrintMoney(std::string& text, const void* value) {
    text += As<Money>(value).ToString();
}

void PackText(PackWriter& writer, const void* value) {
    const ServerText& text = As<ServerText>(value);
    // A message id is a map with one entry, the id as its key and nil as its value; a plain text
    // is a bare string. The map must be opened before the key is written.
    if (text.IsMessageId)
        writer.Map(1);
    writer.Text(text);
    if (text.IsMessageId)
        writer.Nil();
}

void PackOptionalText(PackWriter& writer, const void* value) {
    // The text alone decides, so an empty message id becomes nil as well.
    if (As<std::string>(value).empty())
        writer.Nil();
    else
        PackText(writer, value);
}

void UnpackText(PackReader& reader, void* value) {
    // Serves both text forms, as nil is accepted for either. Just the string is assigned:
    // IsMessageId keeps its value, which is false in a fresh message.
    As<std::string>(value) = reader.TakeNil() ? std::string() : LocalizeSystem::UnpackGettextFromMsgPack(reader);
}

void PrintText(std::string& text, const void* value) {
    text += As<std::string>(value);
}

void PackGauge(PackWriter& writer, const void* value) {
    Gauge::PackTo(As<GaugePtr>(value).get(), writer);
}

void PackOptionalGauge(PackWriter& writer, const void* value) {
    // Null is written as nil here, and UnpackOptionalGauge turns nil back into null. The plain
    // form hands the pointer to Gauge as it is.
    if (As<GaugePtr>(value))
        PackGauge(writer, value);
    else
        writer.Nil();
}

void UnpackGauge(PackReader& reader, void* value) {
    As<GaugePtr>(value) = Gauge::UnpackFrom(reader);
}

void UnpackOptionalGauge(PackReader& reader, void* value) {
    if (reader.TakeNil())
        As<GaugePtr>(value).reset();
    else
        UnpackGauge(reader, value);
}

void PrintGauge(std::string& text, const void* value) {
    if (const GaugePtr& gauge = As<GaugePtr>(value))
        text += gauge->ToString();
}

// Eight elements make a byte; the first is its highest bit.
void PackBits(PackWriter& writer, const void* value) {
    const auto& bits = As<std::vector<bool>>(value);
    // Only whole bytes travel, so the reader could not tell padding from elements.
    if (bits.size() % 8 != 0)
        throw engine::PackError("a bit set does not fill its last byte");
    std::vector<std::uint8_t> bytes(bits.size() / 8);
    for (std::size_t i = 0; i < bits.size(); ++i)
        if (bits[i])
            bytes[i / 8] |= static_cast<std::uint8_t>(0x80 >> i % 8);
    writer.Bytes(bytes);
}

void UnpackBits(PackReader& reader, void* value) {
    // Nil is read as an empty set.
    const auto bytes = reader.TakeNil() ? std::span<const std::uint8_t>() : reader.Bytes();
    auto& bits = As<std::vector<bool>>(value);
    bits.assign(bytes.size() * 8, false);
    // The remainder is taken first, then the shift, then the mask: element 9 tests 0x40 in byte 1.
    for (std::size_t i = 0; i < bits.size(); ++i)
        bits[i] = bytes[i / 8] & 0x80 >> i % 8;
}

void PrintBits(std::string& text, const void* value) {
    // Prints the number of elements, such as [16], not their values.
    text += engine::Concat('[', As<std::vector<bool>>(value).size(), ']');
}

template <class T>
void Copy(void* to, const void* from) {
    As<T>(to) = As<T>(from);
}

// T decides how a value is copied, even where the other functions see it through a base type.
template <class T>
constexpr engine::CustomForm Form(decltype(engine::CustomForm::Pack) pack, decltype(engine::CustomForm::Unpack) unpack,
                                  decltype(engine::CustomForm::Print) print) {
    return {.Pack = pack, .Unpack = unpack, .Print = print, .Copy = Copy<T>};
}
}

// Constant initialization puts the forms in place before any dynamic initializer runs, so static
// objects elsewhere can use them.
constinit const engine::CustomForm Point2Form =
    Form<Point2>(PackPoint<std::uint16_t>, UnpackPoint<std::uint16_t>, PrintPoint);
// Chunk points take one byte per coordinate instead of two. The shared functions reach them as
// Point2, so a ChunkPoint has to remain usable as one.
constinit const engine::CustomForm ChunkPointForm =
    Form<ChunkPoint>(PackPoint<std::uint8_t>, UnpackPoint<std::uint8_t>, PrintPoint);
constinit const engine::CustomForm WorldPositionForm = Form<WorldPosition>(PackPosition, UnpackPosition, PrintPosition);
constinit const engine::CustomForm MoneyForm = Form<Money>(PackMoney, UnpackMoney, PrintMoney);
constinit const engine::CustomForm GaugeForm = Form<GaugePtr>(PackGauge, UnpackGauge, PrintGauge);
constinit const engine::CustomForm OptionalGaugeForm =
    Form<OptionalGaugePtr>(PackOptionalGauge, UnpackOptionalGauge, PrintGauge);
constinit const engine::CustomForm ServerTextForm = Form<ServerText>(PackText, UnpackText, PrintText);
constinit const engine::CustomForm OptionalServerTextForm =
    Form<OptionalServerText>(PackOptionalText, UnpackText, PrintText);
constinit const engine::CustomForm BitsForm = Form<std::vector<bool>>(PackBits, UnpackBits, PrintBits);
}
