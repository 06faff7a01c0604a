/*
 * Controls the roofs, the rain and the thunder meshes of the prologue train. OnFirstFrame fills
 * the shared list of covers, where even sections are cabins and odd ones aisles, and gathers the
 * thunder materials; the other methods work on these. Showing a section fades its roof away, and
 * covering it brings the roof back. Each frame also feeds the rain shaders their time.
 */
#include "prologue/train/PrologueTrainManager.h"

#include <cmath>

#include "engine/app/Time.h"
#include "engine/documents/Clone.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/render/Material.h"
#include "engine/render/MaterialValues.h"
#include "engine/render/Renderer.h"
#include "engine/types/AssetType.h"
#include "prologue/PrologueManager.h"
#include "uikit/TweenTick.h"

using engine::SceneObject;
using engine::Vec3;

REFLECT_COMPONENT(PrologueTrainManager, engine::Component,
                  FIELDS(_trainLength, _bokehEffect, _thunderMeshes, _rainDropsMaterial), CALLS())

// Each carriage has a cabin and an aisle, with a roof of its own for each.
void PrologueTrainManager::OnFirstFrame() {
    const PrologueManager& manager = *PrologueManager::Instance();
    _covers[0] = manager.TrainCoverCabin1();
    _covers[1] = manager.TrainCoverAisle1();
    // Two sections share a carriage: with a length of 20, sections 0 and 1 stand at z = 0, and 2
    // and 3 at 20. The first two are the patterns themselves, later ones are clones. If either
    // pattern is absent, nothing is cloned or moved.
    for (std::size_t i = 0; i < SectionCount && _covers[0] && _covers[1]; ++i) {
        const SceneObject& pattern = *_covers[i % 2];
        if (i >= 2)
            _covers[i] = &engine::Clone(pattern, pattern.Parent());
        _covers[i]->Place().SetLocalPosition({0, 0, static_cast<float>(i / 2) * _trainLength});
    }
    SetTrainShow(0);
    if (_bokehEffect)
        _bokehEffect->SetActive(false);
    // Comes after the cloning, so that the rain on the copies is switched off too.
    ActivateRaining(false);
    for (const auto& mesh : _thunderMeshes)
        if (mesh)
            for (const auto& material : mesh->OwnMaterials())
                _thunderMaterials.push_back(material);
    SetThunderMeshIntensity(0);
}

// Seconds of each round, so that shaders never count with large numbers.
void PrologueTrainManager::OnFrame() {
    const auto sinceLastRound = [this](const char* speed) {
        const double perSecond = _rainDropsMaterial ? _rainDropsMaterial->Float(speed) : 1;
        // At a speed of 0.5 a round lasts 2 seconds, so 7.3 becomes 1.3. Speed times time is then
        // 0.65 instead of 3.65, with the same fraction. The remainder is taken in double before it
        // is narrowed to float. A speed of 0 or less has no round and gets the plain time.
        return static_cast<float>(perSecond > 0 ? std::fmod(engine::RealTime(), 1 / perSecond) : engine::RealTime());
    };
    engine::GlobalValues().Set("_RainDropsTime", sinceLastRound("_Speed"));
    engine::GlobalValues().Set("_RainDropsTime2", sinceLastRound("_Speed2"));
}

// Null for a section outside the train or without a roof, which the callers skip.
SceneObject* PrologueTrainManager::Cover(int section) const {
    return section >= 0 && section < static_cast<int>(SectionCount) ? _covers[static_cast<std::size_t>(section)].Get()
                                                                    : nullptr;
}

void PrologueTrainManager::Fade(SceneObject& cover, float from, float to) {
    constexpr float Duration = 0.2f;
    auto& tween = TweenTick::Begin(cover, Duration, [&cover, from, to](float factor, bool isFinished) {
        for (auto* renderer : cover.GetAllInChildren<engine::Renderer>(true))
            for (const auto& material : renderer->OwnMaterials()) {
                // The colour is read back first, so that only its alpha changes. From 1 to 0, a
                // factor of 0.25 gives 0.75.
                engine::Color color = material->Color("_Color");
                color.A = from + (to - from) * factor;
                material->Set("_Color", color);
            }
        // An invisible roof is switched off only once its fade has ended.
        if (isFinished && to <= 0)
            cover.SetActive(false);
    });
    tween.Method = engine::ui::TweenMethod::EaseOut;
}

void PrologueTrainManager::SetTrainShow(int trainSection) {
    if (SceneObject* cover = Cover(trainSection))
        Fade(*cover, 1, 0);
}

void PrologueTrainManager::SetTrainCover(int trainSection) {
    if (SceneObject* cover = Cover(trainSection)) {
        // An earlier fade may have left the roof inactive, so it is switched on before it fades
        // in.
        cover->SetActive(true);
        Fade(*cover, 0, 1);
    }
}

// The rain falls on the roofs.
void PrologueTrainManager::ActivateRaining(bool on) const {
    // Roofs that are absent or have no "Rain" below them are passed over.
    for (const auto& cover : _covers)
        if (SceneObject* rain = cover ? cover->FindBelow("Rain") : nullptr)
            rain->SetActive(on);
}

void PrologueTrainManager::BeginRaining() {
    if (_bokehEffect)
        _bokehEffect->SetActive(true);
    ActivateRaining(true);
}

// Has an effect only after OnFirstFrame has gathered the materials.
void PrologueTrainManager::SetThunderMeshIntensity(float intensity) {
    for (const auto& material : _thunderMaterials)
        material->Set("_Intensity", intensity);
}
