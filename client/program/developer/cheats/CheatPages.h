/*
 * Gives the shared cheat page its concrete kinds, which differ in what they list and which request
 * their button sends. They fill in the hooks of CheatPage: OnInit sets up the page, OnSelect
 * remembers the clicked entry and OnAction acts on it. The members keep what is needed to get from
 * a position in the grid back to the thing behind it.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "developer/cheats/CheatPage.h"
#include "engine/types/OrderedMap.h"
#include "messages/items/Collectible.h"

namespace Building {
class Blueprint;
}
namespace Messages {
struct Tool_Collectibles;
}

// Gathers as often as wanted, without an object to gather from.
class GatheringCheatWidget : public CheatPage {
public:
    REFLECTED_COMPONENT(GatheringCheatWidget)

protected:
    void OnInit() override;
    void OnSelect(int index) override;
    void OnFilter(const std::string& keyword) override;
    void OnAction() override;

private:
    void OnTool_CollectiblesMsg(const Messages::Tool_Collectibles& message);
    void OnCollectible(const Messages::Collectible& message);

    engine::OrderedMap<std::string, std::string> _collectibles;  // names by id
    // Ids in the order of the grid, rebuilt with each filter. OnSelect indexes it with the clicked
    // position.
    std::vector<std::string> _shownIds;
    // Matches the option rows one to one and is cleared along with them.
    std::vector<Messages::Generator> _currentCollectibleInfo;
    std::string _currentCollectibleId;
};

// Puts finished buildings on the island, one or a square of them.
class BuildCheatWidget : public CheatPage {
public:
    struct Site {
        Point2 Position;
        int Rotation = 0;
        Point2 Size;
    };
    static std::string CheatOf(int entityType, const std::vector<std::string>& looks, const Site& site, bool isImmortal,
                               int level);

    REFLECTED_COMPONENT(BuildCheatWidget)

protected:
    void OnInit() override;
    void OnSelect(int index) override;
    void OnFilter(const std::string& keyword) override;
    void OnAction() override;

private:
    std::vector<std::string> ChosenLooks() const;

    std::vector<std::shared_ptr<Building::Blueprint>> _blueprints;
    int _selectedIndex = -1;
};

// Lets goods on the market expire.
class MarketCheatWidget : public CheatPage {
public:
    // Asks for the products anew each time, while OnInit sets up the option rows just once.
    void OnEnable() override;

    REFLECTED_COMPONENT(MarketCheatWidget)

protected:
    void OnInit() override;
    void OnSelect(int index) override;
    void OnAction() override;

private:
    void UpdateProducts(std::string_view list);

    // Position in the grid, or -1 while nothing is chosen, in which case OnAction sends nothing.
    int _targetIndex = -1;
};

// Calls herds of animals.
class AnimalCheatWidget : public CheatPage {
public:
    REFLECTED_COMPONENT(AnimalCheatWidget)

protected:
    void OnInit() override;
    void OnSelect(int index) override;
    void OnFilter(const std::string& keyword) override;
    void OnAction() override;

private:
    // Type ids in the order of the grid, kept in step with it by OnFilter.
    std::vector<int> _shownIds;
    int _currentAnimalEntityTypeId = 0;
};
