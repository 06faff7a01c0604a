/*
 * Compares the licence's optional end of protection with the predicted server time; without one,
 * nothing is protected.
 */
#include "estates/EstateLicenseExtension.h"

#include "messages/buildings/Estate.h"
#include "net/Connections.h"

bool EstateLicenseExtension::IsProtected(const Messages::EstateLicense& license) {
    return license.ProtectedUntil && *license.ProtectedUntil >= Connections::Frontend().GetPredictedServerTime();
}
