#pragma once

#include <string>

// What is played: the pieces of the title and the island, and the instruments of the players.
void MakeTitle(const std::string& folder);
void MakeMusic(const std::string& folder);
void MakeInstruments(const std::string& folder);
