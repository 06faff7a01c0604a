#pragma once

#include <string_view>

#include "core/KSingleton.h"

namespace Messages {
struct AppearPlayer;
struct PlayerDisplay;
}
class PlayerBehavior;

// The players of the island. Once the main scene is there, it tells the game server that this one is ready.
class PlayerManager : public KSingleton<PlayerManager> {
public:
    // A new avatar. A preview belongs to nobody and stands at the origin.
    static PlayerBehavior& MakePlayerObject(bool male, const engine::Vec3& position, std::string_view id,
                                            bool isPreview, std::string_view motionName);
    static void SetDisplay(PlayerBehavior& player, const Messages::PlayerDisplay& display);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(PlayerManager)

private:
    engine::Routine SendReadyWhenConnected();
    void OnAppearPlayer(const Messages::AppearPlayer& message);
};
