// Typical messages packed and unpacked, beside msgpack-cxx on the same data and a plain copy of the bytes. Aim: ahead
// of msgpack-cxx both ways, and no memory asked for beyond the texts and arrays that a message holds.

#include <cstring>
#include <stdexcept>

#include <benchmark/benchmark.h>

#include "benchmarks/Allocations.h"
#include "engine/text/Concat.h"
#include "engine/types/MessagePack.h"
#include "engine/types/Type.h"
#include "messages/buildings/Artifact.h"
#include "messages/entities/Movement.h"
#include "messages/items/Inventory.h"

#if __has_include(<msgpack.hpp>)
#include "benchmarks/client/net/MsgpackMessages.h"
#define HAS_MSGPACK
#endif

namespace {

using engine::Concat;

// Two nodes, 86,400 apart in time, between which the value falls from 80 to 20. Each call makes a
// gauge of its own, so no two items share one.
GaugePtr Wear() {
    return std::make_shared<Gauge>(100.0f, 0.0f, Gauge::Nodes{{1.7e9, 80}, {1.7e9 + 86400, 20}});
}

// One movement with a path of two points: 200 further along the first axis within 0.5 of time.
Messages::Move SmallMove() {
    const Messages::Location start{{12'345, 6'789}, 90, 1.7e9, 0, 0};
    const Messages::Location end{{12'545, 6'789}, 90, 1.7e9 + 0.5, 0, 0};
    return {"5f3a9c0e7b1d", {{"run", 1, 1, 360, {start, end}}}};
}

// The large case: 200 items with ids of their own and levels from 10 to 209. Members not set here
// keep their defaults.
Messages::InventoryItems Inventory() {
    Messages::InventoryItems inventory{.EntityId = "5f3a9c0e7b1d"};
    for (int i = 0; i < 200; ++i) {
        Messages::Item& item = inventory.Items.emplace_back();
        item.Id = Concat("5f3a9c0e7b1d", i);
        item.Name = "a stone axe";
        item.Icon = "icon_stone_axe";
        item.Prototype = "tool_stone_axe";
        item.Level = 10 + i;
        item.Size = 3;
        item.Durability = Wear();
        item.FounderId = "5f3a9c0e7b1d";
        item.Tags = {{"axe", 12}, {"wood", 3}, {"stone", 5}};
        item.Performance = {{"attack", "attack power", "icon_attack", {{"value", 12.5f}}, {}}};
    }
    return inventory;
}

Messages::AppearArtifact Building() {
    Messages::AppearArtifact building{
        .EntityId = "5f3a9c0e7b1d", .EntityType = 812, .Tile = {512, 640}, .Size = {4, 4}};
    // The display, the tags and the states each carry the entity's id again, so it is filled in
    // for all of them.
    building.Display.EntityId = building.EntityId;
    building.Display.Color = "aa8844";
    building.Display.Parts = {{"wall", "wall_wood_02"}, {"roof", "roof_straw_01"}, {"door", "door_wood_01"}};
    building.Display.Textures = {{"wall", "wood_dark"}, {"roof", "straw"}};
    building.Display.Decorations = {{"sign", {"sign_01", "ffffff"}}};
    building.Tags = {building.EntityId, {{"house", 20}, {"shelter", 4}}};
    building.States.EntityId = building.EntityId;
    building.States.Durability = Wear();
    building.States.Level = 20;
    building.FounderEntityId = "5f3a9c0e7b1d";
    return building;
}

// Shared by all benchmarks here and made once, so that packing needs no memory for its output. A
// message has to fit into these 262,144 bytes.
std::vector<std::uint8_t> buffer(262'144);

// The result points into the shared buffer and covers just the bytes written. It holds until the
// next call, which writes over it.
template <class T>
std::span<const std::uint8_t> PackedBody(const T& message) {
    engine::PackWriter writer(buffer);
    engine::Pack(writer, T::Reflection, &message);
    return {buffer.data(), writer.Size()};
}

// The size is that of one packed message. All benchmarks of a message pass the same one, so their
// bytes per second can be compared directly.
template <class Step>
void Measure(benchmark::State& state, std::size_t size, Step step) {
    const std::size_t before = Allocations();
    for (auto _ : state)
        step();
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(Allocations() - before), benchmark::Counter::kAvgIterations);
    state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * size));
}

template <auto Make>
void Pack(benchmark::State& state) {
    const auto message = Make();
    // Packed once beforehand, only to learn the size.
    const std::size_t size = PackedBody(message).size();
    Measure(state, size, [&] { benchmark::DoNotOptimize(PackedBody(message)); });
}

template <auto Make>
void Unpack(benchmark::State& state) {
    const auto message = Make();
    // Stays valid throughout, since nothing in the measured step packs anything.
    const auto body = PackedBody(message);
    Measure(state, body.size(), [&] {
        // A new message in each pass, so its texts and arrays are asked for and released every
        // time, as with a message that has just arrived.
        auto read = decltype(Make()){};
        engine::PackReader reader(body);
        engine::Unpack(reader, read.Reflection, &read);
        benchmark::DoNotOptimize(read);
    });
}

template <auto Make>
void CopyBytes(benchmark::State& state) {
    // The message itself is gone after this line; its bytes remain in the shared buffer.
    const auto body = PackedBody(Make());
    std::vector<std::uint8_t> copy(body.size());
    Measure(state, body.size(), [&] {
        std::memcpy(copy.data(), body.data(), body.size());
        benchmark::DoNotOptimize(copy.data());
        // Makes the compiler take the copied bytes as read, or it could drop the memcpy.
        benchmark::ClobberMemory();
    });
}

#ifdef HAS_MSGPACK
// The unpacked tree lives only until the end of this expression, which is enough: the conversion
// fills a T that owns its texts.
template <class T>
T Converted(std::span<const std::uint8_t> body) {
    return msgpack::unpack(reinterpret_cast<const char*>(body.data()), body.size()).get().template as<T>();
}

template <auto Make, class T>
void MsgpackPack(benchmark::State& state) {
    const auto body = PackedBody(Make());
    // Read from our own packed bytes, so that both libraries pack the same data.
    const T message = Converted<T>(body);
    // As large as the shared buffer from the start, and clear() keeps the memory, so it needn't
    // grow while measured.
    msgpack::sbuffer result(buffer.size());
    Measure(state, body.size(), [&] {
        result.clear();
        msgpack::pack(result, message);
        benchmark::DoNotOptimize(result.data());
    });
}

template <auto Make, class T>
void MsgpackUnpack(benchmark::State& state) {
    const auto body = PackedBody(Make());
    Measure(state, body.size(), [&] {
        // Covers both stages, from bytes to the library's tree and from there to the struct.
        T message = Converted<T>(body);
        benchmark::DoNotOptimize(message);
    });
}
#define MEASURE_MSGPACK(make, T)              \
    BENCHMARK(MsgpackPack<make, Msgpack::T>); \
    BENCHMARK(MsgpackUnpack<make, Msgpack::T>);
#else
// Empty without msgpack-cxx, so that MEASURE below serves both cases.
#define MEASURE_MSGPACK(make, T)
#endif

// Takes the function that makes the message and the name of its struct in the Msgpack namespace.
// The two may differ, as Building and AppearArtifact do.
#define MEASURE(make, T)        \
    BENCHMARK(CopyBytes<make>); \
    BENCHMARK(Pack<make>);      \
    BENCHMARK(Unpack<make>);    \
    MEASURE_MSGPACK(make, T)

MEASURE(SmallMove, Move)
MEASURE(Inventory, InventoryItems)
MEASURE(Building, AppearArtifact)
}
