// What the console understands besides the servers' cheats.
#include <charconv>

#include "buildings/statues/VoxelStatueEditorGroup.h"
#include "combat/CombatSystem.h"
#include "core/Enums.h"
#include "core/Maths.h"
#include "core/StringExtensions.h"
#include "developer/cheats/Commands.h"
#include "developer/console/DevelopmentConsole.h"
#include "engine/app/Time.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"
#include "engine/routines/Routine.h"
#include "engine/text/Concat.h"
#include "guide/PlayGuideSystem.h"
#include "login/PlatformAchievementSystem.h"
#include "map/MapPositionParser.h"
#include "menus/MenuSystem.h"
#include "messages/progression/Quest.h"
#include "messages/world/Cheat.h"
#include "messages/world/PointOfInterest.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/fights/DamageEffectManager.h"
#include "player/movement/LocalMotionUpdater.h"
#include "progression/QuestSystem.h"
#include "render/CameraController.h"
#include "render/grading/CustomColorCorrectionEffect.h"
#include "settings/PushNotificationSystem.h"
#include "social/SocialSystem.h"
#include "ui/UIManager.h"
#include "ui/UriParser.h"
#include "uikit/MessageBox.h"
#include "vehicles/VehicleAirBalloon.h"
#include "world/TerrainA6.h"
#include "world/TerrainMeta.h"
#include "world/TimeGauge.h"

using engine::Concat;
using engine::Vec3;
using Utils::Extensions::ToFloat;
using Utils::Extensions::ToInt;

namespace {
// Reads the whole text as one number or gives nothing: "1.5" becomes 1.5, while "1.5s" stops short
// of the end and is refused, as are an empty text and a value too large for a float. Callers can
// so tell a missing number from a typed 0.
std::optional<float> AsNumber(std::string_view text) {
    float number = 0;
    const char* const end = text.data() + text.size();
    const auto [read, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && read == end && !text.empty() ? std::optional(number) : std::nullopt;
}

void CloseLine(R7Network::Connection& connection) {
    connection.Close(true);
}

// The delay is stored before the line is closed, so that a reconnection which begins with the
// closing already finds the new value.
void CloseRadiotower(float secondsAway) {
    SocialSystem::RadiotowerReconnectDelayForDebug = secondsAway;
    CloseLine(Connections::Radiotower());
}
}

// Cheats that the client carries out itself. What answers false goes to the server.
void Commands::AddClientCheats() {
    // A handler added this way decides by its own answer whether the server gets the cheat as
    // well.
    const auto add = [this](std::string_view word, ClientCheatDispatcher::DispatchHandler handler) {
        _clientCheatDispatcher.RegisterCommand(word, std::move(handler));
    };
    // For cheats that end in the client: the wrapper answers true whatever the action did. A cheat
    // with too few words is therefore swallowed here and doesn't reach the server.
    const auto act = [&](std::string_view word, std::function<void(const Words&)> action) {
        add(word, [action = std::move(action)](const Words& words) {
            action(words);
            return true;
        });
    };
    // Holds no state, and the three handlers below each take a copy, because they live on in the
    // dispatcher after this method has returned.
    const auto guide = [](bool isAll) {
        if (isAll)
            PlayGuideSystem::Instance().CompleteAllEvents();
        else
            PlayGuideSystem::Instance().CompleteCurrentEvent();
    };
    // The first word is the cheat's own name, so an argument exists only from size 2 on. "guide
    // all" completes all events; "guide" alone, or with another word, completes the current one.
    act("guide", [guide](const Words& words) { guide(words.size() > 1 && words[1] == "all"); });
    act("gui", [guide](const Words&) { guide(false); });
    act("ga", [guide](const Words&) { guide(true); });
    act("lpt", [](const Words&) {
        constexpr int Seconds = 5;
        PushNotificationSystem::Instance().LocalPushAfter(PushNotification::Type::Debug, "Local Push Test", "",
                                                          Seconds);
    });
    // The long form of "qm": in "quick move 3" the factor is words[2], in "qm 3" it is words[1].
    act("quick", [this](const Words& words) {
        if (words.size() > 2 && words[1] == "move")
            QuickMove(words[2]);
    });
    act("qm", [this](const Words& words) {
        if (words.size() > 1)
            QuickMove(words[1]);
    });
    // Needs both coordinates, as in "mm 120 85"; with fewer words nothing happens.
    act("mm", [this](const Words& words) {
        if (words.size() > 2)
            MoveMinimapCoordinate(words[1], words[2]);
    });
    // Uses add and not act, because the answer varies: without a menu system the client declines
    // and the cheat goes on to the server.
    add("um", [](const Words&) {
        if (!MenuSystem::HasInstance())
            return false;
        for (const MenuSystem::MenuType menu : Utils::Enums<MenuSystem::MenuType>::All())
            MenuSystem::Instance().EnableMenu(menu, true, false);
        return true;
    });
    act(CheatClientDamageMeter, [](const Words&) { CombatSystem::DamageLogEnabled = !CombatSystem::DamageLogEnabled; });
    act(CheatClientAttackRange,
        [](const Words&) { CombatSystem::AttackAlertEnabled = !CombatSystem::AttackAlertEnabled; });
    act(CheatClientSpawnPet, [this](const Words&) { ++_petId; });
    act(CheatClientSpawnHotAirBalloon, [](const Words&) { SpawnHotAirBalloon(); });
    // Both ghost cheats are known to the client but declined at once, so they go to the server.
    add(CheatClientCreateGhost50, [](const Words&) { return false; });
    add(CheatClientCreateGhost100, [](const Words&) { return false; });
    act("pos", [this](const Words&) { PrintPosition(); });
    // Sends all words after the cheat's name in a single request, so several quests can be asked
    // for at once. The size check keeps an empty request from being sent.
    act("get_quest_state", [this](const Words& words) {
        if (words.size() > 1)
            Connections::Frontend()
                .Send(Messages::GetQuestState{{words.begin() + 1, words.end()}})
                .On<Messages::QuestState>([](const Messages::QuestState&) {});
    });
    act("req_poi", [this](const Words& words) { RequestPOI(words); });
}

// Fills the console with its commands through three helpers, which differ in what the command
// receives: one text, a list of words, or nothing. The console has already cut off the command's
// own word, so words[0] is the first argument here, unlike in the client cheats, where it is the
// name. _console must be set before this runs.
void Commands::AddConsoleCommands() {
    const auto text = [this](std::string_view word, std::function<void(const std::string&)> command) {
        _console->Register(
            word, [command = std::move(command)](const std::string& line) { command(ParseStringArgument(line)); });
    };
    const auto list = [this](std::string_view word, std::function<void(const Words&)> command) {
        _console->Register(
            word, [command = std::move(command)](const std::string& line) { command(ParseStringArguments(line)); });
    };
    const auto plain = [this](std::string_view word, std::function<void()> command) {
        _console->Register(word, [command = std::move(command)](const std::string&) { command(); });
    };
    const auto cheat = [this](const std::string& value) { Cheat(value); };
    text("cheat", cheat);
    text("c", cheat);
    // Puts the word "req" back in front, since the console has removed it and Cheat() needs it to
    // recognise the cheat.
    text("req", [this](const std::string& value) { Cheat("req " + value); });
    list("mo", &Commands::Motion);
    text("eff", [](const std::string& path) {
        if (PlayerController::HasInstance())
            PlayerController::Instance()->ParticleEffect(path);
    });
    text("pa", &Commands::PlatformAchievement);
    list("play_aeffect", &Commands::PlayAttackedEffect);
    plain("close", [] { CloseLine(Connections::Frontend()); });
    plain("radio_close", [] { CloseRadiotower(0); });
    // "radio_close_delay 10" sets a delay of 10. Text that isn't a number counts as 0, which makes
    // the command the same as radio_close.
    text("radio_close_delay", [](const std::string& seconds) { CloseRadiotower(AsNumber(seconds).value_or(0)); });
    plain("so", [] {});
    list("voxel", [this](const Words& words) {
        // Takes the number at that place if it is positive, otherwise the given default. "voxel 32
        // 2" opens with 32 and 2, "voxel 32" with 32 and 1, and "voxel" or "voxel 0" with 16 and
        // 1.
        const auto number = [&words](std::size_t place, int otherwise) {
            const int value = words.size() > place ? ToInt(words[place]) : 0;
            return value > 0 ? value : otherwise;
        };
        // The console closes only once an editor has been found; without one it stays open and
        // nothing changes.
        if (auto* editor = UIManager::FindScript<VoxelStatueEditorGroup>()) {
            editor->TestOpen(number(0, 16), number(1, 1));
            _console->Close();
        }
    });
    AddPrologueCommands();
    // Text that isn't a number leaves the effect's time as it was, rather than setting it to 0.
    text("cc", [](const std::string& time) {
        if (const auto number = AsNumber(time); number && CustomColorCorrectionEffect::HasInstance())
            CustomColorCorrectionEffect::Instance()->Time = *number;
    });
    // For pictures: the island's hour stands still, the camera comes near, time runs at another pace.
    text("hour", [](const std::string& hour) { TimeGauge::SetTimeZone(ToFloat(hour), ToFloat(hour)); });
    text("zoom", [](const std::string& zoom) {
        if (CameraController* camera = CameraController::Instance())
            camera->ZoomRange(ToFloat(zoom), ToFloat(zoom), 0, CameraController::Ease::Linear);
    });
    // "pace 0.5" halves the speed of the engine's time. Anything that isn't a number sets it back
    // to 1, so a slip in typing can't leave time standing still.
    text("pace", [](const std::string& scale) { engine::Time::Scale = AsNumber(scale).value_or(1); });
    plain("all_chunks", [] {
        if (PlayerController::HasInstance() && TerrainA6::HasInstance()) {
            // Half the tile count in both directions is the middle of the terrain; the player is
            // sent there before all chunks are loaded.
            const int middle = TerrainMeta::TileCount / 2;
            PlayerController::Instance()->Teleport(
                TerrainA6::TilePositionToClientPosition(Point2(middle, middle), false), {}, true);
            TerrainA6::Instance()->LoadAllChunks();
        }
    });
    plain("motion", [this] {
        if (const PlayerBehavior* player = PlayerBehavior::LocalPlayer)
            Print(player->CurrentActiveAnimationClipToString());
    });
    text("guide_begin_flow", [](const std::string& flow) { PlayGuideSystem::Instance().BeginFlow(flow, true); });
    // The player's position is in client coordinates and has to be converted to world coordinates
    // for the request. Only x and z are sent, the two axes on the ground.
    plain("kp", [] {
        if (const PlayerBehavior* player = PlayerBehavior::LocalPlayer) {
            const Vec3 place = TerrainA6::ClientPositionToWorldPosition(player->CurrentPosition());
            CombatSystem::Instance().RequestKeepPosition({place.x, place.z});
        }
    });
    plain("ct", [] { CombatSystem::Instance().RequestChaseTarget(); });
    plain("ceq", [] { Logic::QuestSystem::Instance().CheckEventQuests(); });
    plain("fake_atv", [this] { FakeActiveActions(); });
    text("u", [this](const std::string& uri) { OpenUri(uri); });
    text("uri", [this](const std::string& uri) { OpenUri(uri); });
}

// "mo attack 1.5": the last word is the duration when it is a number.
void Commands::Motion(const Words& words) {
    // back() may only be called on a list with words in it, hence the test for an empty one first.
    const auto seconds = words.empty() ? std::nullopt : AsNumber(words.back());
    // The size without the duration must leave at least one word. "mo attack 1.5" has 2 words,
    // less 1 for the number, and plays "attack" for 1.5; "mo 1.5" leaves 0 and plays nothing.
    // Seconds are set only when there is a word, so the subtraction can't fall below zero. Words
    // between the first and the duration are ignored, and without a duration the time is 0.
    if (words.size() - (seconds ? 1 : 0) > 0 && PlayerController::HasInstance())
        PlayerController::MotionUpdater()->Motion(words.front(),
                                                  {.Time = seconds.value_or(0), .ForceTransition = true});
}

// A value that names no achievement type is dropped without a message.
void Commands::PlatformAchievement(const std::string& value) {
    if (const auto type = Utils::Extensions::TryEnum<PlatformAchievementSystem::Type>(value))
        PlatformAchievementSystem::Instance().UnlockPlatformAchievement(*type);
}

// Takes two numbers, the attack type and then the result, and casts them straight to their enums:
// "play_aeffect 2 1" plays type 2 with result 1. A missing number counts as 0. The effect appears
// where the local player stands.
void Commands::PlayAttackedEffect(const Words& words) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const auto number = [&](std::size_t index) { return words.size() > index ? ToInt(words[index]) : 0; };
    if (player && DamageEffectManager::HasInstance())
        DamageEffectManager::Instance()->PlayEffectSet(static_cast<Shared::Battle::AttackType>(number(0)),
                                                       static_cast<DamageEffectManager::Result>(number(1)),
                                                       player->CurrentPosition(), true);
}

// Picks a random place around the local player, with 500 as the distance, and does nothing while
// there is no player. The callback is empty because nothing is left to do with the balloon after
// it has been spawned.
void Commands::SpawnHotAirBalloon() {
    constexpr float Distance = 500;
    if (PlayerBehavior* player = PlayerBehavior::LocalPlayer)
        VehicleAirBalloon::Spawn(*player, Utils::Maths::GetRandomSurroundingPos(player->CurrentPosition(), Distance),
                                 [](VehicleAirBalloon*) {});
}

void Commands::FakeActiveActions() {
    constexpr const char* Actions[] = {"onehand_default_a",
                                       "onehand_default_b",
                                       "onehand_default_c",
                                       "twohand_default_a",
                                       "twohand_default_b",
                                       "twohand_default_c",
                                       "twohand_lance_default_a",
                                       "twohand_lance_default_b",
                                       "twohand_lance_default_c",
                                       "onehand_smash",
                                       "twohand_smash",
                                       "onehand_stab",
                                       "barehand_combination",
                                       "onehand_dash",
                                       "twohand_dash",
                                       "twohand_lance_dash",
                                       "onehand_dodge",
                                       "twohand_guard",
                                       "twohand_lance_guard",
                                       "ranged_sling_default",
                                       "ranged_bow_default_a",
                                       "ranged_bow_default_b",
                                       "ranged_bow_default_c",
                                       "ranged_crossbow_default",
                                       "ranged_sling_hard_throwing",
                                       "ranged_bow_aimedshot",
                                       "ranged_crossbow_aimedshot",
                                       "ranged_sling_quickshot",
                                       "ranged_bow_quickshot",
                                       "ranged_crossbow_quickshot",
                                       "ranged_sling_dodge",
                                       "ranged_bow_dodge",
                                       "ranged_crossbow_dodge",
                                       "barehand_default_a",
                                       "barehand_default_b",
                                       "barehand_default_c",
                                       "barehand_smash",
                                       "barehand_combination",
                                       "barehand_kick_a",
                                       "barehand_kick_b",
                                       "barehand_dodge"};
    // Each name becomes a cheat of its own, such as "fatv onehand_smash", and takes the usual way
    // through Cheat(), in the order of the list.
    for (const char* action : Actions)
        Cheat(Concat("fatv ", action));
}

// Closes the console first and opens the address a moment later in a routine, so that the two
// changes to the interface don't fall into the same call.
void Commands::OpenUri(std::string uri) {
    CloseConsole();
    StartRoutine(OpenLater(std::move(uri)));
}

engine::Routine Commands::OpenLater(std::string uri) {
    constexpr std::string_view Prefix = "ui://";
    co_await engine::Seconds(0.1f);
    UriParser::OpenUri(UIManager::Instance(),
                       uri.starts_with(Prefix) ? std::string_view(uri).substr(Prefix.size()) : uri);
}

// Takes whole numbers above 0 only, so the speed can be neither stopped nor reversed: "qm 3"
// stores 3, while "qm 0" and "qm -2" leave the earlier factor in place.
void Commands::QuickMove(std::string_view value) {
    if (const int factor = ToInt(value); factor > 0 && PlayerController::HasInstance())
        PlayerController::Instance()->CheatMoveSpeedMultiply = static_cast<float>(factor);
}

// Places as the map shows them to players.
void Commands::MoveMinimapCoordinate(std::string_view textX, std::string_view textY) {
    // Both texts must be complete numbers; if one can't be read, nothing is asked and the console
    // stays open.
    const auto mapX = AsNumber(textX), mapY = AsNumber(textY);
    if (!mapX || !mapY)
        return;
    const Vec3 place = MapPositionParser::HumaneTileToPosition({*mapX, *mapY});
    // Turns a position into the index of a tile. If a tile were 100 wide, 1250 / 100 = 12.5 would
    // become tile 12, as the cast drops the fraction.
    const int x = static_cast<int>(place.x / TerrainA6::SingleTileSize);
    const int y = static_cast<int>(place.z / TerrainA6::SingleTileSize);
    // Closed before the question appears, so that the message box isn't shown together with the
    // open console.
    CloseConsole();
    // The answer comes after this method has returned, so x and y are captured by value. Only a
    // yes sends the cheat, for example "m 12 34", and it goes directly to the server without
    // passing through Cheat().
    UIManager::MessageBox()->Show(Concat("Do you want to teleport to (", x, ',', y, ')'), [x, y](bool isOk) {
        if (isOk)
            Connections::Frontend().Send(Messages::Cheat{Concat("m ", x, ' ', y)});
    });
}

// Prints world coordinates, which differ from the client's own, together with the player's tile.
// Without a local player it prints nothing.
void Commands::PrintPosition() {
    if (const PlayerBehavior* player = PlayerBehavior::LocalPlayer) {
        const Vec3 world = TerrainA6::ClientPositionToWorldPosition(player->CurrentPosition());
        Print(Concat("World ", world.x, ", ", world.z, ", tile ", player->CurrentTile.ToString()));
    }
}

// Expects exactly two words, the cheat's name and a type. Any other count prints the usage and the
// types to choose from; the right count without a local player does nothing, because the request
// needs the player's tile.
void Commands::RequestPOI(const Words& words) {
    using Shared::System::PointOfInterest;
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (words.size() == 2 && player) {
        const auto type = Utils::Extensions::ToEnum(words[1], PointOfInterest::Port);
        Connections::Frontend().Send(Messages::RequestNearestPOI{type, player->CurrentTile});
    } else if (words.size() != 2) {
        Print("Usage: req_poi <poi_type>");
        // Lists each type with its number and name, leaving out Invalid, which can't be asked for
        // in earnest.
        for (const PointOfInterest type : Utils::Enums<PointOfInterest>::All())
            if (type != PointOfInterest::Invalid)
                Print(Concat(' ', static_cast<int>(type), ": ", Utils::Enums<PointOfInterest>::NameOf(type)));
    }
}
