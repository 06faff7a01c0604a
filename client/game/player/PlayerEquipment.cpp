/*
 * A motion's equipment is reserved first, comes into the hands at the next motion change and
 * leaves them at the one after, unless reserved again meanwhile.
 */
#include "player/PlayerEquipment.h"

void PlayerEquipment::ReserveMotionEquipment(const std::string& path, const ItemColor& color) {
    const ItemColor threeColor = color.ToThreeColor();
    if (path == _motionPath && threeColor == _motionColor) {
        // Held already: the coming AnimMotionChanged must skip its reset once, or the item would
        // vanish between two motions.
        _isWantedAgain = _state == State::On;
        return;
    }
    _motionPath = path;
    _motionColor = threeColor;
    _state = State::Reserved;
}

void PlayerEquipment::SetMotionEquipImmediately(std::string path, const ItemColor& color) {
    _motionPath = std::move(path);
    _motionColor = color;
    _state = State::On;
}

void PlayerEquipment::ResetMotionEquipment() {
    _state = State::None;
    _motionPath.clear();
}

void PlayerEquipment::AnimMotionChanged() {
    if (std::exchange(_isWantedAgain, false))
        return;
    if (_state == State::Reserved)
        _state = State::On;
    else if (_state == State::On)
        ResetMotionEquipment();
}
