#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/ui/Widget.h"

namespace engine::ui {
class Label;
}
namespace Logic::Clan {
class Clan;
}

namespace UI {

// A tribe in a question about it: its level, name and size, a time, and what the player should know.
class ClanAllyInfoWidget : public engine::ui::Widget {
public:
    struct Time {
        double Seconds = 0;
        bool IsDelta = false;  // how long something takes; else when it ends, on the server's clock
    };
    void Set(const std::string& clanId, std::optional<Time> time, std::string comment);

    REFLECTED_COMPONENT(ClanAllyInfoWidget)

private:
    void OnClan(const Logic::Clan::Clan& clan);

    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _memberLabel;
    engine::Ref<engine::ui::Label> _timerLabel;
    engine::Ref<engine::ui::Label> _commentLabel;
    std::string _clanId;
};
}
