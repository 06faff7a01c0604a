/*
 * Defines what a click does, in three forms that differ in how they treat selection. One never
 * counts as selected, one holds a flag that is set from outside, and one sets its own flag while
 * clearing those of its group. Clicked() is the way in for each of them and ends in a callback,
 * which may be empty.
 */
#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

// What a click on a button does, apart from its looks.
class IButtonAction {
public:
    virtual ~IButtonAction() = default;
    virtual bool IsSelected() const = 0;
    virtual void Clicked() = 0;
};

class TriggerButtonAction : public IButtonAction {
public:
    explicit TriggerButtonAction(std::function<void()> clicked = {}) : _clicked(std::move(clicked)) {}

    bool IsSelected() const override { return false; }
    void Clicked() override {
        if (_clicked)
            _clicked();
    }

private:
    std::function<void()> _clicked;
};

// Keeps whether it is selected, and leaves it to the callback to change that.
class DefaultStatusButtonAction : public IButtonAction {
public:
    explicit DefaultStatusButtonAction(std::function<void(DefaultStatusButtonAction&)> clicked = {})
        : _clicked(std::move(clicked)) {}

    bool IsSelected() const override { return _isSelected; }
    void SetSelected(bool isSelected) { _isSelected = isSelected; }
    void Clicked() override {
        if (_clicked)
            _clicked(*this);
    }

private:
    std::function<void(DefaultStatusButtonAction&)> _clicked;
    bool _isSelected = false;
};

// One of several, of which the one clicked last is selected.
class SingleToggleButtonAction : public IButtonAction {
public:
    using Members = std::vector<std::weak_ptr<SingleToggleButtonAction>>;

    SingleToggleButtonAction(std::shared_ptr<const Members> group,
                             std::function<void(SingleToggleButtonAction&)> clicked)
        : Group(std::move(group)), _clicked(std::move(clicked)) {}

    // The list holds weak pointers because its members share ownership of it: strong ones would
    // form a cycle that keeps them all alive. Members that are gone are passed over when a click
    // goes through the list.
    const std::shared_ptr<const Members> Group;  // it may still grow

    bool IsSelected() const override { return _isSelected; }
    SingleToggleButtonAction& SetSelection(bool isSelected) {
        _isSelected = isSelected;
        return *this;
    }
    void Clicked() override {
        // The flags are settled before the callback runs, so it sees the new selection. Without a
        // group, or if this action is not in it, its own flag stays as it was.
        for (const auto& member : Group ? *Group : Members())
            if (const auto action = member.lock())
                action->_isSelected = action.get() == this;
        if (_clicked)
            _clicked(*this);
    }

private:
    std::function<void(SingleToggleButtonAction&)> _clicked;
    bool _isSelected = false;
};
