/*
 * Runs a market in memory on a test server: it stocks offers, answers searches and lists, and
 * moves goods and money between players and inhabitants. The constructor registers the message
 * handlers; after that OnEnter fills the market and a new player's history, and OnPoll lets offers
 * expire or be bought. Every offer is a Listing in _listings that is never removed, only given
 * another state, so the sold, bought and expired lists are just filters over that state. A sale to
 * a player or to an inhabitant ends in Sold, and a player's money then waits until Collect pays it
 * out. Pointers and references to listings hold only until the next Add, which may move the whole
 * vector.
 */
#include "testservers/rules/MarketRules.h"

#include <algorithm>
#include <functional>

#include "core/Gauge.h"
#include "core/StringExtensions.h"
#include "engine/text/Concat.h"
#include "messages/items/Trade.h"
#include "net/ProtocolMessages.h"
#include "testservers/Belongings.h"
#include "testservers/GameServer.h"
#include "testservers/World.h"

using R7Network::PacketHeader;
using Shared::Economy::Currency;
using Shared::Market::ProductSortField;

namespace TestServers {
namespace {

constexpr double Hour = 3600;
constexpr double SecondsBetweenChanges = 20;
// The least time before an inhabitant buys. Add puts up to 9 seconds on top, and the sale itself
// waits for the next round of OnPoll.
constexpr double SecondsToSell = 25;
constexpr int PageSize = 20;
constexpr double ListingFee = 0.01;
constexpr const char* Sellers[] = {"mina", "haru", "otto", "bada", "nari"};
// OfferThings steps through these and then clamps them to what the prototype allows, so a thing
// with a narrow range may be offered several times at the same level.
constexpr int LevelsOfThings[] = {1, 5, 12, 20, 33, 48, 60};

// Refuses buying, unregistering and withdrawing alike: the listing is unknown, belongs to the
// wrong party or has left the state that the request needs.
constexpr const char* IsSold = "이미 팔렸거나 내려간 물건입니다.";

// Gives all sortable fields as one type, so that Page needs a single comparison. A product that
// nobody bought has purchase time 0 and sorts as the oldest. Fields without a case sort by what
// the buyer pays, price and fee together.
double ValueOf(const Messages::Product& product, ProductSortField field) {
    switch (field) {
        case ProductSortField::RegisteredAt:
            return product.ListedAt;
        case ProductSortField::ExpiresAt:
            return product.ExpiresAt;
        case ProductSortField::PurchasedAt:
            return product.PurchasedAt.value_or(0);
        case ProductSortField::Level:
            return product.Level;
        case ProductSortField::Durability:
            return product.Durability;
        case ProductSortField::State:
            return static_cast<double>(product.State);
        default:
            return static_cast<double>(product.Price + product.Fee);
    }
}

template <class Range>
bool IsWithin(const std::optional<Range>& range, std::int64_t value) {
    // Both ends are inclusive, and a missing range or a missing end sets no limit: with Min 5 and
    // no Max, 5 and 500 pass and 4 does not.
    return !range || ((!range->Min || *range->Min <= value) && (!range->Max || value <= *range->Max));
}
}

// The prototypes are read once and stay constant, which lets PrototypeOf hand out pointers into
// them. The handlers keep this object's address, so it has to live as long as the server may call
// them.
MarketRules::MarketRules(GameServer& server)
    : _server(server), _prototypes(World::Read<Yaml::PrototypeYaml>("/assets/item/prototype_data")) {
    AnswerLists();
    AnswerFavorites();
    AnswerSellers();
    AnswerBuyers();
}

// --- What is on the market

const Yaml::Prototype* MarketRules::PrototypeOf(const Messages::Item& item) const {
    // The first row stands for the whole prototype. The result is null for an unknown id or one
    // without rows.
    const auto* rows = _prototypes.Find(item.Prototype);
    return rows && !rows->empty() ? &rows->front() : nullptr;
}

// The price that inhabitants have in mind: a base by category, or 60 for a category that is not in
// the table, which grows by a quarter of itself with each level. A weapon of level 8 is worth 240
// * 12 / 4 = 720.
std::int64_t MarketRules::WorthOf(const Messages::Item& item) const {
    static const std::map<std::string, int> worths{{"material", 12}, {"food", 20},      {"tool", 160},
                                                   {"weapon", 240},  {"clothing", 180}, {"housing", 90}};
    const Yaml::Prototype* prototype = PrototypeOf(item);
    const auto known = worths.find(prototype ? prototype->Category : "");
    // Multiplying before dividing keeps the quarters: a material of level 1 gives 12 * 5 / 4 = 15,
    // while dividing first would leave 12.
    return (known == worths.end() ? 60 : known->second) * (4 + item.Level) / 4;
}

// Puts one item on offer and returns the new listing, so that callers can adjust it. The reference
// must be used before the next Add. All times are in seconds on the server's clock.
MarketRules::Listing& MarketRules::Add(const std::string& seller, Messages::Item item, std::int64_t price,
                                       double listedAt, double duration) {
    // The counter makes the ids unique and is raised here, before SellsAt uses it below. The
    // thirteenth listing is product-13 and may sell after 25 + 3 seconds, which keeps things
    // listed together from all selling at once.
    Messages::Product product{.Id = engine::Concat("product-", ++_listed),
                              .RegionId = GameServer::HomeId,
                              .ListedAt = listedAt,
                              .ExpiresAt = listedAt + duration,
                              .DeletesAt = listedAt + duration + 7 * Day,
                              .Price = price,
                              .Currency = Currency::TStone,
                              .State = State::Registered,
                              .Level = item.Level,
                              .Durability = item.Durability ? item.Durability->Ratio(_server.Now()) : 1};
    // Level, durability and worth have to be read before the item is moved into the product.
    const std::int64_t worth = WorthOf(item);
    product.Items.push_back(std::move(item));
    return _listings.emplace_back(
        Listing{std::move(product), seller, {}, worth, _server.Now() + SecondsToSell + _listed % 10});
}

// Everything that may be traded, from several sellers who do not agree about its price.
void MarketRules::OfferThings() {
    // Counts only the kinds that can be traded. Levels, prices, sellers and ages all derive from
    // it, so the same prototypes give the same market each time.
    int number = 0;
    for (const auto& [id, rows] : _prototypes) {
        if (rows.empty() || rows.front().TradeLocked)
            continue;
        // One to three offers of each kind. Number 2 gets three, from the level entries 2, 4 and
        // 6, that is 12, 33 and 60 before clamping, by three different sellers.
        for (int i = 0; i <= number % 3; ++i) {
            const int level = std::clamp(LevelsOfThings[(number + i * 2) % std::size(LevelsOfThings)],
                                         rows.front().MinLevel, rows.front().MaxLevel);
            Messages::Item item = _server.Things().Make(id, level);
            // Between 80 and 139 percent of the worth. Number 1 with i = 1 gives (37 + 23) % 60 =
            // 0 and so 80 percent.
            const std::int64_t price = WorthOf(item) * (80 + (number * 37 + i * 23) % 60) / 100;
            Add(Sellers[(number + i) % std::size(Sellers)], std::move(item), price,
                _server.Now() - Hour * (number % 11), Day);
        }
        ++number;
    }
}

// Players find something in each of their lists.
void MarketRules::BeginHistory(const std::string& playerId) {
    const double now = _server.Now();
    // Lists a thing of level 8 at exactly its worth, as if the player had done so some hours ago,
    // and then forces its state. Each returned reference is finished with before the next call,
    // because that call may move the listings.
    const auto add = [&](const char* thing, State state, double hoursAgo) -> Listing& {
        Messages::Item item = _server.Things().Make(thing, 8);
        const std::int64_t worth = WorthOf(item);
        Listing& listing = Add(playerId, std::move(item), worth, now - hoursAgo * Hour, Day);
        listing.Product.State = state;
        return listing;
    };
    // Two payments are left to collect and one is already received, so both the button for one
    // product and the one for all have something to work on.
    for (const auto& [thing, state] : {std::pair{"steak", State::PaymentPending},
                                       {"rope", State::PaymentPending},
                                       {"leather_vest", State::PaymentReceived}}) {
        Listing& sold = add(thing, state, 5);
        sold.Buyer = "mina";
        sold.Product.PurchasedAt = now - 40 * 60;
    }
    add("clay_pot", State::Expired, 30);
    // Its time to sell is put off beyond its expiry, which is two hours earlier, so no inhabitant
    // buys it and it stays among the player's offers until it expires.
    add("torch", State::Registered, 2).SellsAt = now + Day;
    // Add made the player its seller. Seller and buyer are set anew here, so that it shows among
    // his purchases and not among his sales.
    Listing& bought = add("hunting_bow", State::Sold, 20);
    bought.Seller = "otto";
    bought.Buyer = playerId;
    bought.Product.PurchasedAt = now - 3 * Hour;
}

void MarketRules::OnEnter(Session& session) {
    // The first player to enter stocks the market. Listings are never erased, so later entries
    // find it filled.
    if (_listings.empty())
        OfferThings();
    // The insertion succeeds only on a player's first visit, so coming back adds no second
    // history. Newcomers become known too, but start with empty lists.
    if (_known.insert(session.PlayerId).second && !Character::IsNewcomer(session.PlayerId))
        BeginHistory(session.PlayerId);
    // Comes last because the history above may just have created payments.
    session.Send(Messages::MarketCollectablePaymentExists{HasPayments(session.PlayerId)});
}

// Works at most once in 20 seconds, however often it is called, so expiries and sales may come
// that much late.
void MarketRules::OnPoll() {
    const double now = _server.Now();
    if (now < _nextChangeAt)
        return;
    _nextChangeAt = now + SecondsBetweenChanges;
    for (Listing& listing : _listings) {
        Messages::Product& product = listing.Product;
        // Only what is on offer can still expire or sell. Any other state is left to the requests
        // of the players.
        if (product.State != State::Registered)
            continue;
        constexpr std::int64_t Patience = 2;  // what costs more times its worth stays
        // Expiry is tested first, so an offer whose time is over is not sold in the same round.
        // Inhabitants buy only from known players, not from each other, and pay up to twice the
        // worth: something worth 720 sells at 1440 but not at 1441.
        if (now > product.ExpiresAt)
            Expire(listing);
        else if (_known.contains(listing.Seller) && now > listing.SellsAt && product.Price <= listing.Worth * Patience)
            Sold(listing, "nari");
    }
}

// The goods stay in the listing until the seller withdraws them. A seller who is away gets no
// message, but finds the product in his expired list later.
void MarketRules::Expire(Listing& listing) {
    listing.Product.State = State::Expired;
    for (const auto& player : _server.Everybody())
        if (player->PlayerId == listing.Seller)
            player->Send(Messages::ProductStateUpdated{listing.Product.Id, State::Expired});
}

// Everything on offer, the player's own first. The stable partition keeps the order of listing
// within both groups, so a number from the list command fits the expire command as long as no
// offer came or went in between.
std::vector<MarketRules::Listing*> MarketRules::Offers(const std::string& playerId) {
    std::vector<Listing*> offers;
    for (Listing& listing : _listings)
        if (listing.Product.State == State::Registered)
            offers.push_back(&listing);
    std::ranges::stable_partition(offers, [&](const Listing* offer) { return offer->Seller == playerId; });
    return offers;
}

bool MarketRules::OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) {
    constexpr std::size_t MostLines = 60;
    std::vector<Listing*> offers = Offers(session.PlayerId);
    // Only shrinks, and applies to both commands, so whatever can be expired by number was also
    // listed.
    offers.resize(std::min(offers.size(), MostLines));
    std::string answer;
    if (words.size() == 2 && words[0] == "list" && words[1] == "products") {
        for (std::size_t i = 0; i < offers.size(); ++i)
            answer += engine::Concat(i, ' ', offers[i]->Product.Id, ' ',
                                     PrototypeOf(offers[i]->Product.Items.front())->Name, '\n');
    } else if (words.size() == 4 && words[0] == "expire" && words[1] == "product") {
        // A negative number turns into a huge index and is turned away by the check below.
        const auto index = static_cast<std::size_t>(std::atoi(words[2].c_str()));
        if (index >= offers.size())
            return false;
        // Only the deadline changes here. The state follows in the first round of OnPoll after it.
        offers[index]->Product.ExpiresAt = _server.Now() + std::atoi(words[3].c_str());
        answer = offers[index]->Product.Id;
    } else {
        return false;
    }
    session.Send(Messages::Info{.Text = {answer}}, request);
    return true;
}

// --- Lists

MarketRules::Listing* MarketRules::Find(const std::string& id) {
    // Searches all listings, whatever their state, so callers must check the state themselves. The
    // result is null for an unknown id.
    const auto found = std::ranges::find(_listings, id, [](const Listing& listing) { return listing.Product.Id; });
    return found == _listings.end() ? nullptr : &*found;
}

// Filters, sorts and cuts out one page. It works on pointers and copies only the products of that
// page. Without a sort condition they stay in the order in which they were listed.
template <class Test>
Messages::Products MarketRules::Page(Test test, const std::optional<Messages::SortCondition>& sort, int skip) const {
    std::vector<const Messages::Product*> found;
    for (const Listing& listing : _listings)
        if (test(listing))
            found.push_back(&listing.Product);
    // A stable sort keeps equal products in order, so that they do not change places from one page
    // to the next.
    if (sort)
        std::ranges::stable_sort(found, [&sort](const Messages::Product* a, const Messages::Product* b) {
            const double first = ValueOf(*a, sort->Field), second = ValueOf(*b, sort->Field);
            // Descending swaps the comparison instead of negating it, because equal values must
            // compare false both ways.
            return sort->Ascending ? first < second : first > second;
        });
    Messages::Products page;
    // With 45 found, a skip of 40 gives the last five. A skip beyond the end gives an empty page.
    for (int i = std::max(0, skip); i < std::min<int>(skip + PageSize, static_cast<int>(found.size())); ++i)
        page._Products.push_back(*found[static_cast<std::size_t>(i)]);
    return page;
}

// A product must meet every condition that the search sets, and conditions left out match
// anything. Only the first item is looked at; Add puts exactly one into each product.
bool MarketRules::IsSearched(const Messages::SearchProducts& search, const Listing& listing) const {
    const Messages::Product& product = listing.Product;
    const Messages::Item& item = product.Items.front();
    const Yaml::Prototype* prototype = PrototypeOf(item);
    if (product.State != State::Registered || !prototype)
        return false;
    const auto isIn = [](const auto& list, const std::string& value) { return std::ranges::count(list, value) > 0; };
    // For one group of tags, one match is enough, but each group needs its own: with the groups
    // {a, b} and {c}, an item tagged b and c passes and one tagged a and b does not.
    const auto hasAny = [&](const std::vector<std::string>& tags) {
        return std::ranges::any_of(item.Tags, [&](const Messages::Tag& tag) { return isIn(tags, tag.Id); });
    };
    const auto isOfShelf = [&](const std::string& sub) { return isIn(prototype->SubCategories, sub); };
    // The price is compared with the fee included, as it is sorted and charged.
    return (!search.ItemName || Utils::Extensions::ContainsIgnoreCase(std::string(item.Name), *search.ItemName)) &&
           (!search.PrototypeId || item.Prototype == *search.PrototypeId) &&
           (!search.Category || prototype->Category == *search.Category) &&
           (search.SubCategories.empty() || std::ranges::any_of(search.SubCategories, isOfShelf)) &&
           std::ranges::all_of(search.NestedTags, hasAny) && IsWithin(search.Price, product.Price + product.Fee) &&
           IsWithin(search.Level, product.Level);
}

void MarketRules::AnswerLists() {
    _server.On<Messages::SearchProducts>(
        [this](Session& session, const Messages::SearchProducts& search, const PacketHeader& header) {
            const auto isFound = [&](const Listing& listing) { return IsSearched(search, listing); };
            session.Send(Page(isFound, search.Sort, search.Skip), header.Seq);
        });
    // Registers one kind of list. The first argument serves only to name the request type; what
    // differs between the lists is the test, which gets the listing and the asking player's id.
    const auto answer = [this]<class Request>(const Request&,
                                              std::function<bool(const Listing&, const std::string&)> isListed) {
        // The test is copied into the handler, since the handler is called long after this
        // function has returned.
        _server.On<Request>([=, this](Session& session, const Request& request, const PacketHeader& header) {
            const auto isShown = [&](const Listing& listing) { return isListed(listing, session.PlayerId); };
            session.Send(Page(isShown, request.Sort, request.Skip), header.Seq);
        });
    };
    // A buyer keeps seeing his purchase whether or not the seller has collected the money, so all
    // three states count. Unregistered and withdrawn products appear in none of these lists.
    const auto isSold = [](State state) {
        return state == State::Sold || state == State::PaymentPending || state == State::PaymentReceived;
    };
    answer(Messages::GetRegisteredProducts{}, [](const Listing& listing, const std::string& player) {
        return listing.Seller == player && listing.Product.State == State::Registered;
    });
    answer(Messages::GetSoldProducts{}, [isSold](const Listing& listing, const std::string& player) {
        return listing.Seller == player && isSold(listing.Product.State);
    });
    answer(Messages::GetPurchasedProducts{}, [isSold](const Listing& listing, const std::string& player) {
        return listing.Buyer == player && isSold(listing.Product.State);
    });
    answer(Messages::GetExpiredProducts{}, [](const Listing& listing, const std::string& player) {
        return listing.Seller == player && listing.Product.State == State::Expired;
    });
}

void MarketRules::AnswerFavorites() {
    // All three requests answer with the whole list as it now stands. Only ids are kept, and the
    // state is checked on each answer, so a favorite that is sold drops out of the answer by
    // itself.
    const auto tell = [this](Session& session, const PacketHeader& header) {
        const auto& marked = _favorites[session.PlayerId];
        Messages::Products products;
        for (const Listing& listing : _listings)
            if (marked.contains(listing.Product.Id) && listing.Product.State == State::Registered)
                products._Products.push_back(listing.Product);
        session.Send(products, header.Seq);
    };
    _server.On<Messages::GetFavoriteProducts>([=](Session& session, const Messages::GetFavoriteProducts&,
                                                  const PacketHeader& header) { tell(session, header); });
    _server.On<Messages::AddToFavoriteProducts>(
        [=, this](Session& session, const Messages::AddToFavoriteProducts& request, const PacketHeader& header) {
            _favorites[session.PlayerId].insert(request.ProductId);
            tell(session, header);
        });
    _server.On<Messages::RemoveFromFavoriteProducts>(
        [=, this](Session& session, const Messages::RemoveFromFavoriteProducts& request, const PacketHeader& header) {
            _favorites[session.PlayerId].erase(request.ProductId);
            tell(session, header);
        });
}

// --- Selling

void MarketRules::AnswerSellers() {
    _server.On<Messages::RegisterMultipleProducts>(
        [this](Session& session, const Messages::RegisterMultipleProducts& request, const PacketHeader& header) {
            // One percent of the price for each item, rounded down but at least 1. Three items at
            // 250 cost 2 * 3 = 6, and three at 50 cost 1 * 3 = 3.
            const double fee = static_cast<double>(request.EachPrice) * ListingFee;
            const auto& bag = _server.Things().Of(session).Bag;
            // Counts what is really in the bag, so ids that the player does not hold are not
            // charged for.
            const auto count = std::ranges::count_if(
                bag, [&](const Messages::Item& item) { return std::ranges::count(request.ItemIds, item.Id) > 0; });
            if (request.EachPrice <= 0 || count == 0)
                return session.Refuse("팔 수 없는 물건입니다.", header.Seq);
            // The fee comes before the goods are taken, so a seller who cannot pay it keeps them.
            if (!_server.Things().Charge(session, Currency::TStone,
                                         std::max<std::int64_t>(1, std::int64_t(fee)) * count, header.Seq))
                return;
            for (Messages::Item& item : _server.Things().Take(session, request.ItemIds))
                Add(session.PlayerId, std::move(item), request.EachPrice, _server.Now(), request.Duration);
            session.Send(Messages::OK{}, header.Seq);
        });
    // Shared by taking down an offer and fetching an expired one, which differ only in the states.
    // Since the state must be the expected one and then changes, a repeated request is refused and
    // the goods are handed out once.
    const auto giveBack = [this](Session& session, const std::string& id, State from, State to,
                                 const PacketHeader& header) {
        Listing* listing = Find(id);
        if (!listing || listing->Seller != session.PlayerId || listing->Product.State != from)
            return session.Refuse(IsSold, header.Seq);
        // Checked before the state changes, so that with a full bag the goods remain in the
        // listing for another try.
        if (!_server.Things().HasRoom(session, header.Seq, Belongings::SizeOf(listing->Product.Items)))
            return;
        listing->Product.State = to;
        _server.Things().Give(session, listing->Product.Items);
        session.Send(Messages::OK{}, header.Seq);
    };
    _server.On<Messages::UnregisterProduct>(
        [=](Session& session, const Messages::UnregisterProduct& request, const PacketHeader& header) {
            giveBack(session, request.ProductId, State::Registered, State::Unregistered, header);
        });
    _server.On<Messages::WithdrawProduct>(
        [=](Session& session, const Messages::WithdrawProduct& request, const PacketHeader& header) {
            giveBack(session, request.ProductId, State::Expired, State::Withdrawn, header);
        });
    _server.On<Messages::MarketCollectPayment>(
        [this](Session& session, const Messages::MarketCollectPayment& request, const PacketHeader& header) {
            Listing* listing = Find(request.ProductId);
            // Only a pending payment can be collected, so asking twice does not pay twice.
            if (!listing || listing->Seller != session.PlayerId || listing->Product.State != State::PaymentPending)
                return session.Refuse("받을 대금이 없습니다.", header.Seq);
            session.Send(Messages::OK{}, header.Seq);
            Collect(session, {listing});
        });
    _server.On<Messages::MarketCollectAllPayments>(
        [this](Session& session, const Messages::MarketCollectAllPayments&, const PacketHeader& header) {
            std::vector<Listing*> paid;
            Messages::Products products;
            for (Listing& listing : _listings)
                if (listing.Seller == session.PlayerId && listing.Product.State == State::PaymentPending) {
                    paid.push_back(&listing);
                    products._Products.push_back(listing.Product);
                    // The answer goes out before Collect changes the listings, so the copies are
                    // marked as received here.
                    products._Products.back().State = State::PaymentReceived;
                }
            session.Send(products, header.Seq);
            Collect(session, paid);
        });
}

bool MarketRules::HasPayments(const std::string& playerId) const {
    return std::ranges::any_of(_listings, [&](const Listing& listing) {
        return listing.Seller == playerId && listing.Product.State == State::PaymentPending;
    });
}

// Pays out the prices without the buyer's fees, in one sum. The listings must be pending ones of
// this player, which both callers make sure of.
void MarketRules::Collect(Session& session, const std::vector<Listing*>& listings) {
    // The notice below names the first listing, so there has to be one.
    if (listings.empty())
        return;
    std::int64_t total = 0;
    for (Listing* listing : listings) {
        total += listing->Product.Price;
        listing->Product.State = State::PaymentReceived;
        session.Send(Messages::ProductStateUpdated{listing->Product.Id, State::PaymentReceived});
    }
    _server.Things().Earn(session, Currency::TStone, total);
    session.Send(Messages::MarketPaymentReceived{listings.front()->Product.Items.front().Name,
                                                 static_cast<int>(listings.size()), total});
    // Asked again after the states have changed: a player who collects one of two payments is told
    // that there is still something left.
    session.Send(Messages::MarketCollectablePaymentExists{HasPayments(session.PlayerId)});
}

// --- Buying

void MarketRules::AnswerBuyers() {
    _server.On<Messages::BuyProduct>(
        [this](Session& session, const Messages::BuyProduct& request, const PacketHeader& header) {
            Listing* listing = Find(request.ProductId);
            // Nobody can buy his own offer. Once Sold has changed the state, a second buyer is
            // refused here.
            const bool isForSale =
                listing && listing->Product.State == State::Registered && listing->Seller != session.PlayerId;
            if (!isForSale)
                return session.Refuse(IsSold, header.Seq);
            // Room is checked first, so a player with a full bag is not charged. The goods are
            // handed over only after both have succeeded.
            if (!_server.Things().HasRoom(session, header.Seq, Belongings::SizeOf(listing->Product.Items)) ||
                !_server.Things().Charge(session, Currency::TStone, listing->Product.Price + listing->Product.Fee,
                                         header.Seq))
                return;
            _server.Things().Give(session, listing->Product.Items);
            Sold(*listing, session.PlayerId);
            session.Send(Messages::OK{}, header.Seq);
        });
}

// Ends a sale to either a player or an inhabitant; the caller has already seen to the buyer's
// money and goods.
void MarketRules::Sold(Listing& listing, const std::string& buyer) {
    listing.Buyer = buyer;
    listing.Product.PurchasedAt = _server.Now();
    // A known seller is a player and has to collect his money. For inhabitants the sale is
    // finished at once.
    listing.Product.State = _known.contains(listing.Seller) ? State::PaymentPending : State::Sold;
    for (const auto& player : _server.Everybody())
        if (player->PlayerId == listing.Seller) {
            player->Send(Messages::ProductSold{listing.Product.Items.front(), listing.Product.Price});
            // This sale has just left a payment to collect, so there is no need to search. A
            // seller who is away learns of it in OnEnter.
            player->Send(Messages::MarketCollectablePaymentExists{true});
        }
}
}
