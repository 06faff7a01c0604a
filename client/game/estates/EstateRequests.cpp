// What EstateSystem asks of the server.
#include "clans/ClanSystem.h"
#include "core/AdvertisingKit.h"
#include "core/Session.h"
#include "estates/EstateInfo.h"
#include "estates/EstateLicenseExtension.h"
#include "estates/EstateSystem.h"
#include "messages/world/Region.h"
#include "net/Connections.h"
#include "net/Packet.h"
#include "net/ProtocolMessages.h"
#include "player/PlayerBehavior.h"
#include "player/riding/Driver.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "world/ImmovableBase.h"

using L10N::T;
using R7Network::Packet;

namespace {
// Sends the message in any case and listens for the reply only if there is somebody to tell. Reply
// cannot be deduced, so callers name it; a call without it picks the overload below.
template <class Reply, class Message>
void Ask(const Message& message, std::function<void(const Reply&)> onSuccess) {
    const auto reply = Connections::Frontend().Send(message);
    if (onSuccess)
        reply.template On<Reply>(std::move(onSuccess));
}

// For requests that are answered with a bare OK, which the callback does not get to see.
template <class Message>
void Ask(const Message& message, std::function<void()> onSuccess) {
    const auto reply = Connections::Frontend().Send(message);
    if (onSuccess)
        reply.template On<Messages::OK>([onSuccess = std::move(onSuccess)](const Messages::OK&) { onSuccess(); });
}
}

void EstateSystem::DeclareEstate(OwnerType ownerType, const Point2& cell, OnLicense onSuccess) {
    Ask<Messages::EstateLicense>(
        Messages::DeclareEstate{ownerType, cell},
        [self = engine::Ref(this), onSuccess = std::move(onSuccess)](const Messages::EstateLicense& license) {
            // The reply comes later, when the system may be gone. The event goes out before the
            // caller's own callback, and also when the caller has given none.
            if (self)
                self->EstateDeclared(license);
            if (onSuccess)
                onSuccess(license);
        });
}

// The licence in the reply goes only to the caller. The cells of the estate do not change here:
// they are added in OnEstateGrid alone.
void EstateSystem::ExpandEstate(const std::string& estateId, const Point2& cell, OnLicense onSuccess) {
    Ask<Messages::EstateLicense>(Messages::ExpandEstate{estateId, cell}, std::move(onSuccess));
}

void EstateSystem::ShrinkEstate(const std::string& estateId, const Point2& cell, OnLicense onSuccess) {
    Ask<Messages::EstateLicense>(Messages::ShrinkEstate{estateId, cell}, std::move(onSuccess));
}

void EstateSystem::RemoveEstate(const std::string& estateId, OnSuccess onSuccess) {
    Ask(Messages::RemoveEstate{estateId}, std::move(onSuccess));
}

void EstateSystem::ExtendEstate(const std::string& estateId, std::int64_t cost, OnLicense onSuccess) {
    Ask<Messages::EstateLicense>(Messages::ExtendEstateActivation{estateId, cost}, std::move(onSuccess));
}

// Unlike in the other requests, onResult is called unchecked and must not be empty.
void EstateSystem::GetEstateLicenses(std::function<void(const Messages::EstateLicenses&)> onResult) {
    Connections::Frontend()
        .Ask(Messages::GetEstateLicenses{})
        .On<Messages::EstateLicenses>(Instance(),
                                      [onResult = std::move(onResult)](const Messages::EstateLicenses& licenses) {
                                          // First the update, so that the callback already finds
                                          // the new licences in the estates nearby.
                                          Instance().UpdateLicenses(licenses);
                                          onResult(licenses);
                                      });
}

// Keeps the whole answer for VisitEstate and passes two of its licences on to those estates that
// are known here; the others have no EstateInfo and are passed over. The grid and its timers
// follow only at the next UpdateEstateInfos.
void EstateSystem::UpdateLicenses(const Messages::EstateLicenses& licenses) {
    _lastLicenses = licenses;
    for (const auto& license : {licenses.Private, licenses.ClanEstate})
        if (const auto estate = license ? GetEstateInfo(license->EstateId) : nullptr)
            estate->Set(*license);
}

void EstateSystem::SetEstateLicense(const std::string& estateId, const Messages::AccessRights& rights,
                                    OnSuccess onSuccess) {
    Ask(Messages::SetEstateLicense{estateId, rights}, std::move(onSuccess));
}

void EstateSystem::SetArtifactAccess(const ImmovableBase& building, const Messages::ArtifactAccess& access,
                                     std::function<void(bool isSuccess)> onResult) {
    const auto reply =
        Connections::Frontend().Send(Messages::SetArtifactAccess{building.EntityId, building.WorldTile, access});
    // Listens to all replies, not to one type, so that the caller hears of a failure too.
    if (onResult)
        reply.All([onResult = std::move(onResult)](const Packet& packet) { onResult(Packet::IsSuccess(packet)); });
}

void EstateSystem::CargoWarpholeTaxToClanFund(std::function<void(const Messages::ClanCargoWarphole&)> onSuccess) {
    Ask<Messages::ClanCargoWarphole>(Messages::CargoWarpholeTaxToClanFund{}, std::move(onSuccess));
}

void EstateSystem::SetCargoWarpholeTaxRate(float rate) {
    Connections::Frontend().Send(Messages::SetCargoWarpholeTaxRate{rate});
}

void EstateSystem::ReturnToEstate() {
    AdvertisingKit::CreatePlacement("WarpToMyEstate");
    // Warp gets the sending as a function, not a request already sent, and no region to go with
    // it.
    Warp([] { return Connections::Frontend().Send(Messages::ReturnToEstate{}); }, {});
}

// The target region is filled in only for the warphole of the player's own tribe, and only after
// GetEstateLicenses has brought an answer. Otherwise Warp gets an empty region.
void EstateSystem::VisitEstate(OwnerType ownerType, const std::string& ownerId, const std::optional<Money>& cost) {
    if (!CanVisitEstate())
        return UIManager::MessageBox()->Show(T::_("마을섬부터 이용할 수 있습니다."), MessageBox::OnOk());
    Messages::Region region;
    const auto& licenses = Instance()._lastLicenses;
    if (ownerType == OwnerType::ClanWarphole && ClanSystem::IsMyClan(ownerId) && licenses)
        EstateLicensesExtension::TryGetClanCargoWapholeRegion(*licenses, region);
    if (ownerType == OwnerType::ClanEstate && ClanSystem::IsMyClan(ownerId))
        AdvertisingKit::CreatePlacement("WarpToClanEstate");
    // The message is captured by value, because the arguments of this call may be gone when the
    // function runs.
    Warp([message = Messages::VisitEstate{ownerId, ownerType, cost}] { return Connections::Frontend().Send(message); },
         region);
}

// Without a local player, or without his driver, the answer is no. The region is checked first, so
// in these two roles the driver is not asked.
bool EstateSystem::CanVisitEstate() {
    const auto role = Session::Region.Role();
    if (role == Shared::Region::Role::Tutorial || role == Shared::Region::Role::Safehouse)
        return false;
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer.Get();
    return player && player->Driver() && player->Driver()->IsWarpAllowed();
}
