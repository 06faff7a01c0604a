#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "buildings/kinds/Landowner.h"
#include "engine/objects/SceneObject.h"
#include "sound/SoundTypes.h"

namespace engine::ui {
class Label;
}
class TweenerPlayer;

namespace UI::Alarm {

// Announces the turns of the war for a base, across the whole screen.
class War : public engine::Component {
public:
    using Type = WarTurn;

    void Show(Type type, std::string_view tribe = {});  // the tribe that took the base

    static std::pair<std::string_view, std::string_view> GetEffectText(Type type);  // subject, comment

    void OnCreate() override;

    REFLECTED_COMPONENT(War)

private:
    engine::Ref<TweenerPlayer> _effect;
    engine::Ref<engine::ui::Label> _subject;
    engine::Ref<engine::ui::Label> _comment;
    std::vector<AudioClipType> _sounds;  // by type
};
}
