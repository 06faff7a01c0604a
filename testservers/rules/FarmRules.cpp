#include "testservers/rules/FarmRules.h"

#include <algorithm>

#include "messages/buildings/Farming.h"
#include "messages/world/Touch.h"
#include "testservers/Belongings.h"
#include "testservers/rules/WorkRules.h"

namespace TestServers {
namespace {
struct Crop {
    const char* Seed;
    const char* Sprite;   // as it stands on the field
    const char* Harvest;  // what is gathered there when it is ripe
};
constexpr Crop Crops[] = {{"berry", "berry_bush", "berry_bush"},
                          {"seed_potato", "flowers", "potato_plant"},
                          {"seed_corn", "tall_grass", "corn_plant"}};
}

FarmRules::FarmRules(GameServer& server, WorkRules& works)
    : _server(server), _buildings(*server.Buildings), _works(works) {
    _buildings.On<Messages::PlantSeed>(
        [this](Session& session, Building& field, const Messages::PlantSeed& message, std::uint32_t request) {
            const auto seeds = _server.Things().Take(session, {message.SeedItemId});
            if (seeds.empty())
                return session.Send(Messages::Failed{}, request);
            Work(session, field, request, [this, &session, seed = seeds.front()](Building& sown) {
                const auto crop = std::ranges::find(Crops, seed.Prototype, &Crop::Seed);
                _buildings.Plant(sown, (crop == std::end(Crops) ? Crops[0] : *crop).Sprite, seed.Name);
                TellCrop(sown);
                _server.Did(session, "plant", seed.Prototype);
            });
        });
    _buildings.On<Messages::UprootPlant>([this](Session& session, Building& field, const auto&, std::uint32_t request) {
        Work(session, field, request,
             [this, &session](Building& cleared) { _server.Did(session, "clear", cleared.Look.EntityId); });
    });
    _buildings.On<Messages::WaterPlant>(
        [this](Session& session, Building& field, const Messages::WaterPlant& message, std::uint32_t request) {
            const auto given = static_cast<int>(_server.Things().Take(session, message.ItemIds).size());
            Tend(session, field, request, [given](Messages::Farming& plant) { plant.Water.Item1 += given; });
        });
    _buildings.On<Messages::FertilizePlant>(
        [this](Session& session, Building& field, const Messages::FertilizePlant& message, std::uint32_t request) {
            constexpr int Strength = 3;
            const auto given = static_cast<int>(_server.Things().Take(session, message.ItemIds).size());
            Tend(session, field, request, [given](Messages::Farming& plant) { plant.Fertilizer += given * Strength; });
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
    const auto crop = std::ranges::find(Crops, field->Look.Display.Crop.value_or(""), &Crop::Sprite);
    if (crop != std::end(Crops))
        touched.Collectible.CollectibleId = crop->Harvest;
}

void FarmRules::OnDeed(Session&, const std::string& deed, const std::string& what) {
    Building* field = deed == "clear" ? _buildings.Find(what) : nullptr;
    if (!field)
        return;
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
