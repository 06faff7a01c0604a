#pragma once

#include <array>
#include <memory>
#include <vector>

#include "core/KSingleton.h"

namespace engine {
class Material;
class Renderer;
}

// The train: its roofs, which open where the player is, and the rain and the lightning on it.
class PrologueTrainManager : public KSingleton<PrologueTrainManager> {
public:
    void SetTrainShow(int trainSection);   // its roof fades away
    void SetTrainCover(int trainSection);  // and comes back
    void BeginRaining();
    void SetThunderMeshIntensity(float intensity);

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(PrologueTrainManager)

private:
    static constexpr std::size_t SectionCount = 7;
    engine::SceneObject* Cover(int section) const;
    void ActivateRaining(bool on) const;
    static void Fade(engine::SceneObject& cover, float from, float to);

    float _trainLength = 3700;                      // of a carriage
    engine::Ref<engine::SceneObject> _bokehEffect;  // drops on the lens while it rains
    std::shared_ptr<engine::Material> _rainDropsMaterial;
    std::vector<engine::Ref<engine::Renderer>> _thunderMeshes;
    std::array<engine::Ref<engine::SceneObject>, SectionCount> _covers;
    std::vector<std::shared_ptr<engine::Material>> _thunderMaterials;
};
