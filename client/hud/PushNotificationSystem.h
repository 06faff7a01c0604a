#pragma once

#include "core/GameSystem.h"

// Notifications, also those that reach the player outside the game.
class PushNotificationSystem : public GameSystem<PushNotificationSystem> {};
