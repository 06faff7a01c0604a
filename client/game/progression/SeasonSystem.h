#pragma once

#include <string_view>
#include <vector>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"

namespace Messages {
struct Season;
struct Seasons;
}
namespace engine::ui {
class Sprite;
}

namespace Logic {

// The seasons that are on, with their pictures. They are asked for again when one has ended.
class SeasonSystem : public GameSystem<SeasonSystem> {
public:
    engine::Signal<> SeasonUpdated;
    bool Initialized = false;  // the server has told once

    const Messages::Season* GetSeason(std::string_view key) const;  // null for none
    void RefreshSeasons();

    SeasonSystem();
    ~SeasonSystem() override;
    void OnCreate() override;
    void OnFrame() override;

private:
    void OnSeasons(const Messages::Seasons& message);

    std::vector<Messages::Season> _seasons;
    float _seasonsValidAt = 0;  // game time of the next request; 0 for none
};

namespace Season::Util {
// Hides the sprite when there is no such season.
void SetIcon(engine::ui::Sprite* sprite, std::string_view season, bool small);
}
}
