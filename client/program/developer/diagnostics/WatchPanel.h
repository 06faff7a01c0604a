#pragma once

#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
class TextInput;
}
class WatchDocs;

// Shows what the watched expressions come to on the player's avatar. An expression is typed into the field; typing it
// again takes it away.
class WatchPanel : public engine::Component {
public:
    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(WatchPanel)

private:
    void Submit();

    engine::Ref<WatchDocs> _watch;
    engine::Ref<engine::ui::TextInput> _input;
    engine::Ref<engine::ui::Label> _label;
    double _nextUpdateTime = 0;
};
