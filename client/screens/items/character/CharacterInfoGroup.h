/*
 * Declares the character window, whose layout and flag label are private and refreshed on opening.
 * The two static selectors need no open window, so other screens can use them with a callback of
 * their own.
 */
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "ui/UIBase.h"

namespace engine::ui {
class Label;
}
class AbilityWidget;
class EquipWidget;
class RectLayoutComponent;
class Selectable;
class UITitleWidget;

// Who the player is, what he can do, and what he wears.
class CharacterInfoGroup : public UIBase {
public:
    std::string_view UriAttribute() const override { return "Character"; }

    // Dereferences without a test, so it may be called only once the component's fields have been
    // filled.
    EquipWidget& Equip() const { return *_equip; }

    static void ShowTitleSelector(std::function<void(const std::string&)> onConfirmed);    // an empty id for none
    static void SetHonorFlagSelector(std::function<void(const std::string&)> onSelected);  // likewise

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(CharacterInfoGroup)

protected:
    bool TryOpen() override;
    void OnScreenResized() override;

private:
    void UpdateLayout();
    void SetHonorFlag(std::string_view id);

    // The names from here on are repeated in the FIELDS of REFLECT_COMPONENT, so one that is
    // renamed, added or removed must be changed there too.
    engine::Ref<UITitleWidget> _titleWidget;
    engine::Ref<RectLayoutComponent> _areas;
    engine::Ref<EquipWidget> _equip;
    engine::Ref<AbilityWidget> _abilityWidget;
    engine::Ref<engine::SceneObject> _openProfileTouchBox;
    engine::Ref<engine::SceneObject> _openClanUITouchBox;
    engine::Ref<engine::SceneObject> _openAbilityUITouchBox;
    engine::Ref<Selectable> _honorFlagSelector;
    engine::Ref<engine::ui::Label> _honorFlagLabel;
};
