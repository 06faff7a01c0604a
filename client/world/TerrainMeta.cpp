/*
 * Requests a terrain's description from the gateway and remembers the terrain's id once the answer
 * has parsed as JSON. The parsed document is dropped again; what stays is TerrainId, until Reset
 * or the next success.
 */
#include "world/TerrainMeta.h"

#include "core/GameManager.h"
#include "core/Http.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"

void TerrainMeta::Reset() {
    TerrainId.clear();
}

void TerrainMeta::Load(const std::string& terrainId, std::function<void()> succeed,
                       std::function<void(std::string)> failed) {
    const std::string url = engine::Concat(GameManager::GatewayUrl, "/terrains/", terrainId);
    // Captures by copy, as the answer may come after Load has returned and its arguments are gone.
    Utils::Http::Request(url,
                         [=](const std::string* body, const engine::HttpResponse*) {
                             try {
                                 // Thrown so that a missing body ends in the same warning and
                                 // failed call as malformed JSON.
                                 if (!body)
                                     throw engine::JsonError("no answer");
                                 const engine::JsonDocument description(*body);
                             } catch (const engine::JsonError& error) {
                                 engine::Log::Warning(engine::Concat(url, ": ", std::string_view(error.what())));
                                 return failed(engine::Concat("TerrainMeta load failed: ", terrainId));
                             }
                             // Set before succeed, which may read it; a failure leaves the earlier
                             // id.
                             TerrainId = terrainId;
                             succeed();
                         },
                         {.DisableCache = true});
}
