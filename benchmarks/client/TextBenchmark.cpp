// Texts in a catalogue of 20,000. Looking one up must not allocate; beside it the same look-ups with a copy of each
// translation. Formatting is for what changes: labels that stay as they are do not ask again.

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <random>
#include <sstream>

#include <benchmark/benchmark.h>

#include "benchmarks/Allocations.h"
#include "engine/text/Concat.h"
#include "text/T.h"

namespace {

using L10N::T;

// The static is filled by the first call alone; later calls hand back the same vector. The
// originals returned are the very keys written to the catalogue, so each of them has a translation
// to find.
const std::vector<std::string>& InstalledTexts() {
    static const auto texts = [] {
        // The random number keeps two runs at the same time from writing over each other's files.
        const auto file = std::filesystem::temp_directory_path() / engine::Concat("texts-", std::random_device()());
        std::vector<std::string> originals;
        std::ofstream listing(file);
        // The entry with the empty msgid is the catalogue's header. Its charset tells msgfmt how
        // to read the Korean keys below.
        listing << "msgid \"\"\nmsgstr \"Content-Type: text/plain; charset=UTF-8\\n\"\n";
        for (int i = 0; i < 20'000; ++i) {
            originals.push_back(engine::Concat("번호가 ", i, "인 긴 글"));
            listing << "msgid \"" << originals.back() << "\"\nmsgstr \"the long text with number " << i << "\"\n";
        }
        // Closing writes out what the stream still holds in its buffer; msgfmt would otherwise
        // read a listing without its end.
        listing.close();
        if (std::system(engine::Concat("msgfmt -o ", file.string(), ".mo ", file.string()).c_str()) != 0)
            std::abort();
        std::ostringstream catalogue;
        catalogue << std::ifstream(file.string() + ".mo", std::ios::binary).rdbuf();
        std::filesystem::remove(file);
        std::filesystem::remove(file.string() + ".mo");
        T::InstallCatalog(catalogue.str(), "en_US");
        return originals;
    }();
    return texts;
}

template <class Use>
void Measure(benchmark::State& state, Use use) {
    // Must come before the count is taken, or the making of the catalogue would be counted with
    // the look-ups.
    const auto& texts = InstalledTexts();
    std::size_t i = 0;
    const std::size_t before = Allocations();
    for (auto _ : state)
        benchmark::DoNotOptimize(use(texts[i++ % texts.size()]));
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(Allocations() - before), benchmark::Counter::kAvgIterations);
}

void TranslatedText(benchmark::State& state) {
    Measure(state, [](const std::string& text) { return T::_(text); });
}
BENCHMARK(TranslatedText);

void TranslatedTextCopied(benchmark::State& state) {
    Measure(state, [](const std::string& text) { return std::string(T::_(text)); });
}
BENCHMARK(TranslatedTextCopied);

void FormattedText(benchmark::State& state) {
    // The format is the same in each pass and only argument 0 changes, so the figure covers one
    // look-up and the filling in of two arguments.
    Measure(state, [](const std::string& text) { return T::_("{0:을} {1:N0}개 얻었다", text, 1234); });
}
BENCHMARK(FormattedText);
}
