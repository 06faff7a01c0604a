/*
 * Fills a pool of inactive water chunks, all drawn with one shared material. Init lets the derived
 * class run InitMaterial, then hands the material to each chunk it creates. A later change has to
 * go through SetSharedMaterial, which passes it on to every chunk.
 */
#include "world/WaterBase.h"

#include <cmath>

#include "core/Session.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/render/Material.h"
#include "world/WaterChunk.h"

using engine::Vec4;

REFLECT_COMPONENT(WaterBase, engine::Component, FIELDS(_specularLight), CALLS())

void WaterBase::Init(int maxWaterChunks) {
    // Comes before the loop, because the chunks take _sharedMaterial as it is then.
    InitMaterial();
    Session::PostReconnect.Add(*this, &WaterBase::InitMaterial);  // it may be another island then
    for (int i = 0; i < maxWaterChunks; ++i) {
        engine::SceneObject& chunk = Object().Owner().Create("WaterChunk", &Object());
        _waterChunks.push_back(&chunk.AddComponent<WaterChunk>());
        _waterChunks.back()->Init(_sharedMaterial, SquaresInTile());
        chunk.SetActive(false);
    }
}

void WaterBase::SetSharedMaterial(std::shared_ptr<engine::Material> material) {
    _sharedMaterial = std::move(material);
    for (WaterChunk* chunk : _waterChunks)
        chunk->SetMaterial(_sharedMaterial);
}

Vec4 WaterBase::LightDirection() const {
    return _specularLight ? Vec4(_specularLight->Place().Forward(), 0) : Vec4(0, -1, 0, 0);
}

void WaterBase::UpdateTilingPeriod(const engine::Property& property) {
    if (!_sharedMaterial->Has("_BumpTiling"))
        return;
    const Vec4 speed = _sharedMaterial->Vector("_BumpTiling") * _sharedMaterial->Vector("_BumpDirection");
    const auto time = static_cast<float>(std::fmod(engine::RealTime() / 20, 100'000.0));
    Vec4 period(0);
    // The pattern repeats after 1 / speed, so only the remainder matters: speed 0.25 and time 10
    // give 2. A speed of 0 has no period and stays at 0.
    for (int i = 0; i < 4; ++i)
        if (speed[i] != 0)
            period[i] = std::fmod(time, 1 / speed[i]);
    _sharedMaterial->Set(property, period);
}
