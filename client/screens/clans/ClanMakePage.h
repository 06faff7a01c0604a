#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "clans/ClanMenuPage.h"
#include "shared/Economy.h"
#include "uikit/ListObjectPool.h"

namespace Messages {
struct Costs;
}
class SelectableButton;

// Founding a tribe: what that is good for, and a button for each currency in which it can be paid.
class ClanMakePage : public ClanMenuPage {
public:
    void OnCreate() override;
    void OnEnable() override;

    REFLECTED_COMPONENT(ClanMakePage)

private:
    using Cost = std::pair<Shared::Economy::Currency, std::int64_t>;

    void OnMakeClanCost(const Messages::Costs& costs);
    void UpdateButtonState();
    void OnClickMakeButton(const Cost& cost);
    static void OnSubmitClanName(const Cost& cost, const std::string& clanName);

    engine::Ref<SelectableButton> _makeButton;
    ListObjectPool<SelectableButton> _buttons;
    std::vector<Cost> _costs;  // none until the server has told
};
