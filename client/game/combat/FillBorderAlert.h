#pragma once

#include <memory>
#include <vector>

#include "combat/AreaOfEffectVisualizer.h"

namespace engine {
class Mesh;
}

// An area on the ground with a border that lights up piece by piece.
class FillBorderAlert : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;

    void Init(const engine::Color& backgroundColor, const engine::Color& borderColor,
              std::shared_ptr<engine::Texture> borderTexture);  // once
    void SetArc(const Vec3& position, float radius, float startAngle, float endAngle);
    void SetRect(const Vec3& position, float width, float height, float angle);
    void Show(const AlertTimes& times);  // the object is inactive again when it is over
    void Stop(float delay);              // sooner than that
    int Id = -1;                         // of the warning that it shows

    // The outline, as pairs of an outer and an inner point on the ground.
    struct Step {
        Vec2 Outer;
        Vec2 Inner;
    };
    static std::vector<Step> ArcOutline(float radius, float startAngle, float endAngle);
    static std::vector<Step> RectOutline(float width, float height, float angle);

    void OnFrame() override;

private:
    std::shared_ptr<engine::Mesh> AddMesh(engine::SceneObject& object, std::shared_ptr<engine::Texture> texture);
    void MakeMeshes(const std::vector<Step>& outline);
    void UpdateProgress();
    float Alpha() const;

    std::shared_ptr<engine::Mesh> _bgMesh;
    std::shared_ptr<engine::Mesh> _fillMesh;
    engine::Color _bgColor;
    engine::Color _fillColor;
    AlertTimes _times;
};
