#pragma once

#include <string>
#include <string_view>

// What a player wrote, for a place inside the game's own texts: pictures stay, but it neither styles the text around it
// nor leads anywhere.
std::string PlayerText(std::string_view text);
