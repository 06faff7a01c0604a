#include "login/OptionSystem.h"

#include "core/Session.h"
#include "core/Times.h"
#include "menus/MenuSystem.h"
#include "messages/world/Options.h"
#include "net/Connections.h"

namespace {
constexpr std::pair<std::string_view, MenuSystem::MenuType> MenuBindings[] = {
    {"party.ui_enabled", MenuSystem::MenuType::Party}};

template <class T>
T ValueOf(const std::unordered_map<std::string, T>& values, std::string_view key, T otherwise) {
    const auto found = values.find(std::string(key));
    return found == values.end() ? otherwise : found->second;
}
}

void OptionSystem::OnCreate() {
    Session::OptionsLoaded.Add(*this, &OptionSystem::Load);
    Session::MainSceneLoaded.Add(*this, &OptionSystem::UpdateMenus);
    auto& frontend = Connections::Frontend();
    frontend.On<Messages::IntegerOption>(*this, [this](const Messages::IntegerOption& option) {
        _serverLong[option.Key] = option.Value;
        OnChanged(option.Key);
    });
    frontend.On<Messages::FloatOption>(*this, [this](const Messages::FloatOption& option) {
        _serverDouble[option.Key] = option.Value;
        OnChanged(option.Key);
    });
    frontend.On<Messages::BoolOption>(*this, [this](const Messages::BoolOption& option) {
        _serverBool[option.Key] = option.Value;
        OnChanged(option.Key);
    });
}

// All at once, at login and after each reconnection. Nobody is told: whoever cares looks when the scene has loaded.
void OptionSystem::Load(const Messages::Options& options) {
    for (const auto& option : options.Int)
        _serverLong[option.Key] = option.Value;
    for (const auto& option : options.Float)
        _serverDouble[option.Key] = option.Value;
    for (const auto& option : options.Bool)
        _serverBool[option.Key] = option.Value;
    Times::ServerZone = GetTimezomeOffset();
}

void OptionSystem::OnChanged(const std::string& key) {
    Times::ServerZone = GetTimezomeOffset();
    Updated(key);
    if (key == ShopEnabledKey)
        return ShopEnabled();
    for (const auto& [option, menu] : MenuBindings)
        if (option == key)
            MenuSystem::Instance().EnableMenu(menu, GetServerBool(key, false), true);
}

void OptionSystem::UpdateMenus() {
    for (const auto& [option, menu] : MenuBindings)
        MenuSystem::Instance().EnableMenu(menu, GetServerBool(option, false), true);
}

bool OptionSystem::GetServerBool(std::string_view key, bool defaultValue) const {
    return ValueOf(_serverBool, key, defaultValue);
}
std::int64_t OptionSystem::GetServerLong(std::string_view key, std::int64_t defaultValue) const {
    return ValueOf(_serverLong, key, defaultValue);
}
double OptionSystem::GetServerDouble(std::string_view key, double defaultValue) const {
    return ValueOf(_serverDouble, key, defaultValue);
}

int OptionSystem::GetMarketSearchLimit() {
    constexpr int Usual = 50;
    const int limit = static_cast<int>(Long("market.search.limit"));
    return limit == 0 ? Usual : limit;
}
