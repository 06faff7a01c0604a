#pragma once

#include <string>

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"

namespace engine {
class FilmPlayer;
}
namespace engine::ui {
class TextureWidget;
class TweenAlpha;
class Widget;
}
class TweenerPlayer;

// A film over the whole screen. A touch shows how it can be skipped: by holding a finger down until a gauge is full.
class PrologueFullScreenMovieGroup : public engine::Component {
public:
    engine::Signal<> Finished;  // it is over, was skipped or can't be shown

    void Play(std::string url);
    void Stop();

    void OnCreate() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(PrologueFullScreenMovieGroup)

private:
    void BeginHold();
    void ShowHint();
    void FitFilm();
    engine::Routine Close();

    engine::Ref<engine::FilmPlayer> _mediaPlayer;
    engine::Ref<engine::ui::TextureWidget> _film;
    engine::Ref<engine::SceneObject> _loadingIcon, _back;
    engine::Ref<engine::ui::Widget> _skipLabel;
    engine::Ref<engine::ui::TweenAlpha> _skipLabelTweener;
    engine::Ref<TweenerPlayer> _skipHoldGauge;
    float _skipLabelFadeTime = -1;  // when the hint goes; -1 while it stays
};
