// What the player may do with a building.
#include <algorithm>

#include "buildings/Artifact.h"
#include "buildings/Blueprint.h"
#include "clans/ClanSystem.h"
#include "estates/AccessRights.h"
#include "estates/EstateInfo.h"
#include "estates/EstateSystem.h"
#include "player/PlayerBehavior.h"
#include "social/SocialSystem.h"

using Logic::Estate::OwnerType;
using Rights = Artifact::Rights;

namespace {
constexpr Rights operator|(Rights a, Rights b) {
    return static_cast<Rights>(static_cast<int>(a) | static_cast<int>(b));
}

// Every needed bit has to be there; having some of them is not enough. None is refused first,
// whatever is needed.
bool HasEnoughtAccessRights(Rights has, Rights needed) {
    return has != Rights::None && (static_cast<int>(has) & static_cast<int>(needed)) == static_cast<int>(needed);
}

// Without a local player the role is -1, so a lookup by role still has a key and no null pointer
// is followed.
int LocalRole() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    return player ? player->Clan.RoleId : -1;
}

// What somebody's rights are worth to the local player, by whom the land belongs to.
template <class T>
T Choose(const Messages::EstateLicense& license, Artifact::FriendType friendType, T forOthers,
         const std::optional<engine::OrderedMap<Artifact::FriendType, T>>& forFriends,
         const std::optional<engine::OrderedMap<std::int32_t, T>>& forMembers) {
    // On clan land membership alone decides: friendType is not looked at, even when the owner is
    // known to the player.
    if (license.Type == OwnerType::ClanEstate) {
        if (!ClanSystem::IsMyClan(license.OwnerId))
            return forOthers;
        // A missing table gives T{}, which is false for bool and the zero value for Rights.
        return forMembers ? forMembers->Get(LocalRole()) : T{};
    }
    // Land of any other kind grants nothing here; system land is opened in CheckEstatePermission
    // instead.
    if (license.Type != OwnerType::Player)
        return T{};
    // CheckPermissionForMe passes Invalid for whoever is no friend of the owner, so strangers get
    // this value.
    if (friendType == Artifact::FriendType::Invalid)
        return forOthers;
    return forFriends ? forFriends->Get(friendType) : T{};
}
}

// The callback may run before this returns: without an estate, for an admin, or when no friend
// type has to be asked for.
void Artifact::CheckPermissionForMe(std::function<void(bool isAllowed)> callback) const {
    const std::shared_ptr<EstateInfo> estate = GetEstateInfo();
    if (!estate)
        return callback(false);
    if (EstateSystem::IsAdmin(estate.get()))
        return callback(true);
    // The answer can come late. It shares ownership of the estate so that the license stays alive,
    // and checks that the building is still there; if it has gone, the callback is not called at
    // all.
    const auto answer = [self = engine::Ref<const Artifact>(this), estate, callback](FriendType friendType) {
        if (self)
            callback(self->CheckEstatePermission(estate.get(), friendType) ||
                     self->CheckArtifactPermission(estate.get(), friendType));
    };
    const Messages::EstateLicense& license = estate->License();
    if (license.Type == OwnerType::Player && SocialSystem::Instance().IsFriend(license.OwnerId))
        SocialSystem::Instance().GetMyFriendType(license.OwnerId, answer);
    else
        answer(FriendType::Invalid);
}

// Open land lets the player in without looking at rights; otherwise the license must grant what
// the components need. A license without access rights refuses.
bool Artifact::CheckEstatePermission(const EstateInfo* estate, FriendType friendType) const {
    if (!estate)
        return false;
    const Messages::EstateLicense& license = estate->License();
    const bool isOpen = license.Type == OwnerType::System || EstateSystem::IsAdmin(estate);
    if (isOpen && Blueprint && IsInclusiveOfAccessRights(Blueprint->Components))
        return true;
    const auto& rights = license.AccessRights;
    return rights && HasEnoughtAccessRights(Choose<Rights>(license, friendType, rights->ForOthers, rights->ForFriends,
                                                           rights->ForClanMembers),
                                            GetIntuitiveAccessRights());
}

// The building's own access list, a second way in when the estate's rights are not enough. Without
// a list it refuses.
bool Artifact::CheckArtifactPermission(const EstateInfo* estate, FriendType friendType) const {
    const auto& access = ArtifactState.Access;
    return estate && access &&
           Choose<bool>(estate->License(), friendType, access->Others, access->Friends, access->ClanMembers);
}

bool Artifact::IsInclusiveOfAccessRights(const std::vector<std::string>& components) {
    return !std::ranges::count(components, "Port") && !std::ranges::count(components, "Crack");
}

// Starts from UseFacility, which is all that is needed without a blueprint, and goes through the
// components in order. Storage and work add bits, while a gate replaces what has been gathered so
// far with Enter.
Rights Artifact::GetIntuitiveAccessRights() const {
    Rights needed = Rights::UseFacility;
    if (Blueprint)
        for (const std::string& component : Blueprint->Components) {
            if (component == "Inventory")
                needed = needed | Rights::Take;
            else if (component == "Workbench" || component == "Growable")
                needed = needed | Rights::Give | Rights::Take;
            else if (component == "Gate")
                needed = Rights::Enter;
        }
    return needed;
}
