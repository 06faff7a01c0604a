#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"

namespace engine {
class SceneObject;
}
namespace engine::ui {
class Label;
}

// What a finger meets on the screen now, for whoever plays without hands.
struct Touchable {
    engine::SceneObject* Object;
    engine::Vec2 Pixels;  // where to touch it
};
std::vector<Touchable> Touchables();

// Controls that can be seen but not touched, since something else lies over their middle.
struct CoveredControl {
    engine::SceneObject* Object;
    engine::SceneObject* By;

    std::string Text() const;  // says so
};
std::vector<CoveredControl> CoveredControls();

bool IsSeen(engine::ui::Label& label);
bool IsControl(const engine::SceneObject& object);  // a tap on it does something
bool IsTab(const engine::SceneObject& object);
bool IsInList(const engine::SceneObject& object);  // a row, or something on it

std::string TextOn(const engine::SceneObject& object);  // all that a player reads on it
bool Reads(const engine::SceneObject& object, std::string_view text);
std::string PathOf(const engine::SceneObject& object);  // "ShopGroup/Tabs/Tab", from the screen on
