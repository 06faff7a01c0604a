/*
 * Declares a component that holds an instrument's name and signals when the player steps to
 * another.
 */
#pragma once

#include <string>

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
}
class Selectable;

// Steps through the instruments; shows the name of the chosen one.
class InstrumentSelector : public engine::Component {
public:
    // Comes after the name and label are updated, and also when a list of one leads back to the
    // same instrument.
    engine::Signal<const std::string&> InstrumentChanged;

    const std::string& Instrument() const { return _instrument; }
    void Set(const std::string& instrument);  // tells nobody
    // Wraps around at both ends.
    void SetNextInstrument(int offset);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(InstrumentSelector)

private:
    engine::Ref<Selectable> _prevButton;
    engine::Ref<Selectable> _nextButton;
    engine::Ref<engine::ui::Label> _nameLabel;
    std::string _instrument;
};
