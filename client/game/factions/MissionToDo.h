#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Point2.h"
#include "messages/progression/Mission.h"
#include "progression/todos/ToDoBase.h"
#include "progression/todos/ToDoCollection.h"

namespace Logic::Faction {

using Shared::Faction::FactionType;

// One step of a mission on the to-do list, with the time that is left.
class MissionToDo : public ToDoBase {
public:
    std::optional<double> ExpiresAt;  // server time
    std::string DisplayText;          // without the time
    std::optional<Point2> TargetTile;
    Shared::Faction::MissionTodoType MissionType{};
    Shared::Faction::MissionTodoOrder MissionOrder{};

    void Process() override;
    void ShowTimeLeft();

private:
    float _lastUpdatedAt = 0;
};

// The mission of one faction on the to-do list.
class MissionToDoCollection : public ToDoCollection, public std::enable_shared_from_this<MissionToDoCollection> {
public:
    explicit MissionToDoCollection(FactionType factionType);
    static std::string GenerateKey(FactionType faction);
    FactionType GetFactionType() const { return _factionType; }

    void UpdateMission(const Messages::Mission& mission, bool isNew);
    MissionToDo* GetCurrentToDo() const;  // the step that the player is at; null when there is none
    std::string GetDisabledMessage() const override;

private:
    void UpdateTodos(bool isNew);
    void OpenDetails() const;

    FactionType _factionType;
    std::string _regionName;  // of the island where it can be done, when the player is elsewhere
    Messages::Mission _mission;
};

// Keeps one entry on the to-do list for each faction whose mission the player has begun.
class MissionToDoUpdater {
public:
    void Update(const std::vector<Messages::Mission>& missions);
    void Clear();  // until they are told again, which is no news then

private:
    std::vector<std::shared_ptr<MissionToDoCollection>> _collections;
    bool _isToldAgain = false;
};
}
