/*
 * Lists the fields of vouchers and writes their icons as label markup.
 */
#include "gamedata/Vouchers.h"

#include "engine/text/Concat.h"
#include "gamedata/RecordTypes.h"

namespace Yaml {

REFLECT(Voucher, CountMax, Description, ExpiresOn, GuideType, Icon, IconColors, (Name, Required))
REFLECT_MAP(Vouchers)

std::string Voucher::GetIconText() const {
    // Without colours, icon "a" gives "[FFFFFF][icon=a][-]".
    return engine::Concat('[', GetHexColor(), "][icon=", Icon, "][-]");
}
}
