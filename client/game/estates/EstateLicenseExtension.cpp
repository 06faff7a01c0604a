/*
 * Answers questions about estate licences from their own data, the cost table and the predicted
 * server time. Nothing is stored, so answers that depend on time change from call to call. The
 * cost functions build on each other: the extension and the deposit both start from the daily
 * cost.
 */
#include "estates/EstateLicenseExtension.h"

#include <cmath>

#include "estates/EstateSystem.h"
#include "gamedata/Costs.h"
#include "messages/buildings/Estate.h"
#include "net/Connections.h"

bool EstateLicenseExtension::IsProtected(const Messages::EstateLicense& license) {
    return license.ProtectedUntil && *license.ProtectedUntil >= Connections::Frontend().GetPredictedServerTime();
}

std::int64_t EstateLicenseExtension::DailyCost(Shared::Estate::OwnerType owner, int size) {
    return size * Yaml::CostsYaml::Instance()->Estate.GetExtendingCost(owner, size);
}

std::int64_t EstateLicenseExtension::DailyCost(const Messages::EstateLicense& license) {
    return DailyCost(license.Type, license.Size);
}

std::int64_t EstateLicenseExtension::ExtensionCost(const Messages::EstateLicense& license) {
    return DailyCost(license) * EstateSystem::ExtendDays;
}

std::int64_t EstateLicenseExtension::DepositLeft(const Messages::EstateLicense& license) {
    constexpr double Day = 86400;
    if (!license.Deposit)
        return 0;
    const auto& [amount, since] = *license.Deposit;
    const double days = (Connections::Frontend().GetPredictedServerTime() - since) / Day;
    constexpr double Most = 1e15;  // what servers say may be beyond all numbers
    // The deposit shrinks all the time, not once a day: 1000 paid, 100 a day and 2.55 days gone
    // leave 745, and 12 days leave -200.
    const double left = static_cast<double>(amount) - std::trunc(days * static_cast<double>(DailyCost(license)));
    // fmin and fmax pass over a NaN, so the cast gets a number that fits into 64 bits.
    return static_cast<std::int64_t>(std::fmax(-Most, std::fmin(left, Most)));
}

bool EstateLicensesExtension::HasClanCargoWarpHole(const Messages::EstateLicenses& licenses) {
    return licenses.ClanCargoWaphole && licenses.ClanCargoWaphole->Location;
}

bool EstateLicensesExtension::TryGetClanCargoWapholeRegion(const Messages::EstateLicenses& licenses,
                                                           Messages::Region& region) {
    // Written in both cases, so no old region stays in the caller's variable.
    region = HasClanCargoWarpHole(licenses) ? licenses.ClanCargoWaphole->Location->Region : Messages::Region{};
    return HasClanCargoWarpHole(licenses);
}
