/*
 * Runs a rhythm game in which notes fall towards a chest button and presses are judged by their
 * distance from it. CPRStarted opens the window, and once it is open StartCPR resets the notes and
 * the score. From then on OnFrame counts down, moves the notes and checks for the end, while
 * PressChest judges the next open note. Hits and misses both go through AddScore, which keeps the
 * gauge, and FinishCPR reports that gauge unless the game was interrupted.
 */
#include "combat/CPRGroup.h"

#include <algorithm>
#include <cmath>

#include "combat/CPRSystem.h"
#include "core/Gauge.h"
#include "engine/app/Time.h"
#include "engine/documents/Clone.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "hud/gauges/HyperGaugeViewer.h"
#include "music/BgmManager.h"
#include "render/MainCamera.h"
#include "render/particles/ParticleManager.h"
#include "sound/SoundManager.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/AnimationWidget.h"

using engine::Concat;
using engine::Time;
using engine::Vec3;

REFLECT(CPRGroup::Sounds, Miss, Cool, Great)
REFLECT_COMPONENT(CPRGroup, UIBase,
                  FIELDS(_noteCount, _delay, _noteSpeed, _pressBPM, _greatRange, _coolRange, _chestBtn, _pressNoteBase,
                         _CPRGaugeViewer, _counter, _noteProgress, _score, _audio, _coolParticle, _greatParticle),
                  CALLS())

namespace {
constexpr float FullScore = 100;

// The first call sets the scale at once and the second animates back to 1, so their order makes
// the effect.
void Pop(AnimationWidget& part, float from) {
    part.SetScale(Vec3(from), false);
    part.SetScale(Vec3(1));
}
}

void CPRGroup::OnCreate() {
    _notePlace = _pressNoteBase->Place().LocalPosition();
    _scorePlace = _score->Place().LocalPosition();
    _pressNoteBase->Object().SetActive(false);
    _score->Object().SetActive(false);
    // The notes are made once and reset by StartCPR for each game. IsOver reads the last of them,
    // so the count must be at least 1.
    for (int i = 0; i < _noteCount; ++i)
        _pressNotes.push_back(
            {engine::Clone(_pressNoteBase->Object(), _pressNoteBase->Object().Parent()).Get<AnimationWidget>()});
    for (const ParticleType& particle : {_coolParticle, _greatParticle})
        ParticleManager::Cache(particle);
    for (const AudioClipType& sound : {_audio.Miss, _audio.Cool, _audio.Great})
        SoundManager::PrepareEvent(sound);
}

void CPRGroup::OnFirstFrame() {
    engine::ui::EventListener::Get(_chestBtn->Object()).Pressed.Add(*this, [this](engine::SceneObject*, bool isDown) {
        if (isDown)
            PressChest();
    });
    OnOpenSucceed.Add(*this, &CPRGroup::StartCPR);
    CPRSystem::Instance().CPRStarted.Add(*this, [this] { Open(); });
    CPRSystem::Instance().CPRInterrupted.Add(*this, [this] { FinishCPR(true); });
}

void CPRGroup::StartCPR() {
    _isCPRStarted = true;
    _startCPRTime = Time::Now;
    _lastCount = 0;
    _hitCount = 0;
    _lastHitTime = 0;
    _gauge = 0;
    for (NoteItem& item : _pressNotes) {
        item.IsCleanHit = item.IsMissed = false;
        item.Note->Place().SetLocalPosition(_notePlace);
        item.Note->SetAlpha(1, false);
        item.Note->SetScale(Vec3(1), false);
        item.Note->Object().SetActive(true);
    }
    _CPRGaugeViewer->Set(std::make_shared<Gauge>(FullScore, 0.0f, Gauge::Nodes{{Gauge::CurrentTime(), 0}}), false);
    _CPRGaugeViewer->RemoveTrail();
    _noteProgress->SetText(Concat("0/", _noteCount));
    // Stops what an earlier game may have left playing, before its id is overwritten.
    SoundManager::StopEvent(_cprSoundInstanceId, 0);
    if (BgmManager::HasInstance())
        _cprSoundInstanceId =
            SoundManager::PlayEvent(BgmManager::Instance()->CprSound(), SoundPosition::Empty, SoundSwitch::Empty, true);
}

void CPRGroup::OnFrame() {
    if (!_isCPRStarted)
        return;
    CountDown();
    if (IsOver())
        FinishCPR(false);
    else
        MoveNotes();
}

void CPRGroup::CountDown() {
    constexpr int ReadySecond = 3;
    // After 1.2 seconds this is 3 - 1 = 2, and from 3 seconds on it is 0 or less, which hides the
    // counter.
    const int count = ReadySecond - static_cast<int>(Time::Now - _startCPRTime);
    // The animation starts when the number changes, not on each frame. StartCPR sets _lastCount to
    // 0, so the first 3 counts as a change.
    if (std::exchange(_lastCount, count) == count)
        return;
    _counter->Object().SetActive(count > 0);
    if (count <= 0)
        return;
    _counter->SetText(Concat(count));
    auto* appearance = AnimationWidget::Get(_counter->Object(), 0.9f, 0, false);
    appearance->SetAlpha(1, false);
    appearance->SetAlpha(0);
    Pop(*appearance, 1.6f);
}

bool CPRGroup::IsOver() const {
    constexpr float Breath = 1;
    const NoteItem& last = _pressNotes.back();
    // A last note that was missed ends the game once it has fallen a screen's height. One that was
    // hit stays where it is, so a second after the hit ends the game instead.
    return last.Note->Place().LocalPosition().y <= -static_cast<float>(UIManager::ScreenHeight()) ||
           (last.IsCleanHit && Time::Now > _lastHitTime + Breath);
}

void CPRGroup::MoveNotes() {
    // Each note has its own start: with the defaults the first falls after 3 seconds and the
    // second after 3.8. The place is worked out from the time since then, so it does not depend on
    // the frame rate: at 5 seconds the second has fallen 260 * 1.2 = 312.
    float begin = _startCPRTime + _delay;
    for (NoteItem& item : _pressNotes) {
        if (Time::Now >= begin && !item.IsCleanHit)
            item.Note->Place().SetLocalPosition(_notePlace - Vec3(0, _noteSpeed * (Time::Now - begin), 0));
        const bool isBelow = item.Note->Place().Position().y < _chestBtn->Place().Position().y;
        // Distance has no sign, so isBelow tells a note that has passed the chest from one still
        // on its way. IsMissed makes the penalty fall once, but the faded note keeps moving
        // because IsOver watches the last one.
        if (!item.IsCleanHit && !item.IsMissed && isBelow && DistanceToChest(item) > _coolRange) {
            item.IsMissed = true;
            item.Note->SetAlpha(0);
            AddScore(Judgment::Miss);
        }
        begin += _pressBPM;
    }
}

float CPRGroup::DistanceToChest(const NoteItem& item) const {
    return std::abs(UIUtility::ToRootPosition(item.Note->Object()).y -
                    UIUtility::ToRootPosition(_chestBtn->Object()).y);
}

void CPRGroup::PressChest() {
    if (!_isCPRStarted)
        return;
    Pop(*_chestBtn, 0.85f);
    // Notes are settled in their order, so a press applies to the first one neither hit nor
    // missed, even if a later one were nearer.
    const auto next =
        std::ranges::find_if(_pressNotes, [](const NoteItem& item) { return !item.IsCleanHit && !item.IsMissed; });
    if (next == _pressNotes.end())
        return;
    _lastHitTime = Time::Now;
    const float distance = DistanceToChest(*next);
    // A press too early costs points but leaves the note open, so it can still be hit. This holds
    // during the countdown too. With the default ranges, 29 is Great, 30 is Cool and 70 is a miss.
    if (distance >= _coolRange)
        return AddScore(Judgment::Miss);
    next->IsCleanHit = true;
    next->Note->SetAlpha(0);
    next->Note->SetScale(Vec3(1.8f));
    AddScore(distance < _greatRange ? Judgment::Great : Judgment::Cool);
}

void CPRGroup::AddScore(Judgment judgment) {
    constexpr float Penalty = 5;
    // With 10 notes a Great is worth 10 and a Cool 5, so 8 Great and 2 Cool make 90. The full
    // score takes a Great on each note.
    const float share = FullScore / static_cast<float>(_noteCount);
    if (judgment == Judgment::Miss) {
        _gauge -= Penalty;
        SoundManager::PlayEvent(_audio.Miss);
        ShowJudgment("-");
    } else {
        const bool isGreat = judgment == Judgment::Great;
        _gauge += isGreat ? share : share / 2;
        ++_hitCount;
        SoundManager::PlayEvent(isGreat ? _audio.Great : _audio.Cool);
        if (const ParticleType& particle = isGreat ? _greatParticle : _coolParticle;
            !particle.Path.empty() && MainCamera::HasInstance())
            ParticleManager::Emit(
                particle, {.Position = MainCamera::UIPosToWorldPos(UIUtility::ToRootPosition(_chestBtn->Object()))});
        ShowJudgment(isGreat ? "+++" : "+");
    }
    // Limited after each judgment, so the order matters: a miss at 0 costs nothing, while a Great
    // followed by a miss leaves 5.
    _gauge = std::clamp(_gauge, 0.0f, FullScore);
    _CPRGaugeViewer->Set(std::make_shared<Gauge>(FullScore, 0.0f, Gauge::Nodes{{Gauge::CurrentTime(), _gauge}}), true);
    _noteProgress->SetText(Concat(_hitCount, '/', _noteCount));
}

void CPRGroup::ShowJudgment(std::string_view text) {
    constexpr float Duration = 0.7f;
    // Each judgment gets its own copy, so quick presses can overlap while earlier texts still rise
    // and fade. The copy is destroyed when its animation time is over.
    engine::SceneObject& shown = engine::Clone(_score->Object(), _score->Object().Parent());
    shown.SetActive(true);
    shown.Place().SetLocalPosition(_scorePlace);
    shown.Get<engine::ui::Label>()->SetText(text);
    auto* appearance = AnimationWidget::Get(shown, Duration, 0, false);
    appearance->SetPosition(_scorePlace + Vec3(0, 60, 0));
    appearance->SetAlpha(0);
    shown.Owner().CallLater(*appearance, Duration, [&shown] { engine::Destroy(shown); });
}

void CPRGroup::FinishCPR(bool interrupted) {
    // Clearing the flag here lets one game finish once: a later call returns before it can report
    // a result or close the window again.
    if (!std::exchange(_isCPRStarted, false))
        return;
    if (!interrupted)
        CPRSystem::Instance().CPRResult(_gauge);
    SoundManager::StopEvent(std::exchange(_cprSoundInstanceId, 0), 0);
    ForceClose();
}
