/*
 * Reveals a label's text by making the signs to come transparent; the text itself isn't changed.
 * When the label is filled, PostFill calls Hide, which counts the signs and clears those not yet
 * due. OnFrame raises the number shown by real time and marks the label as changed, so that it is
 * filled again. Disabling the effect ends the run and fires Finished.
 */
#include "uikit/TypeWriterEffect.h"

#include <cmath>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "text/LocalizeSystem.h"

using engine::ui::Label;

REFLECT_COMPONENT(TypeWriterEffect, engine::Component, FIELDS(), CALLS())

TypeWriterEffect& TypeWriterEffect::Begin(Label& label, float interval, std::function<void()> onFinish) {
    TypeWriterEffect* effect = nullptr;
    for (const auto& component : label.Object().Components())
        if (auto* running = dynamic_cast<TypeWriterEffect*>(component.get()); running && !running->_isDone) {
            // Switching it off runs OnDisable, where one added by Begin becomes done and can't be
            // used again; another one may be taken up below.
            running->SetEnabled(false);
            if (!running->_isDone)
                effect = running;
        }
    if (effect) {
        effect->SetEnabled(true);
    } else {
        effect = &label.Object().AddComponent<TypeWriterEffect>();
        effect->_volatility = true;
    }
    // Both are set after enabling: Reset in OnEnable brings back the default interval, and the end
    // of the old run must not reach the new listener.
    effect->SetInterval(interval);
    effect->Finished.Set(std::move(onFinish));
    return *effect;
}

void TypeWriterEffect::OnEnable() {
    _enabled = true;
    _label = Object().Get<Label>();
    if (_label)
        _label->PostFill.Add(*this,
                             [this](engine::ui::Widget*, int textBegin, engine::ui::Verts& verts, engine::ui::Uvs&,
                                    engine::ui::Colors& colors) { Hide(textBegin, verts, colors); });
    Reset();
}

void TypeWriterEffect::Reset() {
    _commentTypingCount = 0;
    _maxTypingCount = -1;
    _typeAt = engine::RealTime();
    _fastFoward = false;
    _interval = DefaultInterval;
    if (_enabled && _label)
        _label->MarkChanged();
}

// Signs to come are transparent, in the text as well as in its shadow and outline, which are copies before it.
void TypeWriterEffect::Hide(int textBegin, const engine::ui::Verts& verts, engine::ui::Colors& colors) {
    // A sign has four vertices: 240 of them with the text beginning at 160 make 20 signs.
    const std::size_t signs = (verts.size() - static_cast<std::size_t>(textBegin)) / 4;
    _maxTypingCount = static_cast<int>(signs);
    // Each copy of the text is signs * 4 vertices long. With 20 signs and 240 colours, sign 3 is
    // cleared at 12, 92 and 172.
    for (std::size_t sign = static_cast<std::size_t>(_commentTypingCount); sign < signs; ++sign)
        for (std::size_t corner = sign * 4; corner + 4 <= colors.size(); corner += signs * 4)
            for (std::size_t i = corner; i < corner + 4; ++i)
                colors[i].A = 0;
}

void TypeWriterEffect::OnFrame() {
    if (_maxTypingCount < 0)
        return;
    if (_commentTypingCount >= _maxTypingCount)
        return SetEnabled(false);
    const double step = _interval * (LocalizeSystem::IsLengthyLocale() ? 0.66 : 1.0) * (_fastFoward ? 0.33 : 1.0);
    const double now = engine::RealTime();
    const double since = now - _typeAt;
    if (since <= step)
        return;
    if (step > 0) {
        // A long frame shows several signs at once: with a step of 0.03 and 0.07 seconds gone, two
        // appear and the remaining 0.01 counts towards the next.
        _commentTypingCount += static_cast<int>(since / step);
        _typeAt = now - std::fmod(since, step);
    } else {
        _commentTypingCount = _maxTypingCount;
    }
    if (_label)
        _label->MarkChanged();
}

void TypeWriterEffect::OnDisable() {
    _enabled = false;
    if (_label) {
        _label->PostFill.Remove(*this);
        _label->MarkChanged();
    }
    if (Object().IsDestroyed())
        return;  // nobody reads on
    // The flag is set before Destroy, so that another OnDisable doesn't destroy the effect again.
    if (_volatility && !std::exchange(_isDone, true))
        engine::Destroy(*this);
    Finished();
}
