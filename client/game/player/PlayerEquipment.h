#pragma once

#include <string>

#include "gamedata/ItemColor.h"

// What a player holds. A motion can put something else into his hands for as long as it lasts: a guitar, a tool.
class PlayerEquipment {
public:
    const std::string& GetCurrentPath() const { return IsMotionEquipped() ? _motionPath : _currentPath; }
    const ItemColor& GetCurrentColor() const { return IsMotionEquipped() ? _motionColor : _currentColor; }
    bool IsMotionEquipped() const { return _state == State::On; }

    void ChangePath(std::string path) { _currentPath = std::move(path); }
    void ChangeColor(const ItemColor& color) { _currentColor = color.ToThreeColor(); }

    void ReserveMotionEquipment(const std::string& path, const ItemColor& color);  // for the next motion
    void SetMotionEquipImmediately(std::string path, const ItemColor& color);
    void ResetMotionEquipment();
    void AnimMotionChanged();

private:
    enum class State { None, Reserved, On };

    State _state = State::None;
    bool _isWantedAgain = false;  // the next motion uses what is held already
    std::string _motionPath;
    ItemColor _motionColor;
    std::string _currentPath;
    ItemColor _currentColor;
};
