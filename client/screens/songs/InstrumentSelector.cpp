/*
 * Keeps the chosen instrument and steps through the list of MusicManager with two buttons. A step
 * goes through Set, which updates name and label, and then signals.
 */
#include "songs/InstrumentSelector.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "sound/music/MusicManager.h"
#include "uikit/Selectable.h"

REFLECT_COMPONENT(InstrumentSelector, engine::Component, FIELDS(_prevButton, _nextButton, _nameLabel), CALLS())

void InstrumentSelector::OnFirstFrame() {
    _prevButton->Clicked.Add(*this, [this] { SetNextInstrument(-1); });
    _nextButton->Clicked.Add(*this, [this] { SetNextInstrument(1); });
}

void InstrumentSelector::Set(const std::string& instrument) {
    _instrument = instrument;
    _nameLabel->SetText(engine::Concat("#music_instrument_", instrument));
}

void InstrumentSelector::SetNextInstrument(int offset) {
    const std::vector<std::string> all = MusicManager::GetInstruments();
    if (all.empty())
        return;
    const auto count = static_cast<int>(all.size());
    const auto current = std::ranges::find(all, _instrument);
    // Adding count keeps the remainder from going negative: of 5 instruments, a step of -1 from
    // index 0 gives (0 - 1 + 5) % 5 = 4. A name that is not in the list leads to the first.
    const int index = current == all.end() ? 0 : (static_cast<int>(current - all.begin()) + offset + count) % count;
    Set(all[static_cast<std::size_t>(index)]);
    InstrumentChanged(_instrument);
}
