#include "world/TerrainMeta.h"

#include "core/GameManager.h"
#include "core/Http.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"

void TerrainMeta::Reset() {
    TerrainId.clear();
}

void TerrainMeta::Load(const std::string& terrainId, std::function<void()> succeed,
                       std::function<void(std::string)> failed) {
    const std::string url = engine::Concat(GameManager::GatewayUrl, "/terrains/", terrainId);
    Utils::Http::Request(url,
                         [=](const std::string* body, const engine::HttpResponse*) {
                             try {
                                 if (!body)
                                     throw engine::JsonError("no answer");
                                 const engine::JsonDocument description(*body);
                                 TerrainId = terrainId;
                             } catch (const engine::JsonError& error) {
                                 return failed(engine::Concat("The terrain of the island can't be read: ",
                                                              std::string_view(error.what())));
                             }
                             succeed();
                         },
                         {.DisableCache = true});
}
