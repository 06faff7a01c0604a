/*
 * Declares the buttons over usable objects in the prologue, in three layers. The group picks the
 * objects and knows the reasons to hide them, the control turns that list into buttons, and each
 * button handles its own icon, glow and cuts. Targets are passed down as shared pointers, and
 * clicks come back up through InteractionClicked.
 */
#pragma once

#include <deque>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/ui/TouchHandler.h"
#include "interaction/InteractionObject.h"
#include "ui/UIBase.h"

namespace engine::ui {
class Sprite;
class Widget;
}
class UISliceSprite;

// IconMeta entries are looked up by these values.
enum class InteractionIconType { Default, Animal, Prop, PrologueCharacter, Special };
REFLECTED_ENUM(InteractionIconType)

// A button over something that can be used.
class PrologueInteractionButton : public engine::Component {
public:
    // Shared, so a button that fades out can still ask for its place after the group has dropped
    // the object.
    std::shared_ptr<InteractionObject> InteractionTarget;
    bool Valid = false;      // still wanted
    bool TouchFlag = false;  // a touch has chosen it in this round
    // The last move as old place minus new place; zero when it stood still.
    engine::Vec3 PosDiff{0};

    // Also works out the icon type, so Type() is right only after this call.
    void Set(std::shared_ptr<InteractionObject> target);
    InteractionIconType Type() const { return _type; }
    void SetPosition(const engine::Vec3& position);
    void FadeTo(float from, float to, float duration);
    engine::ui::Sprite& Icon() const;
    UISliceSprite& SliceSprite();
    // The dot is measured from the centre of this button and marks the middle between the two.
    void AddConflict(const PrologueInteractionButton& other, engine::Vec2 dot);
    void ClearConflict();
    void SetGradation(bool isOn);

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(PrologueInteractionButton)

private:
    engine::Ref<engine::ui::Sprite> _interactionIcon;
    float _speed = 2;  // seconds a turn of the glow takes
    // Share of the colour left on the side opposite the glow.
    float _hideRatio = 0.4f;
    engine::Ref<UISliceSprite> _sliceSprite;
    InteractionIconType _type = InteractionIconType::Default;
    bool _isGradationIcon = false;
    // The slice held for each neighbour, so it can be removed when that neighbour moves. The
    // pointers serve only as keys.
    std::map<const PrologueInteractionButton*, engine::Vec2> _conflictDictionary;
};

// Keeps the buttons over their objects, and cuts those that overlap.
class PrologueInteractionButtonControl : public engine::Component {
public:
    using Targets = std::vector<std::shared_ptr<InteractionObject>>;
    struct IconMeta {
        InteractionIconType Type{};
        std::string Sprite;
        engine::Color Color;
        int Depth = 0;
        float Scale = 1;
        REFLECTED
    };
    // Reports the tap only; nothing is selected until SelectAnimation is called.
    engine::Signal<std::shared_ptr<InteractionObject>> InteractionClicked;

    // Expects the full list each time: whatever is missing from it fades out.
    void SetInteractionButtons(const Targets& targets);
    // Does nothing when the object has no button.
    void SelectAnimation(const InteractionObject& target);
    void UnselectAnimation();

    void OnCreate() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(PrologueInteractionButtonControl)

private:
    PrologueInteractionButton* FindInteractionButton(const InteractionObject& target) const;
    PrologueInteractionButton& InteractionButton_Pop();
    void InteractionButton_Push(PrologueInteractionButton& button);
    void Show(PrologueInteractionButton& button, std::shared_ptr<InteractionObject> target);
    void RemoveInteractionButton();
    void RemoveFinished();
    void HideConflictArea(PrologueInteractionButton& first, PrologueInteractionButton& second) const;
    void ClickInteractionButton();
    const IconMeta& MetaOf(InteractionIconType type) const;

    using Buttons = std::vector<engine::Ref<PrologueInteractionButton>>;
    // The pattern for all clones. It also gives them their parent and base size, and sets the
    // touch radius.
    engine::Ref<PrologueInteractionButton> _interactionButton;
    std::vector<IconMeta> _interactionIconMetaList;
    // A button wanders through these in turn: shown, fading out, spare, and then shown again. Only
    // the first list takes touches.
    Buttons _interactionButtons, _waitRemoveObject, _interactionButtonPool;
    // Null when nothing is selected; this button glows and is never cut.
    engine::Ref<PrologueInteractionButton> _selectedButton;
};

// In the prologue, things that can be used have a button over them. Several reasons can hide the buttons, each under a
// key of its own.
class PrologueInteractionButtonGroup : public UIBase {
public:
    static inline bool CanInteraction = false;  // with things; before, only with the travellers

    static void ShowInteractionButton(const std::string& key, bool show);
    static void HideInteractionButton();
    static void RefreshInteractions(bool reset);
    static void ClearInteractions();

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(PrologueInteractionButtonGroup)

private:
    static PrologueInteractionButtonGroup* Find();
    void Show(const std::string& key, bool show);
    bool IsInteractionButtonVisible() const;
    void SearchInteractionObjects();
    void Clear();
    void OnTargetSelected(const InteractionObject* target);

    engine::Ref<PrologueInteractionButtonControl> _buttonControl;
    // A second way to hide, beside the keys; both must be clear for the buttons to count as
    // visible.
    bool _interactionButtonHideFlag = false;
    // A set, so giving the same reason twice still needs only one call to lift it.
    std::set<std::string> _interactionButtonHideList;
    // Follows the InteractionSystem and not the taps, so it is also right when something else
    // changes the target.
    engine::Ref<engine::SceneObject> _selectedObject;
    PrologueInteractionButtonControl::Targets _objects;
    // Game time of the next search; 0 means that none is planned.
    float _interactionTargetSearchAt = 0;
};

// How touches work in the prologue: the raptor offers nothing but a fight.
struct PrologueInteractionExtension {
    static void MakePrologueMode();
    static void UndoPrologueMode();
    static void AdjustActionButtonPosition();
};
