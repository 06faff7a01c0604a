/*
 * Asks the player to confirm work at low energy and passes his choice on twice: as a Confirm to
 * the server under the request number from the header, then to onReply. Both buttons and the
 * cancel path share one closure for this. When there is no popup to show, Cancel is answered at
 * once, so the server isn't left waiting.
 */
#include "items/LowEnergyWarning.h"

#include "items/InventoryWindow.h"
#include "messages/world/EnergyWarning.h"
#include "net/Connections.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/popups/ConfirmPopup.h"

using L10N::T;

void LowEnergyWarning::Show(const R7Network::PacketHeader& header, std::function<void(Result)> onReply) {
    constexpr float Long = 3600;
    const auto answer = [request = header.ReplyOf, onReply = std::move(onReply)](Result result) {
        // Only IgnoreWarning confirms; going off to eat counts as a refusal for the server.
        Connections::Frontend().Send(Messages::Confirm{result == Result::IgnoreWarning}, false, request);
        onReply(result);
    };
    auto* popup = UIManager::Popup() ? UIManager::Popup()->Tooltip<ConfirmPopup>() : nullptr;
    if (!popup)
        return answer(Result::Cancel);
    popup->AddButton({std::string(T::_("실행")), true}, [answer] { answer(Result::IgnoreWarning); })
        .AddButton(std::string(T::_("음식 먹기")),
                   [answer] {
                       // Answered first, so the reply goes out even when no inventory window is
                       // found.
                       answer(Result::EatFoodPopupOpened);
                       if (auto* inventory = UIManager::FindScript<InventoryWindow>())
                           inventory->OpenEatFoodPopup();
                   })
        .OnCancel([answer] { answer(Result::Cancel); })
        .Show(std::string(T::_("에너지가 모자라는 상태로 이 행동을 하면 건강이 줄어듭니다.")), Long);
}

void LowEnergyWarning::Hide() {
    if (auto* popup = UIManager::Popup() ? UIManager::Popup()->FindTooltip<ConfirmPopup>() : nullptr)
        popup->Hide();
}
