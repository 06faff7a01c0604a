#pragma once

#include "core/KSingleton.h"
#include "engine/math/Vectors.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Sprite;
}

// Runs along the ground from an attacker to whom he turns.
class EnemySelectorArrow : public engine::Component {
public:
    void Show(engine::SceneObject* start, engine::SceneObject* end);

    void OnLateFrame() override;

    REFLECTED_COMPONENT(EnemySelectorArrow)

private:
    engine::Ref<engine::ui::Sprite> _sprite;
    float _selectTime = 0.4f;           // seconds until it has reached him
    float _endDelay = 2;                // and for which it then stays
    float _arrowTailChaseDelay = 0.7f;  // its tail follows for that long

    float _enableTime = 0;
    engine::Ref<engine::SceneObject> _start;
    engine::Ref<engine::SceneObject> _end;
};

// Shows on the ground who turns against whom.
class EnemySelector : public KSingleton<EnemySelector> {
public:
    static void SetTarget(engine::SceneObject* start, engine::SceneObject* end);

    REFLECTED_COMPONENT(EnemySelector)

protected:
    void OnAwake() override;

private:
    engine::Ref<EnemySelectorArrow> _arrowBase;
    ListObjectPool<EnemySelectorArrow> _arrows;
};
