#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/GameSystem.h"
#include "core/Point2.h"
#include "engine/events/Signal.h"
#include "messages/buildings/Estate.h"
#include "net/ReplyMessageHandlerRegistrar.h"

struct Money;
class EstateInfo;
class ImmovableBase;

// The estates around the player, and the one that he stands on. The server says which cells belong to which estate;
// licences that run out are noticed here, to the second.
class EstateSystem : public GameSystem<EstateSystem> {
public:
    static constexpr int EstateGridSize = 4;  // tiles along each side of a cell
    static constexpr int ExtendDays = 7;      // what one extension buys

    using OwnerType = Shared::Estate::OwnerType;
    using OnLicense = std::function<void(const Messages::EstateLicense&)>;
    using OnSuccess = std::function<void()>;

    engine::Signal<const Messages::EstateLicense&> EstateDeclared;
    engine::Signal<> EstateGridUpdated;
    engine::Signal<const Point2&> LandChanged;         // in that chunk
    engine::Signal<EstateInfo*> CurrentEstateChanged;  // null outside of estates

    std::shared_ptr<EstateInfo> CurrentEstate;  // where the player stands; null outside of estates

    static std::shared_ptr<EstateInfo> GetEstateInfo(const Point2& tile);  // null where there is none
    static bool TryGetEstateInfo(const Point2& tile,
                                 std::shared_ptr<EstateInfo>& estate);  // false beyond what is known
    std::shared_ptr<EstateInfo> GetEstateInfo(std::string_view id) const;
    const std::vector<std::shared_ptr<EstateInfo>>& GetEstates() const { return _estates; }

    void SetLicense(const Messages::EstateLicense& license);
    void UpdateEstateInfos();
    static bool IsAdmin(const EstateInfo* estate);  // the player decides about it

    // Requests. Callbacks are optional and come when the server has agreed; cells and licences change when it says so.
    void DeclareEstate(OwnerType ownerType, const Point2& cell, OnLicense onSuccess);
    static void ExpandEstate(const std::string& estateId, const Point2& cell, OnLicense onSuccess);
    static void ShrinkEstate(const std::string& estateId, const Point2& cell, OnLicense onSuccess);
    static void RemoveEstate(const std::string& estateId, OnSuccess onSuccess = {});
    static void ExtendEstate(const std::string& estateId, std::int64_t cost, OnLicense onSuccess = {});
    static void GetEstateLicenses(std::function<void(const Messages::EstateLicenses&)> onResult);
    static void SetEstateLicense(const std::string& estateId, const Messages::AccessRights& rights,
                                 OnSuccess onSuccess);
    static void SetArtifactAccess(const ImmovableBase& building, const Messages::ArtifactAccess& access,
                                  std::function<void(bool isSuccess)> onResult);
    static void CargoWarpholeTaxToClanFund(std::function<void(const Messages::ClanCargoWarphole&)> onSuccess);
    static void SetCargoWarpholeTaxRate(float rate);  // a share: 0.15 for 15 percent

    // To the player's own estate, or to that of somebody else.
    // Warps the player there once he knows what he would leave behind, and has got off his mount. Set by the map.
    using WarpRequest = std::function<R7Network::ReplyMessageHandlerRegistrar()>;
    using Warper = void (*)(WarpRequest request, const Messages::Region& region);
    static inline constinit Warper Warp = nullptr;
    static void ReturnToEstate();
    static void VisitEstate(OwnerType ownerType, const std::string& ownerId, const std::optional<Money>& cost);
    static bool CanVisitEstate();

    void OnCreate() override;
    void OnFrame() override;

private:
    static constexpr int GridSize = 12;  // the cells of the nine chunks around the player

    void UpdateLicenses(const Messages::EstateLicenses& licenses);
    void OnEstateGrid(const Messages::EstateGrids& grids);
    void RemoveUnits(const Point2& chunk, const Point2& centre);
    void LocalPlayer_TileChanged(const Point2& tile) { RefreshCurrentEstate(tile); }
    void RefreshCurrentEstate(const Point2& tile);
    void CalcNextInvalidateAtEstateInfo();
    void RefershInvalidateEstateInfo();
    static bool IsValidEstateInfo(const EstateInfo& estate, double now);

    std::vector<std::shared_ptr<EstateInfo>> _estates;                              // in the order in which they came
    std::array<std::array<std::shared_ptr<EstateInfo>, GridSize>, GridSize> _grid;  // [x][y]
    Point2 _tileOffset;         // the tile at the grid's lower corner
    float _gridUpdateTime = 0;  // when an estate ends or loses its protection; 0 for never
    std::optional<Messages::EstateLicenses> _lastLicenses;
    double _gridValidSince = 0;      // server time
    float _gridInvalidatedTime = 0;  // when a war cycle ends; 0 for never
};
