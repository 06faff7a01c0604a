#pragma once

#include <string>

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"

class KScrollView;

// The player's songs, one row each, and a row for a new one.
class MusicList : public engine::Component {
public:
    engine::Signal<const std::string&> MidiFileClicked;  // its path
    engine::Signal<const std::string&> CreatedNewMusic;  // the name that was typed

    void OnCreate() override;
    void OnEnable() override;

    REFLECTED_COMPONENT(MusicList)

private:
    void OnClickNode();

    engine::Ref<KScrollView> _scrollView;
};
