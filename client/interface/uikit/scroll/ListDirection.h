#pragma once

class KScrollViewBase;
namespace engine::ui {
enum class ScrollMovement;
}

// The list runs that way from now on, and stands at its start. False when it did so already.
bool Turn(KScrollViewBase& list, engine::ui::ScrollMovement movement);
