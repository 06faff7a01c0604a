#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
class Slider;
class TweenAlpha;
class Widget;
}

// How much of what the game needs has been downloaded.
class PrerequisiteLoader : public engine::Component {
public:
    int TotalCount = 0;  // of files

    // Fetches it all and hides itself at the end. `found` hears before that how much there is, if anything.
    void Download(std::function<void(int megabytes)> found, std::function<void(bool isDone)> finished);

    void ProgressChanged(int count, int retryCount, std::string_view fileName);
    void DetailedProgressChanged(float progress);  // of the file, from 0 to 1

    REFLECTED_COMPONENT(PrerequisiteLoader)

private:
    void UpdateLabel();

    engine::Ref<engine::ui::Slider> _loadingSlider;
    engine::Ref<engine::ui::Label> _loadingProgress;
    float _lastFileProgress = 0;
    std::string _lastFileName;
    int _lastCount = 0;
};

// The curtain that falls before the title when the player leaves it.
class TitleLoadingGroup : public engine::Component {
public:
    PrerequisiteLoader& Loader() const { return *_prerequisiteLoader; }
    float Duration() const;
    engine::SceneObject& LoadingCurtain() const;

    void Play(std::function<void()> finished);
    void HideTitleSceneWithCurtain();  // at once

    REFLECTED_COMPONENT(TitleLoadingGroup)

private:
    engine::Ref<PrerequisiteLoader> _prerequisiteLoader;
    engine::Ref<engine::ui::Widget> _loadingCuratin;
    engine::Ref<engine::ui::TweenAlpha> _tweener;
};
