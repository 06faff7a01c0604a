#pragma once

#include <string>
#include <vector>

#include "engine/math/Rect.h"
#include "ui/UIEffectController.h"

namespace engine::ui {
class Label;
}

// Words in all colours that drift upwards.
class DogeEffect : public UIEffect {
public:
    void SetTextPools(std::vector<std::string> words) { _textPool = std::move(words); }

    void OnCreate() override;

    REFLECTED_COMPONENT(DogeEffect)

protected:
    void OnUpdate() override;

private:
    struct Word {
        engine::Ref<engine::ui::Label> Label;
        float Until;
    };
    void MakeWord();
    void FadeOut(engine::ui::Label& label);

    engine::Ref<engine::ui::Label> _label;
    engine::Vec2 _makePeriod{0.5f, 1};  // seconds between words, least and most
    float _scrollSpeed = 30;            // units a second
    engine::Vec2 _durationRange{1, 2};
    engine::Rect _startRect{0, 0, 100, 100};
    std::string _labelTexts;  // keys, one in a line
    std::vector<engine::Ref<engine::ui::Label>> _pool;
    std::vector<Word> _labels;
    std::vector<std::string> _textPool;
    float _labelMakeTimer = 0;
};
