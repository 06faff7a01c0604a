#pragma once

#include <string>
#include <string_view>

#include "engine/math/VectorTypes.h"
#include "engine/objects/Component.h"
#include "social/speech/STTController.h"

namespace engine::ui {
class Label;
class Sprite;
class Widget;
}
class STTWaveWidget;

// The button to speak a line of chat, and the bubble over it that shows what was understood. A tap listens until the
// player falls silent; while the button is held, nothing is sent.
class STTPreviewWidget : public engine::Component {
public:
    void OnCreate() override;

    REFLECTED_COMPONENT(STTPreviewWidget)

private:
    enum class STTPreviewTextType { Notice, Alert, Result };

    void OnPress_SpeakButton(bool press);
    void StartPress();
    void RequestPermissionResult(bool granted);
    void STTProcessed(bool success, const std::string& text);
    void STTPartialResult(const std::string& text);
    bool STTMessageFire_IfCan();

    void SetSTTPreviewText(std::string_view text, STTPreviewTextType type);
    void STTInputDisabled();
    void ResetSTTButtonToNormal();
    void RefreshSTTSpeakButtonColor();

    engine::Ref<engine::SceneObject> _speakButton;
    engine::Ref<engine::ui::Sprite> _speakSprite;
    engine::Ref<engine::ui::Sprite> _sttWaveSprite1;  // they pulse around the button
    engine::Ref<engine::ui::Sprite> _sttWaveSprite2;
    engine::Ref<engine::ui::Widget> _bubble;
    engine::Ref<engine::ui::Label> _sttPreviewLine;
    engine::Ref<engine::SceneObject> _sttAlertIcon;
    engine::Ref<STTWaveWidget> _sttWaveWidget;
    engine::Color _sttNoticeColor{1, 0.85f, 0.36f, 1};
    engine::Color _sttPreviewColor{1, 0.83f, 0.61f, 1};

    STTController _sttController;
    engine::Vec3 _bubblePlace{0};
    bool _sttButtonPressed = false;
    bool _sttTapMode = false;
    double _sttPressedTime = 0;
};
