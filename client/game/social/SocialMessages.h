#pragma once

#include <string_view>

#include "messages/social/Radio.h"

// A line of the player, ready for the chat server: without markup and styles.
Messages::Message_ MakeRadioMessage(std::string_view text, bool isDictation);
