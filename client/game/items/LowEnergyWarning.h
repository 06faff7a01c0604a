#pragma once

#include <functional>

namespace R7Network {
struct PacketHeader;
}

// Asks the player whether he goes on with work for which he has too little energy. The server waits for his answer.
class LowEnergyWarning {
public:
    enum class Result { IgnoreWarning, EatFoodPopupOpened, Cancel };

    // For the server's warning, by its header.
    static void Show(const R7Network::PacketHeader& header, std::function<void(Result)> onReply);
    static void Hide();
};
