// What players do with balloons and catapults.
#include <algorithm>

#include "buildings/Artifact.h"
#include "gamedata/Costs.h"
#include "gamedata/Tags.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/InventorySystem.h"
#include "items/LockQuestion.h"
#include "items/PopupItemSelector.h"
#include "items/WalletExtension.h"
#include "messages/entities/Riding.h"
#include "net/Connections.h"
#include "pets/PetManager.h"
#include "pets/VehiclePet.h"
#include "player/PlayerBehavior.h"
#include "player/riding/Driver.h"
#include "text/CurrencyText.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/popups/WidgetTooltipControl.h"
#include "vehicles/VehicleAirBalloon.h"

using L10N::T;
using Interaction = InteractionData::Interaction;
using Logic::Item::ItemData;
using Logic::Item::ItemDataList;

namespace {
// Null as long as there is no local player, so callers have to check.
Driver* LocalDriver() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    return player ? player->Driver() : nullptr;
}

// Null as well when the target's vehicle is of another kind.
VehicleProp* PropOf(const InteractionObject& target) {
    return dynamic_cast<VehicleProp*>(PetManager::GetLocalVehicleBase(target));
}

// --- Balloons

void Fly(bool withVoucher) {
    // A player who sits on a pet sends it back before the request to board goes out.
    if (const Driver* driver = LocalDriver(); driver && driver->IsVehicleKindOf<VehiclePet>())
        PetManager::ReturnMyPet(driver->Vehicle()->EntityId(), {});
    Connections::Frontend().Send(Messages::MountAirBalloon{withVoucher});
}

// Asks before paying. The costs may not be there yet, and then nothing happens.
void RideBalloon(const InteractionObject&) {
    const auto& costs = Yaml::CostsYaml::Instance();
    if (!costs)
        return;
    const Yaml::MoneyYaml price = costs->BalloonTicket;
    const Messages::Wallet& wallet = InventorySystem::Wallet();
    // With a price of 500 and a balance of 300, 200 are missing. Zero or less means that the money
    // suffices.
    const std::int64_t missing = price.GetAmount() - WalletExtension::GetBalance(wallet, price.Currency);
    const int vouchers = WalletExtension::GetVoucherCount(wallet, price.VoucherId);
    // Everything is captured by value, because the answer comes after this function has returned.
    // The amounts are those of the moment when the question was asked.
    const auto onAnswer = [price, missing, vouchers](bool isOk) {
        if (!isOk)
            return;
        if (missing > 0 && vouchers < 1)
            return UIManager::SystemMsg(
                T::_("{0}이 부족합니다.", CurrencyText::CurrencyFormat(missing, price.Currency)), 3);
        // True when the vouchers held cover the price in vouchers: with 3 held and 1 needed, a
        // voucher is asked for even if there is money enough.
        Fly(vouchers >= price.VoucherAmount);
    };
    const std::string_view question = T::_("열기구에 탑승하시겠습니까?");
    const std::string_view warning = T::_(
        "[icon=icon_make_alert] 한 번 내리면 다시 탈 수 없습니다.\n[icon=icon_make_alert] 게임 접속과 상관없이 15분 "
        "경과 후에는 자동으로 열기구에서 내려집니다.\n[icon=icon_make_alert] 부적합한 위치에 있었다면 출발한 항구로 "
        "되돌아옵니다.");
    // A single voucher is enough to have the price shown in vouchers instead of money.
    if (vouchers < 1)
        UIManager::MessageBox()->ShowPayConfirm(price.GetAmount(), price.Currency, question, warning, onAnswer);
    else
        UIManager::MessageBox()->ShowPayConfirmWithVoucher(price.VoucherAmount, price.VoucherId, question, warning,
                                                           onAnswer);
}

// The vehicle is looked up only if there is a driver to mount it. The message is sent by the
// callback handed to Mount, not from here.
void MountAirBalloon(const InteractionObject& target) {
    Driver* driver = LocalDriver();
    if (VehicleBase* balloon = driver ? PetManager::GetLocalVehicleBase(target) : nullptr)
        driver->Mount(balloon, [] { Connections::Frontend().Send(Messages::MountAirBalloon{}); });
}

// Landing is left to the balloon itself. If the target is none, the player is told that he is not
// aboard.
void DismountAirBalloon(const InteractionObject& target) {
    auto* balloon = dynamic_cast<VehicleAirBalloon*>(PetManager::GetLocalVehicleBase(target));
    if (!balloon)
        return UIManager::SystemMsg(T::_("현재 열기구에 탑승중이 아닙니다."), 2);
    balloon->AskToLand({});
}

// --- Catapults

void MountVehicle(const InteractionObject& target) {
    const VehicleProp* vehicle = PropOf(target);
    // Only a vehicle that belongs to a building can be asked for, since the message names the
    // building and its tile. Otherwise nothing is sent.
    if (const Artifact* building = vehicle ? vehicle->GetArtifact() : nullptr)
        Connections::Frontend().Send(Messages::MountVehicle{building->EntityId, building->WorldTile});
}

// Which things it throws.
void ExplainProjectiles(const std::vector<std::string>& tags) {
    std::vector<std::string> names;
    for (const std::string& id : tags) {
        const auto tag = Yaml::TagYaml::Get(id);
        // A tag without an entry is shown by its id, so the list never lacks one.
        names.push_back(tag ? std::string(tag->Name) : id);
    }
    constexpr int MaxWidth = 300;
    if (auto* tooltip = UIManager::Popup()->Tooltip<WidgetTooltipControl>()) {
        tooltip->Set({}, T::_("투척기에는 {0:l:{}|, }만 들어갈 수 있습니다.", names), MaxWidth);
        tooltip->Direction = TooltipBase::TooltipDirection::Vertical;
        tooltip->Show();
    }
}

// Opens the item selector for a building that has a catapult state. If the building, that state or
// the popup is missing, it does nothing.
void AddProjectileToVehicle(const InteractionObject& target) {
    const auto* building = dynamic_cast<const Artifact*>(target.ImmovableTarget());
    PopupGroup* popups = UIManager::Popup();
    auto* selector = popups ? popups->Tooltip<PopupItemSelector>() : nullptr;
    if (!building || !building->ArtifactState.Catapult || !selector)
        return;
    const Messages::CatapultState& catapult = *building->ArtifactState.Catapult;
    // Copied, since the filter and the help button use the tags after this call, when a reference
    // into the building's state might no longer hold.
    const std::vector<std::string> tags = catapult.RequiredProjectileTags;
    selector->Filter([tags](const ItemData& item) {
        // One matching tag is enough. With an empty list no item passes.
        return std::ranges::any_of(tags, [&](const std::string& tag) { return item.HasTag(tag); });
    });
    // The title shows the load as it was on opening. The handler keeps the id and tile rather than
    // the building, which may be gone by the time the player confirms.
    selector->SelectableCount(-1)
        .Title(T::Format("{0} [icon=icon_question_big]", T::_("투척물 주머니")),
               T::Format("{0} / {1}", catapult.RemainedProjectilesSize, catapult.MaxProjectilesSize),
               [tags] { ExplainProjectiles(tags); })
        .ConfirmText(std::string(T::_("투척물 넣기")))
        .OnConfirmed([id = building->EntityId, tile = building->WorldTile](const ItemDataList* items) {
            // Null items mean that there is nothing to put in. Otherwise the lock question comes
            // first, and only the ids it hands on go into the catapult.
            if (items)
                LockQuestion::ShowLockConfirm(*items, [id, tile](const std::vector<std::string>& ids) {
                    InventorySystem::PutInItems(id, tile, ids);
                });
        });
    selector->Show();
}

// The handlers are local to this file, so an interaction reaches them only through its line here.
// A new verb needs one as well.
const InteractionSystem::Verbs vehicleVerbs([](InteractionSystem& interactions) {
    interactions.AddInteractionHandler(Interaction::RideBalloon, RideBalloon);
    interactions.AddInteractionHandler(Interaction::MountAirBalloon, MountAirBalloon);
    interactions.AddInteractionHandler(Interaction::DismountAirBalloon, DismountAirBalloon);
    interactions.AddInteractionHandler(Interaction::MountVehicle, MountVehicle);
    interactions.AddInteractionHandler(Interaction::AddProjectileToVehicle, AddProjectileToVehicle);
});
}
