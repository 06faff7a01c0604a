#pragma once

namespace Messages {
struct EstateLicense;
}

namespace EstateLicenseExtension {

// Nobody can attack the estate yet.
bool IsProtected(const Messages::EstateLicense& license);
}
