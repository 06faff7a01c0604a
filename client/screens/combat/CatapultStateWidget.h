#pragma once

#include <string>

#include "engine/objects/Component.h"

namespace Messages {
struct VehicleProjectileFired;
}
namespace engine::ui {
class Label;
class Sprite;
}

class Artifact;

// What the catapult in which the player sits has to throw, and how long it is being drawn.
class CatapultStateWidget : public engine::Component {
public:
    void SetBulletCount(int current, int max);
    void SetCooltime(float start, float end);  // game time

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(CatapultStateWidget)

private:
    static const Artifact* OwnCatapult();
    void OnCatapultStateChanged(Artifact& building);
    void ShowBullets(const Artifact& building);
    void OnVehicleProjectileFired(const Messages::VehicleProjectileFired& message);

    engine::Ref<engine::ui::Label> _bulletCountLabel;
    engine::Ref<engine::SceneObject> _readyToFireObject;
    engine::Ref<engine::SceneObject> _cooltimeObject;
    engine::Ref<engine::ui::Label> _cooltimeLabel;
    engine::Ref<engine::ui::Sprite> _cooltimeSprite;
    float _cooltimeStart = 0;
    float _cooltimeEnd = 0;
    int _remainCooltime = -1;  // seconds as they are shown; -1 for none
};
