/*
 * Runs the game world on top of a message server. A session first sends Auth, which ties it to a
 * player and answers with his region and storage, then Ready, which puts him on his island. From
 * there on events go to a list of rules, either to all of them or only until one accepts. Places,
 * Looks and Abroad go by player id and outlast the session, so whoever comes back finds himself
 * where he was. Poll drops closed sessions and then gives the rules their turn.
 */
#include "testservers/GameServer.h"

#include <algorithm>
#include <cstdlib>

#include "messages/entities/AppearPlayer.h"
#include "messages/world/Session.h"
#include "messages/world/Storage.h"
#include "messages/world/Welcome.h"
#include "net/ProtocolMessages.h"
#include "testservers/Archipelago.h"
#include "testservers/Belongings.h"
#include "testservers/Buildings.h"
#include "testservers/Chronicle.h"
#include "testservers/Ground.h"
#include "testservers/Island.h"
#include "testservers/Society.h"
#include "testservers/Tribes.h"
#include "testservers/rules/AnimalRules.h"
#include "testservers/rules/BattleRules.h"
#include "testservers/rules/BuildingRules.h"
#include "testservers/rules/CargoRules.h"
#include "testservers/rules/CastawayRules.h"
#include "testservers/rules/CheatRules.h"
#include "testservers/rules/ClanRules.h"
#include "testservers/rules/ConstructionRules.h"
#include "testservers/rules/CraftRules.h"
#include "testservers/rules/DefenceRules.h"
#include "testservers/rules/EnergyRules.h"
#include "testservers/rules/EstateRules.h"
#include "testservers/rules/ExpiryRules.h"
#include "testservers/rules/FactionRules.h"
#include "testservers/rules/FarmRules.h"
#include "testservers/rules/FlightRules.h"
#include "testservers/rules/GatheringRules.h"
#include "testservers/rules/GiftRules.h"
#include "testservers/rules/InventoryRules.h"
#include "testservers/rules/IslandRules.h"
#include "testservers/rules/LossRules.h"
#include "testservers/rules/MapRules.h"
#include "testservers/rules/MarketRules.h"
#include "testservers/rules/MovementRules.h"
#include "testservers/rules/OperatorRules.h"
#include "testservers/rules/PeopleRules.h"
#include "testservers/rules/PetBattleRules.h"
#include "testservers/rules/PetRules.h"
#include "testservers/rules/ProgressionRules.h"
#include "testservers/rules/PunchRules.h"
#include "testservers/rules/QuestRules.h"
#include "testservers/rules/RescueRules.h"
#include "testservers/rules/ShopRules.h"
#include "testservers/rules/SocialRules.h"
#include "testservers/rules/SurvivalRules.h"
#include "testservers/rules/TravelRules.h"
#include "testservers/rules/TutorialRules.h"
#include "testservers/rules/WarehouseRules.h"
#include "testservers/rules/WeatherRules.h"
#include "testservers/rules/WorkRules.h"

using R7Network::PacketHeader;

namespace TestServers {

namespace {
// The yaw of whoever is placed for the first time, on the newcomers' beach or at home.
constexpr float LooksAtSea = 135;

// What the client has kept of a player who has been here before: the numbers of tales and hints, by kind.
constexpr std::string_view TalesRead = R"({"Memo":{"Memos":[{"Key":0,"Value":[1,4,7,10]},{"Key":1,"Value":[1,5,9]}]}})";

ExploreData::RegionJson JsonOf(const Messages::Region& region) {
    return {.Id = region.Id, .Name = region.Name, .TemplateId = region.TemplateId, .TerrainId = region.TerrainId};
}
}

GameServer::GameServer(int port)
    : MessageServer(port),
      Society(std::make_shared<TestServers::Society>()),
      Tribes(std::make_shared<TestServers::Tribes>()),
      Chronicle(std::make_shared<TestServers::Chronicle>()),
      Options(OperatorRules::UsualOptions()),
      _belongings(std::make_unique<Belongings>()) {
    // Made in the body, when all members exist. In the initialiser list it would be made before
    // Options and _belongings, which are declared after it.
    Buildings = std::make_unique<TestServers::Buildings>(*this);  // of things that can be had
    On<Messages::Auth>([this](Session& session, const Messages::Auth& auth, const PacketHeader& header) {
        // A new session that is turned away here gets no PlayerId, so a Ready that follows fails
        // as well.
        if (IsResting)
            return session.Send(Messages::Abort{.Text = ServerText::MessageId("서버 점검 중입니다.")}, header.Seq);
        SendAway(auth.EntityId, session);
        session.PlayerId = auth.EntityId;
        session.Locale = FindLocale(auth.SessionToken);
        if (auto* account = FindAccount(auth.EntityId))
            for (Clusters::PlayerInfo& player : account->Players)
                if (player.PlayerEntityId == auth.EntityId)
                    player.DeletesAt.reset();  // whoever is played is wanted
        // Only a newcomer without a place is washed ashore; when he connects again he keeps the
        // place and region he had. This has to come before the welcome is filled, because RegionOf
        // reads the entry in Abroad that WashAshore writes.
        if (Character::IsNewcomer(auth.EntityId) && !Places.contains(auth.EntityId))
            WashAshore(auth.EntityId);
        Messages::Welcome welcome{.UserId = auth.EntityId, .Name = FindCharacter(auth.EntityId).Name};
        welcome.Region = RegionOf(auth.EntityId);
        // Filled only while it is empty, so what the client has stored since is kept. It must
        // happen before the storage is copied into the welcome below.
        if (!Character::IsNewcomer(auth.EntityId))
            if (auto& read = Storages[auth.EntityId]["encyclopedia"]; read.empty())
                read.assign(TalesRead.begin(), TalesRead.end());
        welcome.Storage.Data = Storages[auth.EntityId];
        welcome.Options = Options;
        session.Send(welcome, header.Seq);
    });
    On<Messages::Ready>([this](Session& session, const Messages::Ready&, const PacketHeader& header) {
        if (session.PlayerId.empty())
            return session.Send(Messages::Failed{}, header.Seq);  // he has to say first who he is
        // The answer goes out first, ahead of the player's own AppearPlayer and whatever the rules
        // send on his entry.
        session.Send(Messages::OK{}, header.Seq);
        PutIntoWorld(session);
    });
    On<Messages::GetClock>([this](Session& session, const Messages::GetClock& request, const PacketHeader& header) {
        // The client gets its own time back beside the server's, so it can tell which request the
        // answer belongs to.
        session.Send(Messages::Clock{.ClientTime = request.Time, .ServerTime = Now()}, header.Seq);
    });
    On<Messages::SetStorageItem>([this](Session& session, const Messages::SetStorageItem& item, const PacketHeader&) {
        // Replaces the whole value of the key and sends no answer. The client sees it again in its
        // next Welcome.
        Storages[session.PlayerId][item.Key] = item.Value;
    });

    On<Messages::DeregisterUser>([](Session& session, const Messages::DeregisterUser&, const PacketHeader& header) {
        session.Send(Messages::OK{}, header.Seq);  // the gateway forgets the account
    });
    On<Messages::Depart>([this](Session& session, const Messages::Depart&, const PacketHeader&) {
        // No session is named as the one it is about, so the rules of home hear of it even when he
        // is abroad.
        TellRules([&](Rules& rules) { rules.OnDepart(session); });
    });
    // Comes after Buildings is made, since MakeRules sets its Land.
    MakeRules();
}

// Nobody plays on two devices at once.
void GameServer::SendAway(const std::string& playerId, const Session& exceptFrom) {
    for (const auto& other : Sessions)
        if (other.get() != &exceptFrom && other->PlayerId == playerId) {
            other->Send(Messages::Evicted{Shared::System::EvictionReason::Duplication});
            other->CloseBehind();
        }
}

// They hear of what happens in this order.
void GameServer::MakeRules() {
    // The order of the push_back calls is the order in which rules hear of things; the order of
    // making only has to give each constructor what it takes. That is why some rules are made
    // early, lent to others by reference and pushed later. Each one must be dereferenced before it
    // is moved, as the local pointer is null afterwards.
    auto gifts = std::make_unique<GiftRules>(*this);
    // Moving a unique_ptr leaves the object where it is, so this reference stays good for as long
    // as _rules holds the object.
    GiftRules& mail = *gifts;
    _rules.push_back(std::move(gifts));
    auto plants = std::make_unique<GatheringRules>(*this);
    GatheringRules& garden = *plants;
    _rules.push_back(std::move(plants));
    // Made before InventoryRules, which takes it by reference, but heard after it.
    auto warehouses = std::make_unique<WarehouseRules>(*this);
    _rules.push_back(std::make_unique<InventoryRules>(*this, *warehouses));
    _rules.push_back(std::move(warehouses));
    _rules.push_back(std::make_unique<IslandRules>(*this, garden));
    auto bodies = std::make_unique<SurvivalRules>(*this);
    _rules.push_back(std::make_unique<MovementRules>(*this, *bodies));
    auto animals = std::make_unique<AnimalRules>(*this);
    auto people = std::make_unique<PeopleRules>(*this);
    _rules.push_back(std::make_unique<BattleRules>(*this, *animals, *bodies));
    _rules.push_back(std::make_unique<RescueRules>(*this, *people, *bodies));
    AnimalRules& herds = *animals;
    _rules.push_back(std::move(animals));
    // Only borrowed: _rules owns the object. PutIntoWorld needs it for the player's survival
    // state.
    _bodies = bodies.get();
    // Made here, where mail and the bodies are at hand, but pushed almost at the end, so it hears
    // of things after nearly all others.
    auto tribes = std::make_unique<ClanRules>(*this, mail, *_bodies);
    _rules.push_back(std::move(bodies));
    _rules.push_back(std::move(people));
    _rules.push_back(std::make_unique<FlightRules>(*this));
    _rules.push_back(std::make_unique<CastawayRules>(*this));
    auto progression = std::make_unique<ProgressionRules>(*this);
    // The garden was made before the skills were, so it gets its way to them afterwards. The
    // capture refers to the object itself and not to the local pointer, which is emptied a few
    // lines below.
    garden.LevelOf = [&skills = *progression](const Session& session, const std::string& skill) {
        return skills.LevelOf(session, skill);
    };
    // Made before progression is moved away, though it is heard only after the weather.
    auto factions = std::make_unique<FactionRules>(*this, *progression);
    _rules.push_back(std::make_unique<QuestRules>(*this, *progression));
    _rules.push_back(std::move(progression));
    _rules.push_back(std::make_unique<WeatherRules>(*this));
    _rules.push_back(std::move(factions));
    _rules.push_back(std::make_unique<SocialRules>(*this, *_bodies));
    auto estates = std::make_unique<EstateRules>(*this);
    // Buildings gets a bare pointer; the rules keep the ownership.
    Buildings->Land = estates.get();
    _rules.push_back(std::move(estates));
    auto pets = std::make_unique<PetRules>(*this);
    auto works = std::make_unique<WorkRules>(*this);
    _rules.push_back(std::make_unique<BuildingRules>(*this, *pets, *works));
    _rules.push_back(std::make_unique<ConstructionRules>(*this, *works));
    _rules.push_back(std::make_unique<FarmRules>(*this, *works));
    _rules.push_back(std::make_unique<DefenceRules>(*this, herds));
    _rules.push_back(std::move(works));
    _rules.push_back(std::make_unique<PetBattleRules>(*this, herds, *pets));
    _rules.push_back(std::move(pets));
    _rules.push_back(std::make_unique<CargoRules>(*this));
    _rules.push_back(std::make_unique<PunchRules>(*this));  // knows better what its machines offer
    _rules.push_back(std::make_unique<OperatorRules>(*this));
    _rules.push_back(std::make_unique<CheatRules>(*this, *_bodies));
    _rules.push_back(std::make_unique<CraftRules>(*this));
    auto map = std::make_unique<MapRules>(*this, herds);
    auto losses = std::make_unique<LossRules>(*this);
    // Takes the map and the losses while their local pointers still hold them. TutorialRules and
    // ExpiryRules in turn take the travel rules, and all of these are pushed before the map.
    auto travel = std::make_unique<TravelRules>(*this, *map, *_bodies, *losses);
    _rules.push_back(std::move(losses));
    _rules.push_back(std::make_unique<TutorialRules>(*this, *travel));
    _rules.push_back(std::make_unique<ExpiryRules>(*this, *travel));
    _rules.push_back(std::move(travel));
    _rules.push_back(std::move(map));
    _rules.push_back(std::make_unique<MarketRules>(*this));
    _rules.push_back(std::make_unique<ShopRules>(*this, *_bodies));
    _rules.push_back(std::move(tribes));
    _rules.push_back(std::make_unique<EnergyRules>(*this, *_bodies));
}

// Stands here because the header only declares Belongings, Buildings and Rules, and a unique_ptr
// needs the complete type to delete what it owns.
GameServer::~GameServer() = default;

const Island& GameServer::Home() {
    return IslandOf({.TerrainId = HomeId});
}

const Island& GameServer::IslandOf(const Messages::Region& region) {
    return Island::Of(region.TerrainId);
}

Messages::Region GameServer::RegionOf(const std::string& playerId) const {
    const auto abroad = Abroad.find(playerId);
    // Whoever has no entry in Abroad counts as being at home, and so does an id that nobody has
    // ever used.
    return abroad == Abroad.end() ? Archipelago::Find(HomeId)->Region() : abroad->second;
}

bool GameServer::IsOnTheWayHome(const std::string& playerId) const {
    const std::string here = RegionOf(playerId).Id;
    return here == FirstIslandId || here == SecondIslandId;
}

// The pointers belong to _everybody and must not be kept beyond the next Poll, which may drop
// their sessions.
std::vector<Session*> GameServer::Around(const std::string& playerId) const {
    std::vector<Session*> others;
    for (const auto& player : _everybody)
        if (player->PlayerId != playerId && RegionOf(player->PlayerId).Id == RegionOf(playerId).Id)
            others.push_back(player.get());
    return others;
}

Session* GameServer::SessionOf(const std::string& playerId) const {
    // Searches those who have been put into the world, so a session that has sent Auth but not yet
    // Ready isn't found.
    const auto found = std::ranges::find(_everybody, playerId, [](const auto& player) { return player->PlayerId; });
    return found == _everybody.end() ? nullptr : found->get();
}

void GameServer::WriteDown(const std::string& id, TimelineLogJson log, const std::vector<std::string>& readers) {
    // Whatever time the caller has set is replaced by the present one.
    log.At = Now();
    Messages::TimelineLog news{.Type = log.Type, .At = log.At};
    if (const auto& building = log.TargetArtifact)
        news.TargetArtifact = {building->PrototypeId, building->EntityId, building->RegionId, {}};
    news.TargetEntityId = log.TargetEntityId;
    news.AgentEntityId = log.AgentEntityId;
    for (const Gettext& param : log.Params)
        news.Params.emplace_back(std::string(param));
    // Undisturbed holds back only news that concerns a building, and only the message: the log is
    // written down all the same. Readers who aren't here are passed over.
    for (const std::string& reader : readers)
        if (Session* player = SessionOf(reader); player && !(log.TargetArtifact && Undisturbed.contains(reader)))
            player->Send(news);
    // Comes last, because the log is moved away and the news above is made from it.
    Chronicle->Add(id, std::move(log));
}

// A rule is passed over only if a session is given, the rule is one of home and that player is in
// Abroad. Without a session every rule is told.
void GameServer::TellRules(const std::function<void(Rules&)>& tell, const Session* about) {
    for (const auto& rules : _rules)
        if (!about || !rules->IsOfHome() || !Abroad.contains(about->PlayerId))
            Survive("A rule fails", [&] { tell(*rules); });
}

void GameServer::Poll() {
    MessageServer::Poll();
    // The list of home is cleared first, so what rules send with TellHome when somebody leaves
    // goes only to those still there.
    std::erase_if(_players, [](const std::shared_ptr<Session>& player) { return !player->IsOpen(); });
    std::erase_if(_everybody, [this](const std::shared_ptr<Session>& player) {
        if (player->IsOpen())
            return false;
        if (const auto others =
                std::ranges::count(Sessions, player->PlayerId, [](const auto& session) { return session->PlayerId; });
            others == 0)
            Society->Part(player->PlayerId);
        TellRules([&](Rules& rules) { rules.OnLeave(*player); });
        return true;
    });
    // Comes after the leavers are dealt with, so the rules' regular turn no longer finds them
    // among the players.
    TellRules([](Rules& rules) { rules.OnPoll(); });
}

bool GameServer::OfferCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) {
    // Stops at the first rule that returns true, so the order in MakeRules decides who gets it;
    // false means that no rule wanted it. The three methods below work the same way. Rules of home
    // are asked too when the player is abroad.
    return std::ranges::any_of(_rules, [&](const auto& rules) { return rules->OnCheat(session, words, request); });
}

bool GameServer::OfferThings(Session& session, const std::string& owner, const std::vector<std::string>& itemIds) {
    return std::ranges::any_of(_rules, [&](const auto& rules) { return rules->OnPutIn(session, owner, itemIds); });
}

bool GameServer::FetchThings(Session& session, const std::string& owner, const std::vector<std::string>& itemIds) {
    return std::ranges::any_of(_rules, [&](const auto& rules) { return rules->OnTakeOut(session, owner, itemIds); });
}

bool GameServer::UseThing(Session& session, const Messages::Item& item) {
    return std::ranges::any_of(_rules, [&](const auto& rules) { return rules->OnUse(session, item); });
}

void GameServer::TellChunk(Session& session, const Point2& chunk) {
    TellRules([&](Rules& rules) { rules.OnChunk(session, chunk); }, &session);
}

void GameServer::Describe(Session& session, const Messages::Touch& touch, Messages::Touched& touched) {
    // The same answer passes through all rules in turn, so a later one finds what the earlier ones
    // have put in and can change it. This is why PunchRules stands behind BuildingRules.
    TellRules([&](Rules& rules) { rules.OnTouch(session, touch, touched); }, &session);
}

void GameServer::Did(Session& session, const std::string& deed, const std::string& what) {
    // Unlike chunks and touches, deeds are told without naming the session, so rules of home also
    // hear what he does abroad.
    TellRules([&](Rules& rules) { rules.OnDeed(session, deed, what); });
}

// Looks for a free tile in growing square rings around the wanted one, up to three steps away,
// which makes 7 x 7 = 49 tiles at most. The player must already have his region, because it
// decides which island is searched.
WorldPosition GameServer::RoomAt(const Point2& tile, const std::string& playerId) {
    const std::string here = RegionOf(playerId).Id;
    const Island& island = IslandOf(RegionOf(playerId));
    const auto isTaken = [&](const WorldPosition& place) {  // also by who is still on his way
        // Seats are asked for only at home, since Buildings knows what stands there and nowhere
        // else.
        if (here == HomeId && Buildings->IsSeatTaken(TileAt(place)))
            return true;
        // Places also keeps players who have gone, so their last spot stays taken. His own entry
        // doesn't count, and he can be put back where he stood.
        return std::ranges::any_of(Places, [&](const auto& other) {
            return other.first != playerId && RegionOf(other.first).Id == here &&
                   Distance(other.second.Position, place) < TileSize / 2;
        });
    };
    constexpr int Farthest = 3;
    for (int reach = 0; reach <= Farthest; ++reach)
        for (int y = -reach; y <= reach; ++y)
            for (int x = -reach; x <= reach; ++x) {
                const WorldPosition place = CentreOf(tile + Point2(x, y));
                // The first test keeps to the edge of the square, as the inside was tried in
                // earlier rounds: at reach 1 it skips the middle and leaves the 8 tiles around it.
                // A way from the place to itself tests just that spot.
                if (std::max(std::abs(x), std::abs(y)) == reach && !isTaken(place) && island.IsWayFree(place, place))
                    return place;
            }
    // With everything around taken he gets the wanted tile anyway, so callers always have a place
    // to use.
    return CentreOf(tile);
}

Messages::PlayerDisplay GameServer::LookOf(const std::string& playerId) {
    const Character character = FindCharacter(playerId);
    Messages::PlayerDisplay display = character.Display();
    display.EntityId = playerId;
    _belongings->Dress(playerId, character.IsMale, display);
    if (const auto before = Looks.find(playerId); before != Looks.end())
        display.Accessory = before->second->Display.Accessory;
    return display;
}

void GameServer::WashAshore(const std::string& newcomer) {
    const Isle& beach = *Archipelago::Find(FirstIslandId);
    // Has to be set before RoomAt is called, which asks RegionOf for the island and would
    // otherwise search at home.
    Abroad[newcomer] = beach.Region();
    Places[newcomer] = {RoomAt(beach.Landing, newcomer), LooksAtSea};
}

// Whoever has sailed away, or was carried off, no longer rests there.
bool GameServer::IsOnHisSeat(const std::string& playerId) const {
    const auto* seat = Buildings->SeatOf(playerId);
    // Reads Places with at(), which throws for a player without an entry; PutIntoWorld sees to
    // that entry before it asks.
    return seat && !Abroad.contains(playerId) && seat->Covers(TileAt(Places.at(playerId).Position));
}

// He flew or rode when his connection was lost, and nobody sits there now.
bool GameServer::IsStillAboard(const std::string& playerId, const Messages::PlayerDisplay& look) const {
    using Shared::Display::BoardingOn;
    // Tested before the question of being abroad, so a balloon carries him on any island until its
    // time is up.
    if (look.BoardingOn == BoardingOn::AirBalloon)
        return look.BoardingTime.Until > Now();
    if (look.BoardingOn == BoardingOn::None || Abroad.contains(playerId))
        return false;
    // A pet needs no further test. Any other vehicle must still be among the buildings, and nobody
    // else on the island may have it in his look.
    return look.BoardingOn == BoardingOn::Pet ||
           (Buildings->All.contains(look.VehicleEntityId) &&
            std::ranges::none_of(Around(playerId), [&](const Session* other) {
                return Looks.at(other->PlayerId)->Display.VehicleEntityId == look.VehicleEntityId;
            }));
}

// Builds the player's appearance from what is known of him, sends it to him, keeps it for the
// others and then tells the rules. A returning player goes on resting on his seat or riding, if
// that still holds; all others stand.
void GameServer::PutIntoWorld(Session& session) {
    if (!Places.contains(session.PlayerId))
        Places[session.PlayerId] = {RoomAt(EntryPoint, session.PlayerId), LooksAtSea};
    Messages::Location& place = Places[session.PlayerId];
    const auto before = Looks.find(session.PlayerId);
    Messages::Movement motion{.MotionName = "Barehand_Stand", .PlaybackRate = 1};
    if (before != Looks.end() && IsOnHisSeat(session.PlayerId))
        motion = before->second->Move.Movements.front();  // he rests on
    else if (place.Height > 0)
        place = {RoomAt(TileAt(place.Position), session.PlayerId), place.Yaw};  // not on the furniture where he was
    place.Time = Now();
    // The path is replaced by this one point with the present time, also for a motion taken over
    // from before. The place must be final by now, because it is copied.
    motion.Path = {place};
    const Character character = FindCharacter(session.PlayerId);
    // Null for whom Society doesn't know yet; he starts at level 1.
    const Inhabitant* known = Society->Find(session.PlayerId);
    Messages::AppearPlayer player{.EntityId = session.PlayerId,
                                  .EntityType = static_cast<std::uint16_t>(character.IsMale ? 1000 : 1001),
                                  .Name = character.Name,
                                  .Level = known ? known->Player.Level : 1};
    player.Display = LookOf(session.PlayerId);
    if (before != Looks.end()) {
        const Messages::PlayerDisplay& look = before->second->Display;
        if (IsStillAboard(session.PlayerId, look)) {
            player.Display.BoardingOn = look.BoardingOn;
            player.Display.BoardingTime = look.BoardingTime;
            player.Display.VehicleEntityId = look.VehicleEntityId;
        }
    }
    player.Move.EntityId = session.PlayerId;
    player.Survival = _bodies->StateOf(session.PlayerId);
    // Filled in before Meet, which passes the clan on to Society.
    player.Member = Tribes->MemberOf(session.PlayerId);
    player.Move.Movements = {motion};
    Society->Meet({.EntityId = session.PlayerId,
                   .Name = player.Name,
                   .Level = player.Level,
                   .Clan = {player.Member.ClanId, player.Member.ClanName},
                   .Region = JsonOf(RegionOf(session.PlayerId)),
                   .Display = player.Display});
    // Asked after Meet, so that Society has heard of him by then, even on his first visit.
    player.Freq = Society->FreqOf(session.PlayerId);
    session.Send(player);
    // Must come before he joins _everybody: IsStillAboard looks up everyone around with at() and
    // would throw for a player without a look. It also replaces what `before` points to, so the
    // old look has to be read above.
    Looks[session.PlayerId] = std::make_shared<Messages::AppearPlayer>(player);

    // Searches Sessions for the shared pointer to this session, since the lists below share
    // ownership. A second Ready finds him in _everybody already and doesn't add him twice.
    for (const auto& other : Sessions)
        if (other.get() == &session && !std::ranges::count(_everybody, other)) {
            _everybody.push_back(other);
            if (!Abroad.contains(session.PlayerId))
                _players.push_back(other);
        }
    // Comes last, so that rules which hear of his entry already find his place, his look and his
    // session in the lists. Rules of home aren't told if he enters abroad.
    TellRules([&](Rules& rules) { rules.OnEnter(session); }, &session);
}
}
