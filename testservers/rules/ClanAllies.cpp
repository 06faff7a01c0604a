// Tribes that stand together. Their chiefs suggest it, and the end of it, to each other.
#include <algorithm>

#include "engine/text/Concat.h"
#include "gamedata/Constants.h"
#include "messages/social/Clan.h"
#include "net/ProtocolMessages.h"
#include "testservers/GameServer.h"
#include "testservers/Society.h"
#include "testservers/World.h"
#include "testservers/rules/ClanRules.h"

using Messages::AllySlot;
using Shared::Clan::AllySlotState;

namespace TestServers {
namespace {
// A free slot is Solid and has no ClanId. A settled alliance is Solid too, so the state alone
// doesn't tell them apart.
const AllySlot Free{.State = AllySlotState::Solid};

AllySlot* SlotOf(Tribes::Tribe& tribe, const std::string& clanId) {
    const auto found = std::ranges::find(tribe.Allies, clanId, &AllySlot::ClanId);
    return found == tribe.Allies.end() ? nullptr : &*found;
}

// A locked slot has no ClanId either, so the state must be checked as well.
AllySlot* FreeSlotOf(Tribes::Tribe& tribe) {
    const auto found = std::ranges::find_if(
        tribe.Allies, [](const AllySlot& slot) { return !slot.ClanId && slot.State == AllySlotState::Solid; });
    return found == tribe.Allies.end() ? nullptr : &*found;
}

// What was suggested follows from IsAlly: allies were asked to part, others to join. Agreeing to
// part and refusing to join both empty the slot. Agreeing to join starts an alliance now, and
// refusing to part keeps it with its old AllySince. The rebuilt slot has no expiry time.
void Answer(AllySlot& slot, bool isAgreed, double now) {
    if (slot.IsAlly == isAgreed)
        slot = Free;
    else
        slot = {.ClanId = slot.ClanId,
                .IsAlly = true,
                .AllySince = slot.IsAlly ? slot.AllySince : now,
                .State = AllySlotState::Solid};
}
}

// The key is put together, as in "ally.suggestion_cooltime". An option that isn't set counts as
// one day.
double ClanRules::SecondsOf(const char* option) const {
    const auto found =
        std::ranges::find(_server.Options.Int, engine::Concat("ally.", option), &Messages::IntegerOption::Key);
    return found == _server.Options.Int.end() ? Day : static_cast<double>(found->Value);
}

void ClanRules::OpenAllySlots(Tribe& tribe) {
    static const Yaml::Ally slots = World::Read<Yaml::Constants>("/assets/constants").Ally;
    // Each listed level that the tribe has reached opens one more slot, up to the maximum. With 1
    // by default and openings at levels 5 and 10, a tribe of level 7 would have 2.
    const auto opened =
        std::ranges::count_if(slots.SlotOpensAt, [&](int level) { return level <= tribe.Record.Level; });
    const auto count =
        static_cast<std::size_t>(std::min<std::ptrdiff_t>(slots.DefaultSlotCount + opened, slots.MaxSlotCount));
    // Slots are never taken away here, so existing alliances aren't cut off by the resize.
    if (tribe.Allies.size() >= count)
        return;
    tribe.Allies.resize(count, Free);
    SendAllies(tribe);
}

void ClanRules::SendAllies(const Tribe& tribe) {
    for (const auto& player : _server.Everybody())
        if (tribe.RoleOf(player->PlayerId))
            player->Send(Messages::AllySlots{tribe.Allies});
}

// Who doesn't answer in time has refused, and nobody is allied with a tribe that is gone.
void ClanRules::OnPoll() {
    for (auto& [id, tribe] : _server.Tribes->All) {
        bool hasChanged = false;
        for (AllySlot& slot : tribe.Allies) {
            const Tribe* other = slot.ClanId ? _server.Tribes->Find(*slot.ClanId) : nullptr;
            const bool isGone = slot.ClanId && !(other && other->Exists());
            // Both sides of a suggestion carry the same expiry time, and each is handled when the
            // loop reaches its tribe. That is why Settle isn't needed here.
            if (!isGone && !(slot.StateExpiresAt && *slot.StateExpiresAt <= _server.Now()))
                continue;
            if (isGone || slot.State == AllySlotState::Locked)
                slot = Free;
            else
                Answer(slot, false, _server.Now());
            hasChanged = true;
        }
        if (hasChanged)
            SendAllies(tribe);
    }
}

void ClanRules::Settle(Tribe& tribe, const std::string& clanId, bool isAgreed) {
    Tribe* other = _server.Tribes->Find(clanId);
    // Both slots get the same answer. The other tribe may be missing, or may have no slot for this
    // one, and is then passed over.
    for (AllySlot* slot : {SlotOf(tribe, clanId), other ? SlotOf(*other, tribe.Record.Id) : nullptr})
        if (slot)
            Answer(*slot, isAgreed, _server.Now());
    SendAllies(tribe);
    if (other)
        SendAllies(*other);
}

// Serves for joining and for parting. The tribe must already have a slot with this clanId, and the
// other tribe must exist, because both are used unchecked.
void ClanRules::Ask(Tribe& tribe, const std::string& clanId) {
    const double until = _server.Now() + SecondsOf("suggestion_expire_time");
    AllySlot& own = *SlotOf(tribe, clanId);
    own.State = AllySlotState::Suggested;
    own.StateExpiresAt = until;
    SendAllies(tribe);
    Tribe& other = *_server.Tribes->Find(clanId);
    // The other tribe has a slot if a player leads it or if one was reserved earlier. Its chief
    // then has to answer, and the function ends here.
    if (AllySlot* slot = SlotOf(other, tribe.Record.Id)) {
        slot->State = AllySlotState::BeenSuggested;
        slot->StateExpiresAt = until;
        return SendAllies(other);
    }
    // Without such a slot nobody can answer, so the tribe agrees by itself after a while. The
    // state is checked again because the suggestion may have ended in the meantime.
    _server.InSeconds(SecondsToThink, [this, &tribe, clanId] {
        if (const AllySlot* slot = SlotOf(tribe, clanId); slot && slot->State == AllySlotState::Suggested)
            Settle(tribe, clanId, true);
    });
}

void ClanRules::SuggestAlly(Session& session, const std::string& clanId, const Header& header) {
    Tribe* tribe = LedBy(session, header);
    if (!tribe)
        return;
    Tribe* other = _server.Tribes->Find(clanId);
    // Led by a player means that a member of grade 0 is among the known players. Only such a tribe
    // needs a free slot of its own.
    const bool isLedByPlayer =
        other && std::ranges::any_of(*other->Record.Members, [&](const auto& member) {
            return other->RoleOf(member.Item1)->Grade == 0 && _server.Society->Players.contains(member.Item1);
        });
    AllySlot* own = FreeSlotOf(*tribe);
    AllySlot* theirs = isLedByPlayer ? FreeSlotOf(*other) : nullptr;
    if (!own || !other || !other->Exists() || other == tribe || SlotOf(*tribe, clanId) || (isLedByPlayer && !theirs))
        return session.Refuse("동맹을 제안할 수 없습니다.", header.Seq);
    // A new entry starts at 0, so the first suggestion passes. The key has a direction: the other
    // tribe's suggestions to this one have their own wait.
    double& nextAt = _nextSuggestions[{tribe->Record.Id, clanId}];
    if (_server.Now() < nextAt)
        return session.Refuse("동맹을 제안할 수 없습니다.", header.Seq);
    nextAt = _server.Now() + SecondsOf("suggestion_cooltime");
    // The ids must be in place before Ask, which finds the slots by them.
    own->ClanId = clanId;
    if (theirs)
        theirs->ClanId = tribe->Record.Id;
    Ask(*tribe, clanId);
}

void ClanRules::AnswerAllies() {
    _server.On<Messages::GetAllySlots>([this](Session& session, const auto&, const Header&) {
        if (const Tribe* tribe = _server.Tribes->Of(session.PlayerId))
            session.Send(Messages::AllySlots{tribe->Allies});
    });
    _server.On<Messages::SuggestAlly>([this](Session& session, const Messages::SuggestAlly& message,
                                             const Header& header) { SuggestAlly(session, message.ClanId, header); });
    // What a chief does about a tribe while their slot is in that state.
    const auto answer = [this](AllySlotState state, auto act) {
        // LedBy has already sent its refusal when it returns null. The state check keeps late or
        // repeated messages from acting on a suggestion that is over.
        return [this, state, act](Session& session, const auto& message, const Header& header) {
            Tribe* tribe = LedBy(session, header);
            if (!tribe)
                return;
            const AllySlot* slot = SlotOf(*tribe, message.ClanId);
            if (!slot || slot->State != state)
                return session.Refuse("이미 끝난 이야기입니다.", header.Seq);
            act(*tribe, message.ClanId);
        };
    };
    // SlotOf finds only slots with a ClanId, so Solid means a standing alliance here and not a
    // free slot.
    _server.On<Messages::SuggestBreak>(
        answer(AllySlotState::Solid, [this](Tribe& tribe, const std::string& clanId) { Ask(tribe, clanId); }));
    _server.On<Messages::AcceptSuggestion>(
        answer(AllySlotState::BeenSuggested,
               [this](Tribe& tribe, const std::string& clanId) { Settle(tribe, clanId, true); }));
    _server.On<Messages::RefuseSuggestion>(
        answer(AllySlotState::BeenSuggested,
               [this](Tribe& tribe, const std::string& clanId) { Settle(tribe, clanId, false); }));
    // Who breaks without waiting for the other's word can't use that slot for a while.
    _server.On<Messages::BreakAlly>(answer(AllySlotState::Suggested, [this](Tribe& tribe, const std::string& clanId) {
        // A suggestion to join is in state Suggested too, and there is no alliance to break then.
        if (!SlotOf(tribe, clanId)->IsAlly)
            return;
        // Agreeing to part empties the slot, so FreeSlotOf is sure to find one to lock. OnPoll
        // frees it when the time is up.
        Settle(tribe, clanId, true);
        *FreeSlotOf(tribe) = {.State = AllySlotState::Locked,
                              .StateExpiresAt = _server.Now() + SecondsOf("locked_after_break")};
        // Settle sent the slots before the lock was set, so the tribe needs them once more.
        SendAllies(tribe);
    }));
}
}
