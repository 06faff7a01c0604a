#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "progression/NPCType.h"
#include "progression/todos/ToDoBase.h"

// One entry of the to-do list: what somebody asks of the player, in one or several steps.
class ToDoCollection {
public:
    virtual ~ToDoCollection() = default;

    std::function<void()> Clicked;        // on its place in the list
    std::function<void()> DetailClicked;  // on the help button of its details, which is there only with this
    std::string Title;
    ::NPCType NPCType = ::NPCType::Optimistic;
    std::vector<std::shared_ptr<ToDoBase>> ToDoList;
    bool IsDisabled = false;  // it can't be done on this island
    std::string Season;

    const std::string& Key() const;  // its own, else that of the first step
    void SetKey(std::string key) { _key = std::move(key); }

    virtual void OnAddItem();
    virtual void OnRemoveItem();
    virtual std::string GetDisabledMessage() const;
    virtual int GetOrder() const { return 1; }  // higher ones stand further up

    bool IsMessageOnly() const { return ToDoList.empty(); }
    bool WillBeRemoved() const { return _removedTime > 0; }
    bool IsReady() const;      // on the list, with something left to do
    float TweenRatio() const;  // how visible it is; below 0 when it has gone
    void Update();
    ToDoBase* FindToDo(std::string_view key) const;
    bool Has(const ToDoBase& todo) const;

    static std::string GetToDoIconName(::NPCType npcType);

private:
    float _addedTime = 0;  // 0 when it is not on the list
    float _removedTime = 0;
    std::string _key;
};
