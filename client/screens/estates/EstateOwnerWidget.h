#pragma once

#include <memory>
#include <string>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace Messages {
struct EstateLicense;
}
namespace engine::ui {
class Label;
class TextureWidget;
}
class AnimationWidget;
class EstateInfo;

// Says for some seconds whose land the player has come to, and how long it will be.
class EstateOwnerWidget : public engine::Component {
public:
    void Show(std::shared_ptr<EstateInfo> estate);
    void Hide();

    // What is left of a licence or of a truce, and the seconds until the text changes; 0 for a text that stays.
    static std::string GetTimerText(const Messages::EstateLicense& license, float& nextUpdateDelay);

    void OnCreate() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(EstateOwnerWidget)

private:
    void AskForClan();
    void AskForPlayer();
    void ShowOwner(const std::string& text);
    std::string Coloured(std::string_view name) const;
    void UpdateTimer();

    engine::Ref<engine::SceneObject> _emblemWidget;
    engine::Ref<engine::ui::TextureWidget> _emblemTexture;
    engine::Ref<engine::SceneObject> _noEmblem;
    engine::Ref<engine::SceneObject> _portraitWidget;
    engine::Ref<engine::ui::TextureWidget> _portrait;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _timerLabel;
    engine::Ref<AnimationWidget> _animation;
    float _period = 5;  // seconds
    engine::Color _myColor;
    engine::Color _myClanColor;
    engine::Color _otherColor;
    engine::Color _otherClanColor;

    std::shared_ptr<EstateInfo> _estate;
    bool _isShown = false;
    float _hideAt = 0;
    float _timerUpdateAt = 0;
};
