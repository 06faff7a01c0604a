#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/KSingleton.h"
#include "engine/types/OrderedMap.h"

namespace Messages {
struct Error;
struct Info;
}
class DevelopmentConsole;

// What the client can do about a cheat itself, by the first word of it.
class ClientCheatDispatcher {
public:
    // Gets all words, its own name first. What it declines goes to the server.
    using DispatchHandler = std::function<bool(const std::vector<std::string>& words)>;

    void RegisterCommand(std::string_view command, DispatchHandler dispatcher);
    bool Dispatch(std::string_view cheat) const;

private:
    engine::OrderedMap<std::string, DispatchHandler> dispatchers;
};

// The developers' commands, typed in the console or sent by buttons. Every cheat passes through Cheat(): a macro is
// taken apart, the client does what it can, and the server gets the rest.
class Commands : public KSingleton<Commands> {
public:
    static constexpr const char* CheatClientDamageMeter = "dm";
    static constexpr const char* CheatClientAttackRange = "ar";
    static constexpr const char* CheatClientSpawnPet = "pet";
    static constexpr const char* CheatClientCreateGhost50 = "cg50";
    static constexpr const char* CheatClientCreateGhost100 = "cg100";
    static constexpr const char* CheatClientSpawnHotAirBalloon = "shab";

    void Cheat(const std::string& cheat);
    void DispatchCheat(const std::string& cheat);
    static bool GetDamageMeterState();
    static bool GetAttackRangeState();

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(Commands)

private:
    using Words = std::vector<std::string>;
    static std::string ParseStringArgument(std::string_view line);
    static Words ParseStringArguments(std::string_view line);

    void AddClientCheats();
    void AddConsoleCommands();
    void LoadMacros();
    void Print(std::string_view line);
    void InfoReceived(const Messages::Info& info);
    void ErrorReceived(const Messages::Error& error);
    void CloseConsole();

    void AddPrologueCommands();
    static void Motion(const Words& words);
    static void PlatformAchievement(const std::string& value);
    static void PlayAttackedEffect(const Words& words);
    void FakeActiveActions();
    void OpenUri(std::string uri);
    engine::Routine OpenLater(std::string uri);
    static void QuickMove(std::string_view value);
    void MoveMinimapCoordinate(std::string_view textX, std::string_view textY);
    static void SpawnHotAirBalloon();
    void PrintPosition();
    void RequestPOI(const Words& words);

    engine::Ref<DevelopmentConsole> _console;
    ClientCheatDispatcher _clientCheatDispatcher;
    engine::OrderedMap<std::string, Words> _macroCheats;
    std::uint64_t _petId = 666;
};
