/*
 * Turns the server's messages about players into avatars and keeps those of the others by id. An
 * appearance builds the avatar, then SetPlayer and SetDisplay name and dress it; later messages
 * look it up and change a part of it. The own avatar is not in _players but in
 * PlayerBehavior::LocalPlayer, so handlers that may concern him search with
 * GetPlayerIncludeLocalPlayer, while the relayed ones search only among the others. Signals tell
 * the rest of the game what has changed.
 */
#include "player/PlayerManager.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "core/AdvertisingKit.h"
#include "core/ColorExtensions.h"
#include "core/Maths.h"
#include "core/Preferences.h"
#include "core/Session.h"
#include "engine/assets/Assets.h"
#include "engine/documents/Document.h"
#include "engine/log/Log.h"
#include "engine/math/Random.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/routines/Routine.h"
#include "engine/text/Concat.h"
#include "gamedata/Accessories.h"
#include "messages/entities/AppearPlayer.h"
#include "messages/entities/Death.h"
#include "messages/entities/DisappearEntity.h"
#include "messages/entities/Drawing.h"
#include "messages/entities/Effects.h"
#include "messages/entities/PlayerNotices.h"
#include "net/Connections.h"
#include "player/EntityRef.h"
#include "player/PathMovable.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/appearance/CreateCharacterData.h"
#include "player/fights/DeathActionDescriptor.h"
#include "player/riding/Driver.h"
#include "render/animation/AnimationEventController.h"
#include "render/bones/BoneLookAtTarget.h"
#include "shared/NetworkEnums.h"
#include "ui/PlayerText.h"
#include "world/TerrainA6.h"

using engine::Vec3;
using CostumeType = CharacterCostume::CostumeType;

REFLECT_COMPONENT(PlayerManager, engine::Component, FIELDS(), CALLS())

void PlayerManager::OnFirstFrame() {
    Session::PreReconnect.Add(*this, &PlayerManager::OnPreReconnect);
    R7Network::Connection& server = Connections::Frontend();
    server.On<Messages::AppearPlayer>(*this, &PlayerManager::OnAppearPlayer);
    server.On<Messages::Teleported>(*this, &PlayerManager::OnTeleported);
    server.On<Messages::Member>(*this, &PlayerManager::OnMember);
    server.On<Messages::Title>(*this, &PlayerManager::OnTitle);
    server.On<Messages::PlayerDisplay>(*this, &PlayerManager::OnDisplay);
    server.On<Messages::Dead>(*this, &PlayerManager::OnDead);
    server.On<Messages::Revived>([](const Messages::Revived&) {});  // his gauges tell it, too
    server.On<Messages::PlayerVoice>([](const Messages::PlayerVoice&) {});
    server.On<Messages::VisualEffects>(*this, &PlayerManager::OnVisualEffects);
    server.RegisterRelayHandler<Messages::PlayerBattle>(*this, &PlayerManager::OnPlayerBattle);
    server.RegisterRelayHandler<Messages::PlayerAimTarget>(*this, &PlayerManager::OnPlayerAimTarget);
    server.RegisterRelayHandler<Messages::ParticleEffect>(*this, &PlayerManager::OnParticleEffect);
    // Comes last, so that the handlers above are in place before the arrival is announced.
    StartRoutine(SendReadyWhenConnected());
}

// Lets at least one frame pass, then looks once a frame until the connection stands.
// Session::Arrived is not called before that, however long it takes.
engine::Routine PlayerManager::SendReadyWhenConnected() {
    co_await engine::NextFrame();
    while (!Connections::Frontend().Connected())
        co_await engine::NextFrame();
    Session::Arrived();
}

// --- Who is there

PlayerBehavior* PlayerManager::GetPlayer(std::string_view id) const {
    const auto found = _players.find(id);
    // Null for an unknown id as well as for an entry whose reference is empty; the loops below
    // skip such entries, too.
    return found == _players.end() ? nullptr : found->second.Get();
}

// Gives the first match in the map's order, so a predicate that fits several players yields just
// one of them. The own avatar is not asked.
PlayerBehavior* PlayerManager::GetPlayer(const std::function<bool(const PlayerBehavior&)>& predicate) const {
    for (const auto& [id, player] : _players)
        if (player && predicate(*player))
            return player;
    return nullptr;
}

PlayerBehavior* PlayerManager::GetPlayerIncludeLocalPlayer(std::string_view id) const {
    PlayerBehavior* own = PlayerBehavior::LocalPlayer;
    return own && own->EntityId == id ? own : GetPlayer(id);
}

// The list is a copy, but its pointers are raw: use them at once and do not keep them, as a
// disappearance or a reconnect destroys the avatars.
std::vector<PlayerBehavior*> PlayerManager::GetPlayers() const {
    std::vector<PlayerBehavior*> players;
    for (const auto& [id, player] : _players)
        if (player)
            players.push_back(player);
    return players;
}

// Stores the choice besides applying it, because SetPlayer and OnDisplay hand it to SetDisplay:
// who appears or changes clothes while the others are hidden stays hidden as well. Showing them
// again leaves out those whose display says Invisible.
void PlayerManager::HideOtherPlayers(bool hide) {
    _hideOtherPlayer = hide;
    for (PlayerBehavior* player : GetPlayers())
        player->SetVisible(!hide && !player->Display.Invisible);
}

// --- Avatars

PlayerBehavior& PlayerManager::MakePlayerObject(bool male, const Vec3& worldPosition, std::string_view id,
                                                bool isPreview, std::string_view motionName) {
    const char* path = male ? "models/people/male.prefab" : "models/people/female.prefab";
    const auto body = engine::Assets::Load<engine::Document>(path);
    // A missing prefab is logged but still gives a bare object, since the callers get a reference
    // and need a PlayerBehavior behind it.
    engine::SceneObject& object = body ? body->Build() : engine::World::Current().Create("Player");
    if (!body)
        engine::Log::Error(engine::Concat("There is no ", path));
    auto& player = object.GetOrAdd<PlayerBehavior>();
    player.EntityId = id;
    player.IsMale = male;
    player.IsPreview = isPreview;
    // World positions are converted against the terrain's present origin; a preview ignores the
    // given position and stands at zero.
    player.SetCurrentPosition(isPreview ? Vec3(0) : TerrainA6::WorldPositionToClientPosition(worldPosition));
    player.PlayMotionForcely(motionName.empty() ? PlayerBehavior::DefaultMotion : motionName, 1);
    player.LateMotionUpdate();
    // A preview does not turn its head after anything, and its motions set off no animation
    // events. Either component may be absent, as on the bare object above.
    if (isPreview) {
        if (auto* head = object.Get<BoneLookAtTarget>())
            head->SetEnabled(false);
        if (auto* events = object.Get<AnimationEventController>())
            engine::Destroy(*events);
    }
    return player;
}

namespace {
// Takes exactly three colors: a list of two or four gives the default ItemColor, just as an absent
// one does.
ItemColor ToThreeColors(const std::optional<std::vector<std::string>>& hexes) {
    return hexes && hexes->size() == 3 ? ItemColor(*hexes) : ItemColor();
}
ItemColor ToItemColor(const std::optional<std::string>& hex) {
    return hex && !hex->empty() ? ItemColor(*hex) : ItemColor();
}
}

// The preview enters neither _players nor LocalPlayer, so the message handlers do not reach it,
// and a reconnect leaves it alone.
PlayerBehavior& PlayerManager::MakePreview(bool male, const Messages::PlayerDisplay& display) {
    PlayerBehavior& preview = MakePlayerObject(male, Vec3(0), {}, true, PlayerBehavior::DefaultMotion);
    preview.SetPlaneShadowEnabled(false);
    SetDisplay(preview, display);
    return preview;
}

// Applies a display as a whole, not as a difference to the last one. A part that is absent is
// passed on as an empty string or a default color instead of being skipped, so callers must give
// the full display.
void PlayerManager::SetDisplay(PlayerBehavior& player, const Messages::PlayerDisplay& display, bool hideOtherPlayer,
                               bool fromAppear, bool handleBoarding) {
    player.Display = display;
    player.ChangeCostume(CostumeType::Body, display.Body);
    player.ChangeCostume(CostumeType::Head, display.Head.value_or(""));
    player.ChangeCostume(CostumeType::Beard, display.Beard.value_or(""));
    player.ChangeCostume(CostumeType::Hair, display.Hair);
    player.ChangeEquipment(display.Equip.value_or(""));
    // The display names an accessory by its key, and the model comes from the game data. An
    // unknown key ends as an empty model, like no accessory at all.
    const auto accessory = Yaml::Accessories::Get(display.Accessory.value_or(""));
    player.ChangeAccessory(CharacterCostume::FlagAttachBone, accessory ? accessory->Model : "");

    player.ChangeCostumeColor(CostumeType::Body, ToThreeColors(display.BodyColor));
    player.ChangeCostumeColor(CostumeType::Head, ToThreeColors(display.HeadColor));
    player.ChangeCostumeColor(CostumeType::Skin, ToItemColor(display.SkinColor));
    player.ChangeCostumeColor(CostumeType::Hair, ToItemColor(display.HairColor));
    player.ChangeCostumeColor(CostumeType::Eye, ToItemColor(display.EyeColor));
    player.ChangeCostumeColor(CostumeType::Lip, ToItemColor(display.LipColor));
    player.ChangeEquipmentColor(ToThreeColors(display.EquipColor));

    // A size of zero or less counts as not given and becomes 1.
    player.ChangeBodySize(display.BodySize > 0 ? display.BodySize : 1);
    // Relies on IsMale, which MakePlayerObject has set before.
    player.VoiceSoundSwitch = GetVoiceSoundSwitch(player.IsMale, display.VoiceType);
    if (handleBoarding)
        player.SetBoardingOn(display.BoardingOn, display.VehicleEntityId, fromAppear);
    // The own avatar stays visible even when its display says Invisible; another is shown only if
    // neither the general hiding nor his own display forbids it.
    player.SetVisible(player.IsLocalPlayer() || !(hideOtherPlayer || display.Invisible));
}

// Builds the switch's state from sex and number: a man with type 0 gets Male01, since types below
// 1 count as 1, and a woman with type 12 gets Female12. The longest result has 6 letters, 10
// digits and the closing zero, 17 characters, so the buffer suffices.
SoundSwitch PlayerManager::GetVoiceSoundSwitch(bool isMale, int voiceType) {
    char state[24];
    std::snprintf(state, sizeof(state), "%s%02d", isMale ? "Male" : "Female", std::max(voiceType, 1));
    return SoundSwitch::Set(SoundSwitch::PlayerVoice, state);
}

// Fills the surroundings with generated players by handing made-up appearance messages to the
// connection, so that they take the same way through OnAppearPlayer as real ones. Men and women
// alternate, beginning with a man: a count of 5 gives 3 men and 2 women.
void PlayerManager::MakePlayers(int count, float radius) {
    constexpr float MostIds = 100000, Life = 100;
    const Vec3 middle = PlayerBehavior::LocalPlayer ? PlayerBehavior::LocalPlayer->CurrentPosition() : Vec3(0);
    for (int i = 0; i < count; ++i) {
        const bool isMale = i % 2 == 0;
        // Ids are drawn at random and may repeat. OnAppearPlayer adds no second avatar for a known
        // id, so fewer than count can appear.
        const std::string id = engine::Concat(engine::Random::Range(0.0f, MostIds));
        // The square root spreads them evenly over the disc. A random value of 0.25 gives half the
        // radius, so a quarter of them land in the inner half, which is a quarter of the area;
        // without the root they would crowd in the middle.
        const Vec3 aside = radius * std::sqrt(engine::Random::Value()) *
                           Utils::Maths::CalcDirectionFromYaw(engine::Random::Range(0.0f, 360.0f));
        Messages::Location place;
        place.Position.SetFromClientPosition(middle + aside);
        Messages::AppearPlayer message{.EntityId = id,
                                       .EntityType = isMale ? NetworkEnums::MALE : NetworkEnums::FEMALE,
                                       .Name = id,
                                       .Title = {.EntityId = id, ._Title = "Generated"},
                                       .Member = {.EntityId = id},
                                       .Display = CreateCharacterData::CreateRandom(isMale).Costume(),
                                       .Move = {.EntityId = id, .Movements = {{.Path = {place}}}},
                                       .Survival = {.EntityId = id}};
        message.Display.EntityId = id;
        message.Survival.Life = std::make_shared<Gauge>(Life, 0.0f, Gauge::Nodes{{0, Life}});
        Connections::Frontend().Handle(message);
    }
}

// --- They come and go

void PlayerManager::OnAppearPlayer(const Messages::AppearPlayer& message, const R7Network::PacketHeader& header) {
    // The own id always builds a new avatar, while another player who is known already keeps his.
    if (message.EntityId == Session::PlayerId)
        PutIntoWorld(message);
    else if (!GetPlayer(message.EntityId))
        AddOther(message);
    // Passed on as a message of its own, and only now, when the avatar it belongs to has been
    // made.
    Connections::Frontend().Handle(message.Survival, header);
}

// The own player, for the first time or anew.
void PlayerManager::PutIntoWorld(const Messages::AppearPlayer& message) {
    // A message carries movements over time, so the place is the one for the buffered server time.
    // Without one, the avatar from before stays untouched.
    const auto location = PathMovable::GetLocation(message.Move, Connections::Frontend().GetBufferedServerTime());
    if (!location)
        return engine::Log::Error("The player appeared nowhere");
    // The scene's origin may move there first.
    if (TerrainA6* terrain = TerrainA6::Instance())
        terrain->SetCorrectionPostion(location->Position.ToVector2());
    const std::string motion = PathMovable::GetLatestMotionName(message.Move);
    // Converts the position to client coordinates, so it has to follow the correction above; the
    // other way round, the avatar would be placed by the old origin.
    PlayerBehavior& player = MakePlayerObject(message.EntityType == NetworkEnums::MALE, location->Position.ToVector3(),
                                              message.EntityId, false, motion);
    player.Object().Name = "Player";
    PlayerBehavior* before = PlayerBehavior::LocalPlayer;
    // The new avatar takes over before the old one is destroyed, so LocalPlayer does not point to
    // a destroyed object. SetPlayer follows later because SetDisplay asks IsLocalPlayer to decide
    // on visibility.
    PlayerBehavior::SetLocalPlayer(player);
    if (before)
        engine::Destroy(before->Object());
    SetPlayer(player, location->Yaw, location->Floor, message);
    if (PlayerController::HasInstance())
        PlayerController::Instance()->BeginAt(player.CurrentPosition(), location->Yaw, location->Height, motion);
    PlayerAppeared(player);
}

void PlayerManager::AddOther(const Messages::AppearPlayer& message) {
    const double now = Connections::Frontend().GetBufferedServerTime();
    const auto location = PathMovable::GetLocation(message.Move, now);
    if (!location)
        return engine::Log::Error(engine::Concat("A player appeared nowhere: ", message.EntityId));
    PlayerBehavior& player =
        MakePlayerObject(message.EntityType == NetworkEnums::MALE, location->Position.ToVector3(), message.EntityId,
                         false, PathMovable::GetInitialMotionName(message.Move, now));
    // The avatar starts with the motion that fits the present time, and the movements in the
    // message carry it on from there. The own player instead gets the latest motion and is led by
    // his controller.
    player.PathMovable().HandleMoveMsg(message.Move);
    SetPlayer(player, location->Yaw, location->Floor, message);
    // GetPlayer finds him from here on. The title and clan signals in SetPlayer come earlier, so
    // their listeners must use the avatar they are given; at PlayerAppeared the lookup works.
    _players[message.EntityId] = &player;
    PlayerAppeared(player);
}

void PlayerManager::SetPlayer(PlayerBehavior& player, float yaw, int floor, const Messages::AppearPlayer& message) {
    player.Floor = static_cast<std::uint8_t>(floor);
    player.TurnToYaw(yaw, true);
    player.PlayerName = PlayerText(message.Name);
    player.Freq = message.Freq;
    player.Level = message.Level;
    player.EntityTypeId = message.EntityType;
    player.SetWeaponData(message.Display.WeaponInfo);
    SetDisplay(player, message.Display, _hideOtherPlayer, true, true);
    player.Title = message.Title;
    PlayerTitleChanged(player);
    player.Clan = message.Member;
    player.Clan.ClanName = PlayerText(player.Clan.ClanName);
    PlayerClanChanged(player);
}

// False means that the id is not one of the other players. The order matters: listeners hear of it
// while the avatar is whole and still listed, a rider leaves his vehicle while he exists, and only
// then are object and entry removed.
bool PlayerManager::HandleDisappearMsg(const Messages::DisappearEntity& message) {
    PlayerBehavior* player = GetPlayer(message.EntityId);
    if (!player)
        return false;
    PlayerDisappeared(*player);
    if (player->IsRiding())
        player->Driver()->Unmount({}, true);
    engine::Destroy(player->Object());
    _players.erase(message.EntityId);
    return true;
}

// The server tells anew who is there.
void PlayerManager::OnPreReconnect() {
    // The own avatar is not among these; PutIntoWorld replaces it when the server lets him appear
    // again.
    for (const PlayerBehavior* player : GetPlayers())
        engine::Destroy(player->Object());
    _players.clear();
}

// --- What they do

bool PlayerManager::HandleMoveMsg(const Messages::Move& message) {
    PlayerBehavior* player = GetPlayerIncludeLocalPlayer(message.EntityId);
    // Where he goes himself, the own player knows before the server does.
    if (player && (!player->IsLocalPlayer() || player->IsCombatMode()))
        player->HandleMoveMsg(message);
    // True for any known player, even if the own one ignored the message: it says whose message
    // this was, not whether he moved.
    return player;
}

void PlayerManager::OnTeleported(const Messages::Teleported& message) {
    if (PlayerController::HasInstance())
        PlayerController::Instance()->Teleport(TerrainA6::TilePositionToClientPosition(message.Tile, true),
                                               message.Type, false);
    // Raised right after the request and also without a controller. The teleport itself goes on
    // behind a curtain, so listeners cannot count on the avatar having arrived.
    Teleported(message.Type);
}

void PlayerManager::OnMember(const Messages::Member& message) {
    if (PlayerBehavior* player = GetPlayerIncludeLocalPlayer(message.EntityId)) {
        player->Clan = message;
        PlayerClanChanged(*player);
    }
}

void PlayerManager::OnTitle(const Messages::Title& message) {
    if (PlayerBehavior* player = GetPlayerIncludeLocalPlayer(message.EntityId)) {
        player->Title = message;
        PlayerTitleChanged(*player);
    }
}

void PlayerManager::OnDisplay(const Messages::PlayerDisplay& message) {
    if (PlayerBehavior* player = GetPlayerIncludeLocalPlayer(message.EntityId)) {
        SetDisplay(*player, message, _hideOtherPlayer, false, true);
        player->SetWeaponData(message.WeaponInfo);
        DisplayUpdated(*player);
    }
}

// The own player has died: he reads why, then chooses how to live again.
void PlayerManager::OnDead(const Messages::Dead&, const R7Network::PacketHeader& header) {
    // Waits for the time in the header instead of acting on receipt; the death message is put
    // together only then.
    Connections::Frontend().AtServerTime(*this, header.Time, [this] {
        LocalPlayerDied(DeathActionDescriptor::GetDeathMsg());
        CountDeaths();
    });
}

// Counts up to the third death and then stops. From a stored 0, the first death stores 1 and asks
// for Death1, the second only stores 2, the third stores 3 and asks for Death3. The fourth comes
// to 4 and returns before writing, so the stored value stays 3 and neither placement is asked for
// again.
void PlayerManager::CountDeaths() {
    constexpr const char* Key = "DeadCount";
    constexpr int Third = 3;
    const int deaths = Preferences::GetInt(Key) + 1;
    if (deaths > Third)
        return;
    Preferences::SetInt(Key, deaths);
    if (deaths == 1)
        AdvertisingKit::CreatePlacement("Death1");
    else if (deaths == Third)
        AdvertisingKit::CreatePlacement("Death3");
}

void PlayerManager::OnVisualEffects(const Messages::VisualEffects& message) {
    if (PlayerBehavior* player = GetPlayerIncludeLocalPlayer(message.EntityId)) {
        player->SetParticleEffects(message.Effects);
        // Without a skin effect in the message an empty name is applied, rather than the call
        // being left out.
        player->Costume().ApplySkinEffect(message.SkinEffect.value_or(""));
    }
}

// Searches only among the others, so a relayed message with the own id would not change the own
// combat mode.
void PlayerManager::OnPlayerBattle(const Messages::PlayerBattle& message, float) {
    if (PlayerBehavior* player = GetPlayer(message.PlayerInfo.PlayerId))
        player->SetCombatMode(message.IsAimMode);
}

void PlayerManager::OnPlayerAimTarget(const Messages::PlayerAimTarget& message, float) {
    if (PlayerBehavior* player = GetPlayer(message.PlayerInfo.PlayerId))
        player->SetTarget(FindEntity(message.Target));
}

void PlayerManager::OnParticleEffect(const Messages::ParticleEffect& message, float) {
    PlayerBehavior* player = GetPlayer(message.EntityId);
    // A hidden avatar emits nothing, or its particles would appear in empty air and give its place
    // away.
    if (player && player->GetVisible())
        player->EmitParticle(message.Path, message.Bone, true);
}
