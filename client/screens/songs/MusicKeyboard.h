#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/math/Vectors.h"
#include "uikit/ListObjectPool.h"

namespace engine {
class Voice;
}
namespace engine::ui {
class DragScrollView;
class Sprite;
}

// A piano to touch. Keys sound with the chosen instrument; others can press them, too, to show what is heard.
class MusicKeyboard : public engine::Component {
public:
    MusicKeyboard();
    ~MusicKeyboard() override;

    std::function<void(int midi, bool press)> KeyboardPressed;  // by the player
    std::string Instrument;                                     // none is silent
    bool Disable = false;                                       // touches do nothing

    void Init(int min, int max);

    void PressKey(int midi) { PressKey(midi, _pressLimitTime); }
    void PressKey(int midi, float limitTime);  // seconds until it is released; below 0 it stays
    void UnpressKey(int midi);
    void AllUnpress();

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(MusicKeyboard)

private:
    struct Fading {
        std::unique_ptr<engine::Voice> Source;
        float Volume = 1;
    };

    void Reposition();
    void ShowPressed(int midi, bool isPressed);
    void OnPressKey(const engine::SceneObject* keyObject, bool press);
    void Sound(int midi);

    engine::Ref<engine::ui::Sprite> _white;
    engine::Ref<engine::ui::Sprite> _black;
    engine::Ref<engine::ui::DragScrollView> _scrollView;
    engine::Ref<engine::SceneObject> _leftScrollButton;
    engine::Ref<engine::SceneObject> _rightScrollButton;
    float _pressLimitTime = 0.4f;

    int _min = 0;
    std::vector<engine::Ref<engine::ui::Sprite>> _keyboards;  // by their notes
    std::map<int, float> _pressKeys;                          // and when each is released
    std::map<int, std::unique_ptr<engine::Voice>> _keyboardSound;
    std::vector<Fading> _fadeOut;
    ListObjectPool<engine::ui::Sprite> _whites;
    ListObjectPool<engine::ui::Sprite> _blacks;
    bool _isLeftScroll = false;
    bool _isRightScroll = false;
};
