#pragma once

#include <cstdint>

#include "shared/Estate.h"

namespace Messages {
struct EstateLicense;
struct EstateLicenses;
struct Region;
}

namespace EstateLicenseExtension {

// Nobody can attack the estate yet.
bool IsProtected(const Messages::EstateLicense& license);

// What it costs its owner: for a day, and for as many days as one extension buys.
std::int64_t DailyCost(Shared::Estate::OwnerType owner, int size);
std::int64_t DailyCost(const Messages::EstateLicense& license);
std::int64_t ExtensionCost(const Messages::EstateLicense& license);
std::int64_t DepositLeft(
    const Messages::EstateLicense& license);  // of what he has paid in advance; below 0 once overdrawn
}

namespace EstateLicensesExtension {

bool HasClanCargoWarpHole(const Messages::EstateLicenses& licenses);
// Where the tribe's warphole is. False, with an empty region, when there is none.
bool TryGetClanCargoWapholeRegion(const Messages::EstateLicenses& licenses, Messages::Region& region);
}
