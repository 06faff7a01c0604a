/*
 * Lets players sow, water, fertilize, uproot and speed up plants on their fields. Apart from rapid
 * growth, each request goes through Work, which hands WorkRules a function to run when the work is
 * finished, and that function checks the field again. _sown remembers which crop stands on which
 * field; OnPoll turns its age into a sprite and OnTouch offers the harvest of a ripe one. Emptying
 * a field goes by way of the deed "clear", which OnDeed answers, so uprooting and gathering the
 * last of a crop end in the same place.
 */
#include "testservers/rules/FarmRules.h"

#include <algorithm>

#include "messages/buildings/Farming.h"
#include "messages/world/Touch.h"
#include "testservers/Belongings.h"
#include "testservers/rules/Refusals.h"
#include "testservers/rules/WorkRules.h"

namespace TestServers {
// The first row also serves for a seed that isn't listed, so the order matters.
const FarmRules::Crop FarmRules::Crops[] = {{"berry", "berry_bush", "clover", "bush", "berry_bush"},
                                            {"seed_potato", "potato_plant", "clover", "flowers", "flowers_2"},
                                            {"seed_corn", "corn_plant", "clover", "tuft", "tall_grass"}};

namespace {
// A count above the number of ids leaves the list as it is; resize alone would fill it up with
// empty ids.
Belongings::Ids FirstOf(Belongings::Ids ids, std::size_t count) {
    ids.resize(std::min(ids.size(), count));
    return ids;
}
}

FarmRules::FarmRules(GameServer& server, WorkRules& works)
    : _server(server), _buildings(*server.Buildings), _works(works) {
    // Seeds, water and fertilizer are used up when the work is done: who goes away keeps them.
    _buildings.On<Messages::PlantSeed>(
        Buildings::Verb::Plant,
        [this](Session& session, Building& field, const Messages::PlantSeed& message, std::uint32_t request) {
            Work(session, field, request, [this, &session, request, id = message.SeedItemId](Building& sown) {
                // Tested when the work is done and not when it begins, as somebody else may have
                // sown the field in the meantime.
                if (sown.Look.States.Farming)
                    return session.Refuse("이미 무언가 자라고 있습니다.", request);
                const auto seeds = _server.Things().Take(session, {id});
                // The seed may have left his bag while he worked; nothing has been changed on the
                // field at this point.
                if (seeds.empty())
                    return session.Refuse(Refusals::LacksMaterials, request);
                const std::string& seed = seeds.front().Prototype;
                const auto known = std::ranges::find(Crops, seed, &Crop::Seed);
                const Crop& crop = known == std::end(Crops) ? Crops[0] : *known;
                // Points into the static table, so the entry stays valid for as long as the field
                // is in the map.
                _sown[sown.Look.EntityId] = &crop;
                _buildings.Plant(sown, crop.Sprout, seeds.front().Name);
                TellCrop(sown);
                _server.Did(session, "plant", seed);
            });
        });
    _buildings.On<Messages::UprootPlant>(
        Buildings::Verb::Uproot, [this](Session& session, Building& field, const auto&, std::uint32_t request) {
            // Only the deed is reported here; OnDeed then removes the plant and forgets the crop.
            Work(session, field, request,
                 [this, &session](Building& cleared) { _server.Did(session, "clear", cleared.Look.EntityId); });
        });
    _buildings.On<Messages::WaterPlant>(
        Buildings::Verb::Watering,
        [this](Session& session, Building& field, const Messages::WaterPlant& message, std::uint32_t request) {
            Tend(session, field, request, [this, &session, ids = message.ItemIds](Messages::Farming& plant) {
                // Item1 is the water there is and Item2 the most it holds. At 7 of 10 with five
                // ids given, only the first three are taken. The max keeps an overfull plant from
                // turning into a huge count in the cast below.
                const int missing = std::max(0, plant.Water.Item2 - plant.Water.Item1);
                const auto given = _server.Things().Take(session, FirstOf(ids, static_cast<std::size_t>(missing)));
                plant.Water.Item1 += static_cast<int>(given.size());
            });
        });
    _buildings.On<Messages::FertilizePlant>(
        Buildings::Verb::Fertilize,
        [this](Session& session, Building& field, const Messages::FertilizePlant& message, std::uint32_t request) {
            Tend(session, field, request, [this, &session, ids = message.ItemIds](Messages::Farming& plant) {
                // The need is tested before each item, so the last one may go beyond it: with 10
                // required and items worth 4, three are taken for 12 and a fourth stays in the
                // bag.
                for (const std::string& id : ids)
                    if (plant.Fertilizer < plant.RequiredFertilizer)
                        for (const Messages::Item& item : _server.Things().Take(session, {id}))
                            for (const Messages::Performance& performance : item.Performance)
                                plant.Fertilizer += static_cast<int>(performance.Nums.Get("fertilizer"));
            });
        });
    _buildings.On<Messages::GrowRapidly>(
        Buildings::Verb::GrowRapidly, [this](Session& session, Building& field, const auto&, std::uint32_t request) {
            auto& plant = field.Look.States.Farming;
            if (!plant || plant->GrowsUntil <= _server.Now())
                return session.Refuse("이미 다 자랐습니다.", request);
            // The cost is read for this very moment, since it depends on the time.
            const auto price = static_cast<std::int64_t>(plant->RapidGrowthCost->Get(_server.Now()));
            if (!_server.Things().Charge(session, Shared::Economy::Currency::Gem, price, request))
                return;
            // Being ripe means no more than that GrowsUntil has passed, so this is all it takes;
            // the next OnPoll changes the sprite.
            plant->GrowsUntil = _server.Now();
            session.Send(Messages::OK{}, request);
            _buildings.Tell(field);
        });
}

// Whoever comes to a ripe field can gather from it, and it is empty after that.
void FarmRules::OnTouch(Session&, const Messages::Touch& touch, Messages::Touched& touched) {
    const Building* field = _buildings.Find(touch.EntityId);
    if (!field || !field->Look.States.Farming || field->Look.States.Farming->GrowsUntil > _server.Now())
        return;
    if (const Crop* crop = CropOf(*field))
        touched.Collectible.CollectibleId = crop->Harvest;
}

const FarmRules::Crop* FarmRules::CropOf(const Building& field) const {
    // What was sown here is looked up first, because the sprite of a young plant doesn't lead to
    // its crop below.
    if (const auto sown = _sown.find(field.Look.EntityId); sown != _sown.end())
        return sown->second;
    // A field that wasn't sown through these rules is known only by its ripe sprite. An empty or
    // missing sprite matches no row and gives null.
    const auto wild = std::ranges::find(Crops, field.Look.Display.Crop.value_or(""), &Crop::RipeSprite);
    return wild == std::end(Crops) ? nullptr : wild;
}

void FarmRules::OnPoll() {
    constexpr double Sprouting = 0.3;  // of the time until it is ripe
    // Fields that are gone must leave the map first: the loop below dereferences what Find returns
    // without a test.
    std::erase_if(_sown, [this](const auto& sown) { return !_buildings.Find(sown.first); });
    for (const auto& [id, crop] : _sown) {
        Building& field = *_buildings.Find(id);
        const auto& plant = field.Look.States.Farming;
        if (!plant)
            continue;
        const double age = _server.Now() - plant->PlantedAt, whole = plant->GrowsUntil - plant->PlantedAt;
        // With 100 from planting to ripeness, the sprout shows below an age of 30, the green plant
        // from 30, and the ripe one from 100. Ripeness is tested first, so a plant whose growth
        // was cut short is ripe at any age.
        const char* sprite = age >= whole ? crop->RipeSprite : age < whole * Sprouting ? crop->Sprout : crop->Green;
        // Without this the look would be sent again at every poll.
        if (field.Look.Display.Crop == sprite)
            continue;
        field.Look.Display.Crop = sprite;
        _buildings.TellLook(field);
    }
}

void FarmRules::OnDeed(Session&, const std::string& deed, const std::string& what) {
    // Other deeds, and a "clear" of something that is no building, such as a carcass, leave no
    // field and end here.
    Building* field = deed == "clear" ? _buildings.Find(what) : nullptr;
    if (!field)
        return;
    _sown.erase(what);
    field->Look.States.Farming.reset();
    field->Look.Display.Crop = "";
    TellCrop(*field);
}

void FarmRules::Work(Session& session, const Building& field, std::uint32_t request,
                     std::function<void(Building&)> finish) {
    constexpr float Seconds = 2;
    _works.BeginAt(field, session, request, Seconds, std::move(finish));
}

void FarmRules::Tend(Session& session, const Building& field, std::uint32_t request,
                     std::function<void(Messages::Farming&)> help) {
    // The plant may be gone by the end of the work; then help isn't called and nothing is taken
    // from the bag.
    Work(session, field, request, [this, help = std::move(help)](Building& tended) {
        if (auto& plant = tended.Look.States.Farming) {
            help(*plant);
            _buildings.Tell(tended);
        }
    });
}

void FarmRules::TellCrop(const Building& field) const {
    _buildings.Tell(field);
    _buildings.TellLook(field);
}
}
