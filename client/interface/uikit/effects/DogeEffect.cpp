/*
 * Makes labels with random texts, colours and lifetimes from a hidden template, moves them along y
 * and uses them again. A label is in _labels while it moves and in _pool once it has faded.
 * OnUpdate takes out the expired ones, FadeOut pools them when its tween ends, and MakeWord looks
 * there before it clones.
 */
#include "uikit/effects/DogeEffect.h"

#include "core/StringExtensions.h"
#include "engine/app/Time.h"
#include "engine/documents/Clone.h"
#include "engine/math/Random.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Tweens.h"
#include "text/LocalizeSystem.h"

REFLECT_COMPONENT(DogeEffect, UIEffect,
                  FIELDS(_label, _makePeriod, _scrollSpeed, _durationRange, _startRect, _labelTexts), CALLS())

using engine::Vec3;
using engine::ui::Label;
using engine::ui::TweenAlpha;

namespace {
constexpr float FadeTime = 0.3f;
}

void DogeEffect::OnCreate() {
    UIEffect::OnCreate();
    // These are appended, so words given before creation stay, while a later SetTextPools replaces
    // them all.
    for (const std::string_view key : Utils::Extensions::SplitAndTrim(_labelTexts, '\n'))
        if (!key.empty())
            _textPool.emplace_back(LocalizeSystem::Get(key));
    if (_label)
        _label->Object().SetActive(false);
}

void DogeEffect::OnUpdate() {
    // The predicate also does the work of the frame. An expired word leaves the list at once, so
    // it no longer drifts while it fades.
    std::erase_if(_labels, [this](const Word& word) {
        if (!word.Label)
            return true;
        if (engine::Time::Now > word.Until) {
            FadeOut(*word.Label);
            return true;
        }
        engine::Transform& place = word.Label->Place();
        place.SetLocalPosition(place.LocalPosition() + Vec3(0, _scrollSpeed * engine::Time::Delta, 0));
        return false;
    });
    if (_labelMakeTimer > 0) {
        _labelMakeTimer -= engine::Time::Delta;
    } else {
        MakeWord();
        _labelMakeTimer = engine::Random::Range(_makePeriod.x, _makePeriod.y);
    }
}

void DogeEffect::FadeOut(Label& label) {
    // Pooled only when the tween has finished, or MakeWord could take a label that is still fading
    // out.
    TweenAlpha::Begin(label.Object(), FadeTime, 0).Finished.Add(*this, [this, faded = engine::Ref<Label>(&label)] {
        if (!faded)
            return;
        faded->Object().SetActive(false);
        _pool.push_back(faded);
    });
}

void DogeEffect::MakeWord() {
    if (!_label || _textPool.empty())
        return;
    // An entry whose label is gone is popped all the same, and a clone takes its place.
    Label* word = _pool.empty() ? nullptr : _pool.back().Get();
    if (!_pool.empty())
        _pool.pop_back();
    if (!word)
        word = engine::Clone(_label->Object(), _label->Object().Parent()).Get<Label>();
    using engine::Random::Range;
    word->Object().SetActive(true);
    word->SetColor({Range(0.0f, 1.0f), Range(0.0f, 1.0f), Range(0.0f, 1.0f), 0});
    const float x = Range(_startRect.X, _startRect.Right());
    word->Place().SetLocalPosition({-x, Range(_startRect.Y, _startRect.Top()), x});
    word->SetText(_textPool[static_cast<std::size_t>(Range(0, static_cast<int>(_textPool.size())))]);
    TweenAlpha::Begin(word->Object(), FadeTime, 1);
    // The time includes the fade-in but not the fade-out: a range of 1 to 2 seconds keeps a word
    // for about 1.3 to 2.3.
    _labels.push_back({word, engine::Time::Now + Range(_durationRange.x, _durationRange.y)});
}
