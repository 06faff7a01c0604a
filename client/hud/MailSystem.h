#pragma once

#include "core/GameSystem.h"

// The player's mail.
class MailSystem : public GameSystem<MailSystem> {};
