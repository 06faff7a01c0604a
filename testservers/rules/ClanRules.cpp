/*
 * Handles the messages about founding, joining, running and funding a tribe, and about its
 * researches. The constructor registers the handlers with the server, and they change the shared
 * records in _server.Tribes. Where a rank is needed, a handler gets the tribe from Allowed and
 * stops on null. A newcomer passes through Join, which calls Admit at once if he was invited and
 * otherwise lists him in Appliers until the chief or a timer decides. Agree ends many of the
 * handlers: it replies, then passes the change on through TellMember and TellTribe. Members' news
 * is gathered in sets of _server.Society, so it is not sent from here directly.
 */
#include "testservers/rules/ClanRules.h"

#include <algorithm>
#include <map>

#include "engine/text/Concat.h"
#include "gamedata/Clans.h"
#include "gamedata/InteractionVerbs.h"
#include "messages/buildings/Cost.h"
#include "messages/progression/ClanResearch.h"
#include "messages/progression/Rewarded.h"
#include "messages/social/Clan.h"
#include "messages/social/ClanMembers.h"
#include "messages/social/Mail.h"
#include "messages/world/Touch.h"
#include "net/ProtocolMessages.h"
#include "testservers/Belongings.h"
#include "testservers/Chronicle.h"
#include "testservers/GameServer.h"
#include "testservers/Society.h"
#include "testservers/World.h"
#include "testservers/rules/GiftRules.h"
#include "testservers/rules/SurvivalRules.h"

using Shared::Clan::AllySlotState;
using Shared::Economy::Currency;
using Shared::System::TimelineEvent;

namespace TestServers {
namespace {
// The founder pays one of these, not both: Found looks up the currency that he named and charges
// that price alone.
const engine::OrderedMap<Currency, std::int64_t> FoundingCosts{{Currency::TStone, 1500}, {Currency::Gem, 30}};

// Read at the first call and kept from then on, so the pointers that Find gives into it stay good
// between calls.
const Yaml::ResearchYaml& Researches() {
    static const auto researches = World::Read<Yaml::ResearchYaml>("/assets/research");
    return researches;
}
}

ClanRules::ClanRules(GameServer& server, GiftRules& mail, SurvivalRules& bodies)
    : _server(server), _mail(mail), _bodies(bodies) {
    if (Tribe* tide = server.Tribes->Find("tide")) {
        const double now = server.Now();
        // Three slots in different states: an ally for three days, a suggestion that runs out in
        // half a day, and a slot that names no tribe.
        tide->Allies = {{.ClanId = "stone", .IsAlly = true, .AllySince = now - 3 * Day, .State = AllySlotState::Solid},
                        {.ClanId = "owl", .State = AllySlotState::BeenSuggested, .StateExpiresAt = now + Day / 2},
                        {.State = AllySlotState::Solid}};
        // Its effect lasts another third of a day, but StartClanResearch refuses it for a whole
        // day, since that looks at CooltimeUntil and not at Until.
        tide->Research = {{.ResearchId = "old_song", .Until = now + Day / 3, .CooltimeUntil = now + Day}};
    }
    AnswerApplicants();
    AnswerMembers();
    AnswerRoles();
    AnswerBulletins();
    AnswerAllies();
    AnswerResearch();
}

void ClanRules::OnEnter(Session& session) {
    // Done for players without a tribe too. Only members are noted for news of effects.
    TellMember(session.PlayerId);
    if (_server.Tribes->Of(session.PlayerId))
        _server.Society->TribeEffectNews.insert(session.PlayerId);
}

// What its members do makes a tribe grow.
void ClanRules::OnDeed(Session& session, const std::string& deed, const std::string&) {
    static const std::map<std::string_view, int> exp{{"gather", 2}, {"craft", 3},  {"hunt", 5},
                                                     {"tame", 10},  {"build", 10}, {"serve", 50}};
    // A deed that is not in the table leaves the tribe null, so nothing is learned. One that is in
    // it counts for the tribe the player is in now.
    const auto known = exp.find(deed);
    if (Tribe* tribe = known == exp.end() ? nullptr : _server.Tribes->Of(session.PlayerId))
        Learn(*tribe, known->second);
}

// Exp is a running total that a new level does not reset, and one call can bring several levels.
// With thresholds of 100 and 250, a tribe at level 1 that reaches 260 passes both and ends at
// level 3. Level has to be at least 1, because the index is Level - 1.
void ClanRules::Learn(Tribe& tribe, std::int64_t exp) {
    static const auto thresholds = World::Read<Yaml::ClanYaml>("/assets/clan").LevelThresholds;
    constexpr int RoomyLevel = 3;  // as its description says
    Logic::Clan::ClanJson& record = tribe.Record;
    record.Exp += exp;
    // The first condition keeps the index in range and must stay in front. With two thresholds,
    // level 2 still reads the last one, and level 3 ends the loop.
    while (record.Level <= std::ssize(thresholds) &&
           record.Exp >= thresholds[static_cast<std::size_t>(record.Level - 1)]) {
        ++record.Level;
        // Levels rise one by one, so this one cannot be skipped, and the ten places are added
        // once.
        if (record.Level == RoomyLevel)
            record.Capacity += 10;
        // Inside the loop, so that a jump over two levels opens the slots of both and leaves two
        // entries in the timeline.
        OpenAllySlots(tribe);
        WriteDown(tribe, TimelineEvent::ClanLeveledUp, {});
        TellTribe(tribe);
    }
}

// Call it after the change is made, because TellMember and TellTribe work from the present
// records. The concerned are those whose own membership data others must see anew. The tribe told
// is the one the sender belongs to at the end, so a handler that changes some other tribe has to
// call TellTribe itself.
void ClanRules::Agree(Session& session, const Header& header, const std::vector<std::string>& concerned) {
    session.Send(Messages::OK{}, header.Seq);
    for (const std::string& id : concerned)
        TellMember(id);
    if (const Tribe* tribe = _server.Tribes->Of(session.PlayerId))
        TellTribe(*tribe);
}

// Notes the members' ids and sends nothing.
void ClanRules::TellTribe(const Tribe& tribe) {
    for (const auto& [id, roleId] : *tribe.Record.Members)
        _server.Society->TribeNews.insert(id);
}

// Reads his tribe afresh, so it has to follow the change. Society learns of it before the players
// do.
void ClanRules::TellMember(const std::string& playerId) {
    const Messages::Member member = _server.Tribes->MemberOf(playerId);
    _server.Society->Join(playerId, {member.ClanId, member.ClanName});
    for (const auto& player : _server.Everybody())
        player->Send(member);
}

Session* ClanRules::SessionOf(const std::string& playerId) const {
    return _server.SessionOf(playerId);
}

// It stands in the tribe's timeline, and the others hear of it.
void ClanRules::WriteDown(const Tribe& tribe, TimelineEvent event, const std::string& who, std::vector<Gettext> params,
                          const std::string& whom) {
    // The one who did it is not among those who hear of it. A new level has no such person: who is
    // empty there, and no member is left out.
    std::vector<std::string> others;
    for (const auto& [id, roleId] : *tribe.Record.Members)
        if (id != who)
            others.push_back(id);
    _server.WriteDown(tribe.Record.Id,
                      {.Type = event, .TargetEntityId = whom, .AgentEntityId = who, .Params = std::move(params)},
                      others);
}

ServerText ClanRules::InLanguageOf(const std::string& playerId, std::string_view text, std::string_view name) const {
    // The language is the reader's, not the sender's. For a reader without a session the locale
    // passed on is empty.
    const Session* reader = SessionOf(playerId);
    return {World::Translate(text, reader ? reader->Locale : std::string(), name)};
}

void ClanRules::OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) {
    // Somebody else, who has an entry in Looks and belongs to no tribe.
    const bool isStranger = touch.EntityId != session.PlayerId && _server.Looks.contains(touch.EntityId) &&
                            !_server.Tribes->Of(touch.EntityId);
    // This merely offers the choice. The handler of InviteToClan checks the right and the missing
    // tribe again when the message comes.
    if (isStranger && MayDo(session.PlayerId, Permissions::ApproveMember))
        touched.Interactions.push_back(static_cast<int>(InteractionData::Interaction::InviteToClan));
}

void ClanRules::AnswerApplicants() {
    _server.On<Messages::GetClanCreationCosts>([](Session& session, const auto&, const Header& header) {
        session.Send(Messages::Costs{FoundingCosts}, header.Seq);
    });
    _server.On<Messages::MakeClan>([this](Session& session, const Messages::MakeClan& message, const Header& header) {
        Found(session, message, header);
    });
    _server.On<Messages::JoinClan>([this](Session& session, const Messages::JoinClan& message, const Header& header) {
        // Success can also mean that he now waits on the list, since Enter does not tell the two
        // apart.
        if (!Enter(session, message.ClanId))
            return session.Refuse("가입할 수 없는 부족입니다.", header.Seq);
        Agree(session, header, {session.PlayerId});
    });
    _server.On<Messages::CancelClanJoinRequest>(
        [this](Session& session, const Messages::CancelClanJoinRequest& message, const Header& header) {
            // Withdrawing from a tribe that is not found still gets an OK, as there is nothing
            // left to withdraw.
            if (Tribe* tribe = _server.Tribes->Find(message.ClanId)) {
                std::erase(tribe->Record.Appliers, session.PlayerId);
                // An applicant is not a member there, so Agree would not reach this tribe.
                TellTribe(*tribe);
            }
            Agree(session, header, {session.PlayerId});
        });
    _server.On<Messages::ApproveClanApplier>(
        [this](Session& session, const Messages::ApproveClanApplier& message, const Header& header) {
            // On null the player has had his refusal from Allowed, so the handler returns without
            // a second one.
            Tribe* tribe = Allowed(session, Permissions::ApproveMember, header);
            if (!tribe)
                return;
            // The chief's list may be old: the applicant can have withdrawn, or have applied
            // elsewhere, which clears his other applications.
            if (std::ranges::count(tribe->Record.Appliers, message.EntityId) == 0)
                return session.Refuse("이미 취소된 신청입니다.", header.Seq);
            if (tribe->IsFull())
                return session.Refuse("부족에 자리가 없습니다.", header.Seq);
            // Admit tells everybody about the new member, so Agree needs no concerned ids here.
            Admit(message.EntityId, *tribe);
            Agree(session, header);
        });
    _server.On<Messages::DropClanApplier>(
        [this](Session& session, const Messages::DropClanApplier& message, const Header& header) {
            Tribe* tribe = Allowed(session, Permissions::ApproveMember, header);
            if (!tribe)
                return;
            // Erasing an id that is not listed changes nothing, so dropping somebody twice does no
            // harm to the list.
            std::erase(tribe->Record.Appliers, message.EntityId);
            Agree(session, header, {message.EntityId});
            // He is told directly only if he has a session now.
            if (Session* applier = SessionOf(message.EntityId))
                applier->Send(Messages::ClanApplyDropped{tribe->Record.Id, tribe->Record.Name});
        });
    _server.On<Messages::InviteToClan>(
        [this](Session& session, const Messages::InviteToClan& message, const Header& header) {
            Tribe* tribe = Allowed(session, Permissions::ApproveMember, header);
            if (!tribe)
                return;
            if (_server.Tribes->Of(message.EntityId))
                return session.Refuse("이미 부족에 속해 있습니다.", header.Seq);
            // Join looks for this pair and then skips the chief's approval. It belongs to the
            // player and not to the letter, so an invited player who sends JoinClan himself is
            // admitted at once as well.
            _invited.insert({message.EntityId, tribe->Record.Id});
            _mail.Send(message.EntityId,
                       {.MailType = Shared::Mailing::MailType::Invitation,
                        .Text = InLanguageOf(message.EntityId, "{0}에서 초대했습니다. 편지를 받으면 부족에 들어갑니다.",
                                             tribe->Record.Name),
                        .ExpiresAt = _server.Now() + DaysToThink * Day},
                       [this, id = tribe->Record.Id](Session& invited) {
                           // The letter keeps the tribe's id and looks the tribe up when it is
                           // taken. By then the tribe may be full or gone, or he may have joined
                           // another.
                           if (!Enter(invited, id))
                               return invited.Refuse("가입할 수 없는 부족입니다.", 0);
                           TellMember(invited.PlayerId);
                       });
            Agree(session, header);
        });
}

// False, and nothing happens, where nobody can join.
bool ClanRules::Enter(Session& session, const std::string& clanId) {
    Tribe* tribe = _server.Tribes->Find(clanId);
    // One who is already in a tribe is turned away here, so Join can count on a player without one
    // and on a tribe with a free place.
    if (!tribe || !tribe->Exists() || tribe->IsFull() || _server.Tribes->Of(session.PlayerId))
        return false;
    Join(session.PlayerId, *tribe);
    // Its members see the change whether he was admitted or just added to the applicants.
    TellTribe(*tribe);
    return true;
}

bool ClanRules::IsNameFree(Session& session, const std::string& name, const Header& header) const {
    // A tribe that no longer exists does not hold its name. The comparison is exact, and on a
    // rename the tribe itself is among those compared, so its present name is refused.
    const auto hasIt = [&name](const auto& other) { return other.second.Exists() && other.second.Record.Name == name; };
    // An empty name and one of spaces alone both give npos, so they count as the same.
    const bool isEmpty = name.find_first_not_of(' ') == std::string::npos;
    if (!isEmpty && std::ranges::none_of(_server.Tribes->All, hasIt))
        return true;
    session.Refuse(isEmpty ? "쓸 수 없는 이름입니다." : "이미 있는 부족 이름입니다.", header.Seq);
    return false;
}

// Name and membership are checked before Pay, so a refusal for either costs nothing.
void ClanRules::Found(Session& session, const Messages::MakeClan& message, const Header& header) {
    auto& tribes = *_server.Tribes;
    if (!IsNameFree(session, message.ClanName, header))
        return;
    if (tribes.Of(session.PlayerId))
        return session.Refuse("이미 부족에 속해 있습니다.", header.Seq);
    // Null for a currency that founding cannot be paid in. That gets the same refusal as too
    // little money.
    const std::int64_t* price = FoundingCosts.Find(message.Currency);
    if (!price || !_server.Things().Pay(session, message.Currency, *price))
        return session.Refuse("부족을 세울 돈이 모자랍니다.", header.Seq);
    Tribe& tribe = tribes.Found(message.ClanName, session.PlayerId);
    // Otherwise another chief could still accept an old application of someone who now leads his
    // own tribe.
    ForgetApplications(session.PlayerId);
    OpenAllySlots(tribe);
    // Both the name and the emblem may be changed for one day from now. RenameClan and
    // SetClanEmblem compare these times with the clock.
    tribe.Record.RenameableUntil = tribe.Record.EmblemChangeableUntil = _server.Now() + Day;
    // They are put on the list directly and not through Join, so no letter goes out and no timer
    // approves them: the founder has to decide.
    for (const Inhabitant& person : _server.Society->Inhabitants)
        if (person.Online && !tribes.Of(person.Player.EntityId))
            tribe.Record.Appliers.push_back(person.Player.EntityId);
    WriteDown(tribe, TimelineEvent::ClanCreated, session.PlayerId);
    Agree(session, header, {session.PlayerId});
}

// Goes through all tribes. Join calls it before adding the player, so he waits at one tribe at a
// time and stands once in its list.
void ClanRules::ForgetApplications(const std::string& playerId) {
    for (auto& [id, tribe] : _server.Tribes->All)
        std::erase(tribe.Record.Appliers, playerId);
}

// He begins with the lowest rank.
void ClanRules::Admit(const std::string& playerId, Tribe& tribe) {
    // A greater Grade is a lower rank: among grades 1, 2 and 5 the role with 5 is chosen. The
    // tribe must have at least one role, since the result is used without a check.
    const auto lowest =
        std::ranges::max_element(tribe.Record.RoleInfos, {}, [](const auto& role) { return role.second.Grade; });
    // Has to come first, as the calls below read the membership that it creates.
    tribe.Add(playerId, lowest->second.Id);
    WriteDown(tribe, TimelineEvent::ClanMemberApproved, playerId);
    TellMember(playerId);
    TellTribe(tribe);
}

// Who is invited is a member at once. Others wait for the chief, and where none plays, for a while.
void ClanRules::Join(const std::string& playerId, Tribe& tribe) {
    ForgetApplications(playerId);
    // The erase both tests for the invitation and uses it up, so it opens the door once.
    if (_invited.erase({playerId, tribe.Record.Id}) > 0)
        return Admit(playerId, tribe);
    tribe.Record.Appliers.push_back(playerId);
    // Shared by the timer and the chief's letter. It holds the tribe by reference, so the tribe
    // must stay in place while either is pending.
    const auto approve = [this, &tribe, playerId] {
        // Asked when the answer comes and not when he applies, because he may have withdrawn, been
        // dropped or gone elsewhere meanwhile. The result is taken before Admit changes anything.
        const bool isWaiting = std::ranges::count(tribe.Record.Appliers, playerId) > 0;
        if (isWaiting && !tribe.IsFull())
            Admit(playerId, tribe);
        return isWaiting;
    };
    const auto& members = *tribe.Record.Members;
    // The first member in the list is taken for the chief.
    const std::string chief = members.empty() ? std::string() : members.front().Item1;
    // A chief without a session cannot answer a letter, so the approval runs by itself after
    // SecondsToThink.
    if (!SessionOf(chief))
        return _server.InSeconds(SecondsToThink, [approve] { approve(); });
    _mail.Send(chief,
               {.MailType = Shared::Mailing::MailType::Invitation,
                .Text = InLanguageOf(chief, "{0} 님이 부족에 들어오고 싶어 합니다. 편지를 받으면 부족원이 됩니다.",
                                     _server.Society->NameOf(playerId)),
                .ExpiresAt = _server.Now() + DaysToThink * Day},
               [approve](Session& reader) {
                   if (!approve())
                       reader.Refuse("이미 취소된 신청입니다.", 0);
               });
}

void ClanRules::AnswerBulletins() {
    _server.On<Messages::SetClanInfo>(
        [this](Session& session, const Messages::SetClanInfo& message, const Header& header) {
            if (Tribe* tribe = Allowed(session, Permissions::EditClanInfo, header)) {
                // The exchange stores the new text and returns the old one, so a text sent again
                // unchanged makes no entry in the timeline.
                const bool isNotice = std::exchange(tribe->Record.Notice, message.Notice) != message.Notice;
                const bool isIntro = std::exchange(tribe->Record.Intro, message.Intro) != message.Intro;
                if (isNotice)
                    WriteDown(*tribe, TimelineEvent::ClanNoticeChanged, session.PlayerId);
                if (isIntro)
                    WriteDown(*tribe, TimelineEvent::ClanIntroChanged, session.PlayerId);
                Agree(session, header);
            }
        });
    _server.On<Messages::RenameClan>(
        [this](Session& session, const Messages::RenameClan& message, const Header& header) {
            Tribe* tribe = Allowed(session, Permissions::EditClanInfo, header);
            if (!tribe)
                return;
            // Found sets this limit to one day after the founding.
            if (tribe->Record.RenameableUntil < _server.Now())
                return session.Refuse("부족의 이름은 이제 바꿀 수 없습니다.", header.Seq);
            // IsNameFree has sent the refusal itself.
            if (!IsNameFree(session, message.ClanName, header))
                return;
            tribe->Record.Name = message.ClanName;
            // The tribe's name is part of what TellMember sends about a person, so each member
            // counts as concerned.
            std::vector<std::string> members;
            for (const auto& [id, roleId] : *tribe->Record.Members)
                members.push_back(id);
            Agree(session, header, members);
        });
    _server.On<Messages::SetClanEmblem>(
        [this](Session& session, const Messages::SetClanEmblem& message, const Header& header) {
            Tribe* tribe = Allowed(session, Permissions::EditClanInfo, header);
            if (!tribe)
                return;
            // The time limit holds for changing an emblem. A tribe that has none yet may choose
            // its first at any time.
            if (!tribe->Emblem.empty() && tribe->Record.EmblemChangeableUntil < _server.Now())
                return session.Refuse("부족의 문양은 이제 바꿀 수 없습니다.", header.Seq);
            tribe->Emblem = message.Emblem;
            WriteDown(*tribe, TimelineEvent::ClanEmblemChanged, session.PlayerId);
            Agree(session, header);
        });
    // A local of this function, so the handlers below take a copy of it with [=].
    const auto fundOf = [](const Tribe& tribe) { return Messages::Costs{{{Currency::TStone, tribe.Record.Fund}}}; };
    _server.On<Messages::GetClanFund>([=, this](Session& session, const auto&, const Header& header) {
        if (const Tribe* tribe = _server.Tribes->Of(session.PlayerId))
            session.Send(fundOf(*tribe), header.Seq);
    });
    _server.On<Messages::DonateToClanFund>(
        [=, this](Session& session, const Messages::DonateToClanFund& message, const Header& header) {
            Tribe* tribe = _server.Tribes->Of(session.PlayerId);
            const std::int64_t amount = message.Costs.Get(Currency::TStone);
            // The order matters: a negative amount must be stopped before Pay sees it, and Pay
            // comes last because it takes the money.
            if (!tribe || amount < 0 || !_server.Things().Pay(session, Currency::TStone, amount))
                return session.Refuse("기부할 수 없습니다.", header.Seq);
            tribe->Record.Fund += amount;
            // One point for ten, rounded down: a gift of 95 brings 9 points, and one of 9 brings
            // none.
            Learn(*tribe, amount / 10);
            WriteDown(*tribe, TimelineEvent::ClanFunded, session.PlayerId, {Gettext{std::to_string(amount)}});
            TellTribe(*tribe);
            session.Send(fundOf(*tribe), header.Seq);
        });
}

void ClanRules::AnswerResearch() {
    _server.On<Messages::RequestClanStatusEffects>([this](Session& session, const auto&, const Header&) {
        if (const Tribe* tribe = _server.Tribes->Of(session.PlayerId))
            for (const Messages::ClanResearch& research : tribe->Research)
                if (const Yaml::Research* known = Researches().Find(research.ResearchId);
                    known && research.Until > _server.Now())
                    _bodies.Feel(session, known->Effect.StatusEffectId, (research.Until - _server.Now()) / 60, 1);
    });
    _server.On<Messages::RequestClanRewards>([this](Session& session, const auto&, const Header& header) {
        session.Send(Messages::OK{}, header.Seq);
        Tribe* tribe = _server.Tribes->Of(session.PlayerId);
        // Taking the share sets it to 0 in the same step, so asking twice does not pay twice.
        const std::int64_t share = tribe ? std::exchange(tribe->Shares[session.PlayerId], 0) : 0;
        if (share <= 0)
            return;
        const Messages::RewardInfo reward{.Currency = {{{Currency::TStone, share}}}};
        _server.Things().Receive(session, reward);
        // The request was answered with OK above, so this goes out as a message of its own,
        // without a sequence number.
        session.Send(Messages::Rewarded{.Reward = reward});
    });
    _server.On<Messages::GetAvailableResearch>([](Session& session, const auto&, const Header& header) {
        Messages::AvailableResearch available;
        for (const auto& [id, research] : Researches())
            if (research.Category != Shared::Laboratory::ResearchCategory::Advanced)
                available.ResearchList.push_back(id);
        session.Send(available, header.Seq);
    });
    _server.On<Messages::GetClanResearch>([this](Session& session, const auto&, const Header& header) {
        const Tribe* tribe = _server.Tribes->Of(session.PlayerId);
        // A player without a tribe gets an empty list, not a refusal.
        session.Send(Messages::ClanResearchList{tribe ? tribe->Research : std::vector<Messages::ClanResearch>()},
                     header.Seq);
    });
    _server.On<Messages::StartClanResearch>(
        [this](Session& session, const Messages::StartClanResearch& message, const Header& header) {
            Tribe* tribe = Allowed(session, Permissions::Research, header);
            const Yaml::Research* research = Researches().Find(message.Id);
            if (!tribe)
                return;
            const double now = _server.Now();
            // Only the same research is blocked, and until its cooldown ends. Different ones can
            // run side by side.
            const bool isBusy = std::ranges::any_of(tribe->Research, [&](const Messages::ClanResearch& other) {
                return other.ResearchId == message.Id && other.CooltimeUntil > now;
            });
            if (!research || isBusy)
                return session.Refuse("지금은 연구할 수 없습니다.", header.Seq);
            if (tribe->Record.Fund < research->Amount)
                return session.Refuse("부족 자금이 모자랍니다.", header.Seq);
            // Nothing is taken before this point, so each refusal above leaves the fund as it was.
            tribe->Record.Fund -= research->Amount;
            const double until = now + research->Duration;
            // The entry of an earlier run is replaced, so that a research stands in the list once.
            std::erase_if(tribe->Research, [&](const auto& known) { return known.ResearchId == message.Id; });
            // The cooldown is as long again as the effect. With a duration of 3600 the effect ends
            // 3600 seconds from now, and the research can be started again after 7200.
            tribe->Research.push_back({message.Id, until, until + research->Duration, message.EntityId});
            WriteDown(*tribe, TimelineEvent::ClanFundUsed, session.PlayerId,
                      {Gettext{std::to_string(research->Amount)}, Gettext{"0"}});
            for (const auto& [id, roleId] : *tribe->Record.Members)
                _server.Society->TribeEffectNews.insert(id);
            Agree(session, header);
        });
}
}
