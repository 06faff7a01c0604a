#include "testservers/rules/FarmRules.h"

#include <algorithm>

#include "messages/buildings/Farming.h"
#include "messages/world/Touch.h"
#include "testservers/Belongings.h"
#include "testservers/rules/WorkRules.h"

namespace TestServers {
const FarmRules::Crop FarmRules::Crops[] = {{"berry", "berry_bush", "clover", "bush", "berry_bush"},
                                            {"seed_potato", "potato_plant", "clover", "flowers", "flowers_2"},
                                            {"seed_corn", "corn_plant", "clover", "tuft", "tall_grass"}};

FarmRules::FarmRules(GameServer& server, WorkRules& works)
    : _server(server), _buildings(*server.Buildings), _works(works) {
    _buildings.On<Messages::PlantSeed>(
        Buildings::Rights::Give,
        [this](Session& session, Building& field, const Messages::PlantSeed& message, std::uint32_t request) {
            const auto seeds = _server.Things().Take(session, {message.SeedItemId});
            if (seeds.empty())
                return session.Send(Messages::Failed{}, request);
            Work(session, field, request, [this, &session, seed = seeds.front()](Building& sown) {
                const auto known = std::ranges::find(Crops, seed.Prototype, &Crop::Seed);
                const Crop& crop = known == std::end(Crops) ? Crops[0] : *known;
                _sown[sown.Look.EntityId] = &crop;
                _buildings.Plant(sown, crop.Sprout, seed.Name);
                TellCrop(sown);
                _server.Did(session, "plant", seed.Prototype);
            });
        });
    _buildings.On<Messages::UprootPlant>(
        Buildings::Rights::Take, [this](Session& session, Building& field, const auto&, std::uint32_t request) {
            Work(session, field, request,
                 [this, &session](Building& cleared) { _server.Did(session, "clear", cleared.Look.EntityId); });
        });
    _buildings.On<Messages::WaterPlant>(
        Buildings::Rights::Give,
        [this](Session& session, Building& field, const Messages::WaterPlant& message, std::uint32_t request) {
            const auto given = static_cast<int>(_server.Things().Take(session, message.ItemIds).size());
            Tend(session, field, request, [given](Messages::Farming& plant) { plant.Water.Item1 += given; });
        });
    _buildings.On<Messages::FertilizePlant>(
        Buildings::Rights::Give,
        [this](Session& session, Building& field, const Messages::FertilizePlant& message, std::uint32_t request) {
            float given = 0;
            for (const Messages::Item& item : _server.Things().Take(session, message.ItemIds))
                for (const Messages::Performance& performance : item.Performance)
                    given += performance.Nums.Get("fertilizer");
            Tend(session, field, request,
                 [given](Messages::Farming& plant) { plant.Fertilizer += static_cast<int>(given); });
        });
    _buildings.On<Messages::GrowRapidly>([this](Session& session, Building& field, const auto&, std::uint32_t request) {
        if (auto& plant = field.Look.States.Farming)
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
    if (const auto sown = _sown.find(field.Look.EntityId); sown != _sown.end())
        return sown->second;
    const auto wild = std::ranges::find(Crops, field.Look.Display.Crop.value_or(""), &Crop::RipeSprite);
    return wild == std::end(Crops) ? nullptr : wild;
}

void FarmRules::OnPoll() {
    constexpr double Sprouting = 0.3;  // of the time until it is ripe
    std::erase_if(_sown, [this](const auto& sown) { return !_buildings.Find(sown.first); });
    for (const auto& [id, crop] : _sown) {
        Building& field = *_buildings.Find(id);
        const auto& plant = field.Look.States.Farming;
        if (!plant)
            continue;
        const double age = _server.Now() - plant->PlantedAt, whole = plant->GrowsUntil - plant->PlantedAt;
        const char* sprite = age >= whole ? crop->RipeSprite : age < whole * Sprouting ? crop->Sprout : crop->Green;
        if (field.Look.Display.Crop == sprite)
            continue;
        field.Look.Display.Crop = sprite;
        _buildings.TellLook(field);
    }
}

void FarmRules::OnDeed(Session&, const std::string& deed, const std::string& what) {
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
