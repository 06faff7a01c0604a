#pragma once

#include <string>
#include <vector>

#include "render/particles/ParticleType.h"
#include "sound/SoundTypes.h"
#include "ui/UIBase.h"

namespace engine::ui {
class Label;
class Widget;
}
class AnimationWidget;
class HyperGaugeViewer;

// The rescue of somebody as a game of rhythm: notes fall, and the player presses the chest when one reaches it.
class CPRGroup : public UIBase {
public:
    void FinishCPR(bool interrupted);

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(CPRGroup)

private:
    enum class Judgment { Miss, Cool, Great };

    struct NoteItem {
        engine::Ref<AnimationWidget> Note;
        bool IsCleanHit = false;
        bool IsMissed = false;
    };
    struct Sounds {
        AudioClipType Miss;
        AudioClipType Cool;
        AudioClipType Great;
        REFLECTED
    };

    void StartCPR();
    void PressChest();
    void AddScore(Judgment judgment);
    void ShowJudgment(std::string_view text);
    void CountDown();
    void MoveNotes();
    bool IsOver() const;
    float DistanceToChest(const NoteItem& note) const;

    int _noteCount = 10;
    float _delay = 3;        // seconds until the first note falls
    float _noteSpeed = 260;  // units of the interface a second
    float _pressBPM = 0.8f;  // seconds from one note to the next
    float _greatRange = 30;  // units from the chest
    float _coolRange = 70;
    engine::Ref<AnimationWidget> _chestBtn;
    engine::Ref<AnimationWidget> _pressNoteBase;
    engine::Ref<HyperGaugeViewer> _CPRGaugeViewer;
    engine::Ref<engine::ui::Label> _counter;
    engine::Ref<engine::ui::Label> _noteProgress;
    engine::Ref<engine::ui::Label> _score;
    Sounds _audio;
    ParticleType _coolParticle;
    ParticleType _greatParticle;

    std::vector<NoteItem> _pressNotes;
    engine::Vec3 _notePlace{0};
    engine::Vec3 _scorePlace{0};
    float _gauge = 0;  // from 0 to 100
    float _startCPRTime = 0;
    int _lastCount = 0;  // the number that is shown before it begins
    float _lastHitTime = 0;
    bool _isCPRStarted = false;
    int _hitCount = 0;
    std::uint32_t _cprSoundInstanceId = 0;
};
