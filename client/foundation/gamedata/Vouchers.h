/*
 * Describes vouchers by id, with the colour and markup of their icons.
 */
#pragma once

#include "core/Gettext.h"
#include "gamedata/Tables.h"
#include "shared/Voucher.h"

namespace Yaml {

struct Voucher {
    int CountMax = 0;
    Gettext Description;
    std::string ExpiresOn;
    Shared::Voucher::GuideType GuideType{};
    std::string Icon;
    std::vector<std::string> IconColors;
    Gettext Name;

    // Vouchers::Get returns an empty voucher for an unknown id, never null, so callers tell it by
    // the missing name.
    bool IsValid() const { return !Name.empty(); }
    std::string GetHexColor() const { return IconColors.empty() ? "FFFFFF" : IconColors.front(); }
    std::string GetIconText() const;  // the icon, for labels
    REFLECTED
};

struct Vouchers : ValueDict<std::string, Voucher> {
    REFLECTED
};
}
