// From the text of a design document to typed records, beside what the JSON library needs for its own tree of the same
// text. Finding a record must not allocate.

#include <benchmark/benchmark.h>
#include <rapidjson/document.h>

#include "benchmarks/Allocations.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "gamedata/Prototypes.h"

namespace {

// The item prototypes of a very large game: 20 MB.
const std::string& Document() {
    // Built once and then kept, so that the benchmarks read the same bytes.
    static const std::string document = [] {
        std::string text = "{";
        // The size is looked at before each item, so the text passes 20,000,000 by less than one
        // item. Only id 0 goes without a comma in front.
        for (int id = 0; text.size() < 20'000'000; ++id) {
            text += engine::Concat(id ? "," : "", "\"stone_axe_", id, "\":[");
            // Three records for each id, at levels 1, 21 and 41, which cover 1 to 20, 21 to 40 and
            // 41 to 60.
            for (int level = 1; level <= 41; level += 20)
                text += engine::Concat(
                    level > 1 ? "," : "", R"({"min_level":)", level, R"(,"max_level":)", level + 19,
                    R"(,"description":"단단한 돌을 나무 자루에 묶어 만든 도끼. 나무를 베거나 몸을 지킬 때 쓴다.","name":"돌도끼 )",
                    id,
                    R"(","icon":"icon_stone_axe","category":"weapon","sub_categories":["weapon/tool","weapon/axe"],)"
                    R"("trade_locked":false,"dump_locked":false,"dyeables":[0,2],"color_r":"#7A6A55","color_g":"wood",)"
                    R"("color_b":"","hiding_color":false,"immune_to_time":true})");
            text += ']';
        }
        return text + '}';
    }();
    return document;
}

void Document_IntoTheLibrarysTree(benchmark::State& state) {
    for (auto _ : state) {
        rapidjson::Document tree;
        // This Parse leaves the source text as it is, so each pass starts from the same bytes.
        tree.Parse(Document().data(), Document().size());
        benchmark::DoNotOptimize(tree);
    }
}
BENCHMARK(Document_IntoTheLibrarysTree)->Unit(benchmark::kMillisecond);

void Document_IntoRecords(benchmark::State& state) {
    for (auto _ : state) {
        // On the heap, so that the records can be released by hand while the clock stands still.
        auto prototypes = std::make_unique<Yaml::PrototypeYaml>();
        // The JsonDocument is a temporary that lives to the end of this statement: its making and
        // its release both fall within the measured time.
        engine::ReadJson(Yaml::PrototypeYaml::Reflection, engine::JsonDocument(Document()).Root(), prototypes.get());
        state.PauseTiming();  // they stay for as long as the player plays
        prototypes.reset();
        state.ResumeTiming();
    }
}
BENCHMARK(Document_IntoRecords)->Unit(benchmark::kMillisecond);

void RecordByIdAndLevel(benchmark::State& state) {
    auto prototypes = std::make_shared<Yaml::PrototypeYaml>();
    engine::ReadJson(Yaml::PrototypeYaml::Reflection, engine::JsonDocument(Document()).Root(), prototypes.get());
    // The ids are copied out first, because the records are given away just below.
    std::vector<std::string> ids;
    for (const auto& [id, levels] : *prototypes)
        ids.push_back(id);
    Yaml::PrototypeYaml::Initialize(std::move(prototypes));

    std::size_t i = 0;
    const std::size_t before = Allocations();
    // Level 30 belongs to the second of an id's three records, the one from 21 to 40. The index
    // wraps round, so any number of passes will do.
    for (auto _ : state)
        benchmark::DoNotOptimize(Yaml::PrototypeYaml::GetItemPrototype(ids[i++ % ids.size()], 30));
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(Allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(RecordByIdAndLevel);
}
