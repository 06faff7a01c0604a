#pragma once

#include <string>

namespace Messages {
struct Rewarded;
}

namespace UI::Alarm {

// What happened and what the player got for it, a line for each.
std::string MakeRewardedComment(const Messages::Rewarded& rewarded);
}
