#pragma once

#include <vector>

#include "core/CoroutineBinder.h"
#include "engine/math/Vectors.h"

namespace engine::ui {
class Sprite;
}

// A circle of six marks that says "wait": a light runs around it, or it fills up.
class LoadingIconControl : public engine::Component {
public:
    enum class LoadingEnum { Looping, Ratio };
    REFLECTED_MEMBER_ENUM(LoadingEnum)

    void StartLoop(float loopSpeed);  // seconds for each mark
    void StartLoadingGauge();
    void SetTargetRatio(float ratio) { _targetRatio = ratio; }  // where the gauge goes
    void StopLoading();
    void SetRatio(float ratio);

    void OnEnable() override;
    void OnDisable() override { StopLoading(); }

    REFLECTED_COMPONENT(LoadingIconControl)

private:
    engine::ui::Sprite& GetUpper(int index);
    engine::Routine Loop(float loopSpeed);
    engine::Routine FillGauge();

    engine::Ref<engine::ui::Sprite> _loadingUpperBase;
    engine::Color _loadingUpperColor;
    int _loopingUpperCount = 3;  // how long the trail of the light is
    bool _destoryUpperWhenDisable = true;
    LoadingEnum _loadingType = LoadingEnum::Looping;
    std::vector<engine::Ref<engine::ui::Sprite>> _loadingUppers;
    CoroutineBinder _loading;
    float _targetRatio = 0;
};
