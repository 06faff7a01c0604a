#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/CoroutineBinder.h"
#include "prologue/guide/PrologueGuideSystem.h"
#include "ui/UIBase.h"

namespace engine::ui {
class Label;
}
class TypeWriterEffect;

// Where the prologue's guide speaks: a speaker with portrait and name, whose words appear sign by sign, or a plain
// line. The player taps to go on, or the parts follow each other by themselves.
class PrologueGuideGroup : public UIBase {
public:
    const std::string& PrologueGuideFile() const { return _prologueGuideFile; }

    void ShowGuideMsg(const MsgInfo& msg);
    void ShowNextGuideMsg(bool byClick);
    void ClearGuideMsg(bool wantClearDelayedMessage);  // with or without what was to follow
    void SetOnFinishDisplayMsg(PrologueGuideOnFinish onFinish);

    void OnCreate() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(PrologueGuideGroup)

protected:
    void OnScreenResized() override;

private:
    static std::vector<std::string> GetGuideTokens(std::string_view tokenBase);
    void SetUIActive(const MsgInfo& msg);
    void SetGuideMsg(std::string_view text);
    void ActivatePortrait(std::string_view name);
    void ActivateNameTag(std::string_view nameTag);
    void DeactivateAllPortraits();
    void HideCaptionOnly();
    void PlayGuideVoice(std::string_view token);
    void StopGuideVoice();
    void TypeWriter_Finished();
    void Pressed(bool isDown);
    void PortraitClicked();
    void DispathOnFinish();
    engine::Routine ExecutedDelayedGuide(PrologueGuideOnFinish onFinish);

    engine::Ref<engine::SceneObject> _clickObject, _guideGroup, _portraitsGroup, _touchHand;
    engine::Ref<engine::ui::Label> _msgLabel, _systemMsgLabel, _nameTagLabel;
    std::string _prologueGuideFile;  // the resource that holds the steps
    std::string _itemGetSound;

    CoroutineBinder _guideExecutionSequenceBinder;
    std::optional<PrologueGuideOnFinish> _lastOnFinish;
    bool _isSystemMsg = false;
    std::vector<std::string> _msgTokenList;  // keys of the parts; empty while nothing is said
    int _currentMsgIndex = -1;
    float _currentMsgShowTime = -1;
    float _msgDuration = 0;
    bool _doNotFinishByTouch = false;
    bool _hidableCaption = false;
    std::uint32_t _voiceInstanceId = 0;
    engine::Ref<TypeWriterEffect> _typewriter;
    bool _isRevealed = false;
    bool _readyToNext = false;
};
