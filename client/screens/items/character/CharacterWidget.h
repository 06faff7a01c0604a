#pragma once

#include <vector>

#include "engine/objects/Component.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Sprite;
class TextureWidget;
class Widget;
}
class KeyValueLabel;

// The player's card: his face, name, radio frequency and tribe, and how far he is to the next level.
class CharacterWidget : public engine::Component {
public:
    void OnFirstFrame() override;
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(CharacterWidget)

private:
    void Refresh();
    void SetExp(int level, int current, int currentMax);

    engine::Ref<engine::ui::TextureWidget> _portrait;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _radioLabel;
    engine::Ref<engine::ui::Label> _expLabel;
    engine::Ref<engine::ui::Sprite> _expGauge;
    engine::Ref<engine::SceneObject> _clanWidget;
    engine::Ref<engine::ui::Label> _clanLabel;
};

// What the player is good at, in short: three values for fights and the eight basic abilities.
class AbilityWidget : public engine::Component {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void UpdateLayout();

    REFLECTED_COMPONENT(AbilityWidget)

private:
    void Refresh();

    std::vector<engine::Ref<engine::ui::Label>> _combatNames;  // one for each value
    std::vector<engine::Ref<engine::ui::Label>> _combatValues;
    engine::Ref<engine::ui::Widget> _abilityWidget;
    engine::Ref<KeyValueLabel> _abilityLabel;
    ListObjectPool<KeyValueLabel> _abilityLabels;
};
