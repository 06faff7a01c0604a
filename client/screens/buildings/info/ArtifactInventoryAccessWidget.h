#pragma once

#include <functional>
#include <string>

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
}
class Selectable;

// How many things a group of people may take out of a building: the owner steps through a few numbers.
class ArtifactInventoryAccessWidget : public engine::Component {
public:
    engine::Signal<> Closed;

    void Set(std::string text, int accessCount, std::function<void(int)> onChanged);
    void InvokeChanged();  // when the owner leaves it

    static int Next(int value);
    static int Previous(int value);

    void OnCreate() override;

    REFLECTED_COMPONENT(ArtifactInventoryAccessWidget)

private:
    void SetValue(int value);
    std::string HelpText() const;

    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<Selectable> _prevButton;
    engine::Ref<Selectable> _nextButton;
    engine::Ref<engine::ui::Label> _valueLabel;
    engine::Ref<engine::ui::Label> _helpLabel;
    std::string _text;  // the group's name
    int _originalValue = 0;
    int _value = 0;
    std::function<void(int)> _onChanged;
};
