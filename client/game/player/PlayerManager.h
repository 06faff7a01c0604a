#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "core/KSingleton.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "shared/Teleport.h"
#include "sound/SoundTypes.h"

namespace Messages {
struct AppearPlayer;
struct Dead;
struct DisappearEntity;
struct Member;
struct Move;
struct ParticleEffect;
struct PlayerAimTarget;
struct PlayerBattle;
struct PlayerDisplay;
struct Teleported;
struct Title;
struct VisualEffects;
}
namespace R7Network {
struct PacketHeader;
}
class PlayerBehavior;

// The other players in view. It makes all avatars, also the own one and those in windows, and dresses them. Once the
// main scene is there, it tells the game server that this client is ready.
class PlayerManager : public KSingleton<PlayerManager> {
public:
    engine::Signal<PlayerBehavior&> PlayerAppeared;  // also the own one, in a new body
    engine::Signal<PlayerBehavior&> PlayerDisappeared;
    engine::Signal<PlayerBehavior&> PlayerTitleChanged;
    engine::Signal<PlayerBehavior&> PlayerClanChanged;
    engine::Signal<PlayerBehavior&> DisplayUpdated;
    engine::Signal<Shared::Teleport::TeleportType> Teleported;
    engine::Signal<const std::string&> LocalPlayerDied;  // with the sentence that tells how

    static inline bool ShowDrawLine = true;  // the lines that other players draw

    // Without the own one. Null for who is not in view.
    PlayerBehavior* GetPlayer(std::string_view id) const;
    PlayerBehavior* GetPlayer(const std::function<bool(const PlayerBehavior&)>& predicate) const;
    PlayerBehavior* GetPlayerIncludeLocalPlayer(std::string_view id) const;
    std::vector<PlayerBehavior*> GetPlayers() const;
    void HideOtherPlayers(bool hide);

    // A new avatar. A preview belongs to nobody and stands at the origin.
    static PlayerBehavior& MakePlayerObject(bool male, const engine::Vec3& worldPosition, std::string_view id,
                                            bool isPreview, std::string_view motionName);
    static PlayerBehavior& MakePreview(bool male, const Messages::PlayerDisplay& display);  // for a screen, dressed
    static void SetDisplay(PlayerBehavior& player, const Messages::PlayerDisplay& display, bool hideOtherPlayer = false,
                           bool fromAppear = false, bool handleBoarding = false);
    static SoundSwitch GetVoiceSoundSwitch(bool isMale, int voiceType);

    // For developers: a crowd about the own player, of whom no server knows.
    static void MakePlayers(int count, float radius);

    // False for messages about somebody else.
    bool HandleMoveMsg(const Messages::Move& message);
    bool HandleDisappearMsg(const Messages::DisappearEntity& message);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(PlayerManager)

private:
    engine::Routine SendReadyWhenConnected();
    void OnPreReconnect();
    void OnAppearPlayer(const Messages::AppearPlayer& message, const R7Network::PacketHeader& header);
    void PutIntoWorld(const Messages::AppearPlayer& message);
    void AddOther(const Messages::AppearPlayer& message);
    void SetPlayer(PlayerBehavior& player, float yaw, int floor, const Messages::AppearPlayer& message);
    void OnTeleported(const Messages::Teleported& message);
    void OnMember(const Messages::Member& message);
    void OnTitle(const Messages::Title& message);
    void OnDisplay(const Messages::PlayerDisplay& message);
    void OnDead(const Messages::Dead& message, const R7Network::PacketHeader& header);
    static void CountDeaths();
    void OnVisualEffects(const Messages::VisualEffects& message);
    void OnPlayerBattle(const Messages::PlayerBattle& message, float lateness);
    void OnPlayerAimTarget(const Messages::PlayerAimTarget& message, float lateness);
    void OnParticleEffect(const Messages::ParticleEffect& message, float lateness);

    std::map<std::string, engine::Ref<PlayerBehavior>, std::less<>> _players;
    bool _hideOtherPlayer = false;
};
