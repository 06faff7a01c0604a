#pragma once

#include <vector>

#include "engine/math/Rect.h"
#include "ui/UIBase.h"

namespace engine::ui {
class Label;
class Widget;
}
class PlayerBehavior;
class ScreenAreaMask;

// The plate below a player: his name, and what he is called.
class PlayerFloatingUIControl : public engine::Component {
public:
    engine::Ref<PlayerBehavior> Target;

    void Show(const PlayerBehavior& player);
    void SetNameColor(const engine::Color& color);
    void SetVoiceIconVisible(bool isVisible);  // he speaks
    bool IsWanted(bool hideLocalPlayer) const;
    void GiveWay();  // hides it; its texts fade in when it comes back
    void Follow();   // him on the screen

    engine::Rect Area() const;  // that its texts take, among the other plates
    void MoveBelow(const PlayerFloatingUIControl& other);
    void FadeWhereCovered();  // by a button, a menu or words

    void OnCreate() override;

    REFLECTED_COMPONENT(PlayerFloatingUIControl)

private:
    void MeasureTexts();
    void KeepBodyFree(float height);

    float _bottomOffset = 30;  // in the world, below the player's place
    float _topOffset = 240;    // and above it, over his head
    engine::Ref<engine::ui::Widget> _textParent;
    engine::Ref<engine::ui::Label> _nametagLabel;
    engine::Ref<engine::ui::Label> _titletagLabel;
    engine::Ref<engine::ui::Label> _clantagLabel;
    engine::Ref<engine::SceneObject> _separator;  // below the name, if more follows
    engine::Ref<engine::SceneObject> _top;        // over his head
    engine::Ref<engine::SceneObject> _voiceIcon;
    engine::Ref<engine::SceneObject> _drawIcon;  // he draws on the ground
    engine::Ref<ScreenAreaMask> _body;           // of the own player: nothing else shall lie there
    engine::Vec3 _baseClanLabelPos{0};
    engine::Rect _texts;  // where they are on the plate
};

// The names of all players in view, in the colour of how they stand to the own one.
class PlayerFloatingGroup : public UIBase {
public:
    void HideLocalPlayer() { _hideLocalPlayer = true; }
    static engine::Color GetPlayerColor(const PlayerBehavior& player, const engine::Color& defaultColor);

    void OnFirstFrame() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(PlayerFloatingGroup)

private:
    PlayerFloatingUIControl* GetWidget(const PlayerBehavior& player) const;
    void Refresh(PlayerBehavior& player);
    static void SetColor(PlayerFloatingUIControl& plate);
    void ShowVoice(bool isSpeaking) const;
    void RefreshColors();
    std::vector<PlayerFloatingUIControl*> ChooseShown() const;
    static void KeepApart(std::vector<PlayerFloatingUIControl*>& shown);

    engine::Ref<PlayerFloatingUIControl> _floatingUIBase;
    std::vector<engine::Ref<PlayerFloatingUIControl>> _floatingUIList;
    bool _hideLocalPlayer = false;
};
