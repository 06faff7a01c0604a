#pragma once

#include "engine/ui/Label.h"

// Shows a label's text sign by sign.
class TypeWriterEffect : public engine::Component {
public:
    engine::Signal<> Finished;

    // Begins anew on that label, whatever ran there.
    static TypeWriterEffect& Begin(engine::ui::Label& label, float interval, std::function<void()> onFinish);

    void Reset();
    void SetFastFoward(bool isOn) { _fastFoward = isOn; }
    void SetInterval(float seconds) { _interval = seconds; }

    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(TypeWriterEffect)

private:
    void Hide(int textBegin, const engine::ui::Verts& verts, engine::ui::Colors& colors);

    engine::Ref<engine::ui::Label> _label;
    bool _volatility = false;     // added by Begin: it goes when it is done
    int _commentTypingCount = 0;  // signs shown so far
    int _maxTypingCount = -1;     // signs of the text; -1 until the label was drawn
    double _typeAt = 0;           // real time of the last step
    bool _enabled = false;
    bool _fastFoward = false;
    float _interval = DefaultInterval;  // seconds for a sign
    bool _isDone = false;

    static constexpr float DefaultInterval = 0.03f;
};
