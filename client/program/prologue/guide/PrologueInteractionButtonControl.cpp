/*
 * Draws a round button over each usable object near the player, and lets a touch pick one of them.
 * SetInteractionButtons takes the wanted targets, reuses or clones buttons for the new ones and
 * lets the rest fade out before they return to a pool. After that, OnLateFrame moves the buttons
 * to the screen places of their targets and cuts neighbours of the same type apart with slices. A
 * touch on a button leads to ClickInteractionButton, which picks by distance and reports through
 * InteractionClicked. The choice itself comes back from outside through SelectAnimation and
 * UnselectAnimation.
 */
#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

#include <glm/geometric.hpp>

#include "core/KUtility.h"
#include "engine/app/Time.h"
#include "engine/input/FrameInput.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "input/UITouches.h"
#include "prologue/guide/PrologueInteractionButtonGroup.h"
#include "render/MainCamera.h"
#include "ui/UISliceSprite.h"
#include "ui/UIUtility.h"

using engine::Color;
using engine::Vec2;
using engine::Vec3;

REFLECT_ENUM(InteractionIconType, Default, Animal, Prop, PrologueCharacter, Special)
REFLECT(PrologueInteractionButtonControl::IconMeta, Type, Sprite, Color, Depth, Scale)
REFLECT_COMPONENT(PrologueInteractionButton, engine::Component, FIELDS(_interactionIcon, _speed, _hideRatio), CALLS())
REFLECT_COMPONENT(PrologueInteractionButtonControl, engine::Component,
                  FIELDS(_interactionButton, _interactionIconMetaList), CALLS())

namespace {
// Both kinds of prop share one icon type. An object type without a case of its own gets Default,
// so a new one needs a case here before it can have its own icon.
InteractionIconType IconTypeOf(const InteractionObject& target) {
    switch (target.ObjectType()) {
        case InteractionObject::Type::Animal:
            return InteractionIconType::Animal;
        case InteractionObject::Type::Prop:
        case InteractionObject::Type::PropSelectableByClient:
            return InteractionIconType::Prop;
        case InteractionObject::Type::PrologueSelectCharacter:
            return InteractionIconType::PrologueCharacter;
        default:
            return InteractionIconType::Default;
    }
}

// Alpha is scaled too, so the dimmed side also grows more transparent.
Color Dimmed(const Color& color, float ratio) {
    return {color.R * ratio, color.G * ratio, color.B * ratio, color.A * ratio};
}
}

engine::ui::Sprite& PrologueInteractionButton::Icon() const {
    return *_interactionIcon;
}

void PrologueInteractionButton::OnFirstFrame() {
    // Recolours the vertices of the icon after it is filled, so that a bright spot seems to run
    // around it. Vertex angles are taken around the local origin of the sprite.
    _interactionIcon->PostFill.Add(*this, [this](engine::ui::Widget*, int, engine::ui::Verts& verts, engine::ui::Uvs&,
                                                 engine::ui::Colors& colors) {
        if (!_isGradationIcon)
            return;
        constexpr float Turn = 2 * std::numbers::pi_v<float>;
        // The bright angle goes from 0 to a full turn once in _speed seconds: with 2, it stands at
        // half a turn after 1 second.
        const float bright = std::fmod(engine::Time::Now * Turn / _speed, Turn);
        for (std::size_t i = 0; i < verts.size() && i < colors.size(); ++i) {
            // atan2 gives -pi to pi; adding a turn before fmod brings it into the same 0 to 2 pi
            // range as the bright angle.
            const float angle = std::fmod(std::atan2(verts[i].y, verts[i].x) + Turn, Turn);
            // The shorter way round the circle. Angles of 0.1 and 6.2 differ by 6.1, but are
            // really only about 0.18 apart.
            const float way = std::min(std::abs(angle - bright), Turn - std::abs(angle - bright));
            const float ratio = way / std::numbers::pi_v<float>;
            // Squaring keeps the glow wide. With _hideRatio 0.4, a vertex opposite the bright
            // angle keeps 0.4 of its colour, and one a quarter turn away keeps 0.85, since 0.5
            // squared mixes in a quarter of the dimmed colour.
            colors[i] = engine::ui::Mix(colors[i], Dimmed(colors[i], _hideRatio), ratio * ratio);
        }
    });
}

void PrologueInteractionButton::OnFrame() {
    // The glow depends on the time, so the icon must be marked in each frame while it is on.
    if (_isGradationIcon)
        _interactionIcon->MarkChanged();
}

void PrologueInteractionButton::Set(std::shared_ptr<InteractionObject> target) {
    _type = IconTypeOf(*target);
    InteractionTarget = std::move(target);
}

void PrologueInteractionButton::SetPosition(const Vec3& position) {
    // Old place minus new place, so this must be read before the move. OnLateFrame compares it
    // between buttons to see whether they moved against each other.
    PosDiff = Place().LocalPosition() - position;
    Place().SetLocalPosition(position);
}

void PrologueInteractionButton::FadeTo(float from, float to, float duration) {
    auto& tween = engine::ui::TweenAlpha::Begin(_interactionIcon->Object(), duration, to);
    tween.From = from;
}

void PrologueInteractionButton::SetGradation(bool isOn) {
    _isGradationIcon = isOn;
    // Marked here as well, because OnFrame stops marking once the glow is off and the last glowing
    // colours would stay.
    _interactionIcon->MarkChanged();
}

// Made on first use and kept, so callers need not care which of them comes first.
UISliceSprite& PrologueInteractionButton::SliceSprite() {
    if (!_sliceSprite) {
        _sliceSprite = &Object().GetOrAdd<UISliceSprite>();
        _sliceSprite->SetTarget(_interactionIcon);
    }
    return *_sliceSprite;
}

// Keeps at most one slice for each neighbour. The same dot again changes nothing, and a new dot
// replaces the old slice, so cuts do not pile up while the buttons move.
void PrologueInteractionButton::AddConflict(const PrologueInteractionButton& other, Vec2 dot) {
    const auto known = _conflictDictionary.find(&other);
    if (known != _conflictDictionary.end()) {
        if (known->second == dot)
            return;
        SliceSprite().RemoveSlice(known->second);
        _conflictDictionary.erase(known);
    }
    // Only an accepted slice is remembered; a refused one can be tried again on the next call.
    if (SliceSprite().AddSlice(dot))
        _conflictDictionary[&other] = dot;
}

void PrologueInteractionButton::ClearConflict() {
    SliceSprite().ClearSlices();
    _conflictDictionary.clear();
}

void PrologueInteractionButtonControl::OnCreate() {
    // The button set in the data serves only as a pattern for clones, so it is never shown itself.
    _interactionButton->Object().SetActive(false);
}

// Takes the first entry of that type. A type missing from the list gets the defaults of IconMeta,
// and the static object keeps the returned reference valid.
const PrologueInteractionButtonControl::IconMeta& PrologueInteractionButtonControl::MetaOf(
    InteractionIconType type) const {
    static const IconMeta Plain;
    const auto found = std::ranges::find(_interactionIconMetaList, type, &IconMeta::Type);
    return found == _interactionIconMetaList.end() ? Plain : *found;
}

PrologueInteractionButton* PrologueInteractionButtonControl::FindInteractionButton(
    const InteractionObject& target) const {
    const auto found = std::ranges::find_if(_interactionButtons, [&](const auto& button) {
        // Compares the scene objects and not the wrappers, since a new search can wrap the same
        // object again. The target is never null here, because Show sets it before a button enters
        // the list.
        return button->InteractionTarget->Target() == target.Target();
    });
    return found == _interactionButtons.end() ? nullptr : found->Get();
}

PrologueInteractionButton& PrologueInteractionButtonControl::InteractionButton_Pop() {
    if (!_interactionButtonPool.empty()) {
        PrologueInteractionButton& spare = *_interactionButtonPool.back();
        _interactionButtonPool.pop_back();
        // Cuts from its last use would otherwise show at the new place.
        spare.ClearConflict();
        spare.Object().SetActive(true);
        return spare;
    }
    auto& made = *KUtility::Instantiate<PrologueInteractionButton>(&_interactionButton->Object(),
                                                                   _interactionButton->Object().Parent());
    made.Object().SetActive(true);
    // Connected only when a button is made, so one that comes back from the pool does not answer a
    // click twice. The handler ignores which button was hit, as ClickInteractionButton decides by
    // position.
    engine::ui::EventListener::Get(made.Object()).Clicked.Add(*this, [this](engine::SceneObject*) {
        ClickInteractionButton();
    });
    UITouches::LetThrough(made.Object());
    return made;
}

void PrologueInteractionButtonControl::InteractionButton_Push(PrologueInteractionButton& button) {
    button.ClearConflict();
    button.SetGradation(false);
    button.Object().SetActive(false);
    // A pooled button may soon stand for another object, so it must not stay the selected one.
    if (_selectedButton == &button)
        _selectedButton = nullptr;
    _interactionButtonPool.emplace_back(&button);
}

void PrologueInteractionButtonControl::Show(PrologueInteractionButton& button,
                                            std::shared_ptr<InteractionObject> target) {
    constexpr float Farthest = 1000, LongestFade = 3, ShortestFade = 0.2f;
    // Near things appear first: the fade takes 0.2 seconds at distance 0, 1.7 at 500 and 3.2 from
    // 1000 on. The distance must be read before target is moved from.
    const float ratio = std::min(target->Distance() / Farthest, 1.0f);
    button.Set(std::move(target));
    const IconMeta& meta = MetaOf(button.Type());
    engine::ui::Sprite& icon = button.Icon();
    const engine::ui::Sprite& pattern = _interactionButton->Icon();
    Color color = meta.Color;
    // The colour from the list must not touch the alpha, which belongs to the fade.
    color.A = icon.Color().A;
    icon.SetColor(color);
    icon.SetSpriteName(meta.Sprite);
    icon.SetDepth(meta.Depth);
    // Measured from the pattern and not from the icon itself, otherwise a reused button would be
    // scaled again on each use.
    icon.SetWidth(static_cast<int>(meta.Scale * static_cast<float>(pattern.Width())));
    icon.SetHeight(static_cast<int>(meta.Scale * static_cast<float>(pattern.Height())));
    button.FadeTo(0, 1, ratio * LongestFade + ShortestFade);
}

void PrologueInteractionButtonControl::SetInteractionButtons(const Targets& targets) {
    // Mark and sweep: all flags drop, the wanted targets raise theirs again, and what is still
    // down leaves the list.
    for (const auto& button : _interactionButtons)
        button->Valid = false;
    for (const auto& target : targets) {
        PrologueInteractionButton* button = FindInteractionButton(*target);
        if (!button) {
            button = &InteractionButton_Pop();
            Show(*button, target);
            _interactionButtons.emplace_back(button);
        }
        button->Valid = true;
        // A new list of targets also starts a new round of touches, even for buttons that stay.
        button->TouchFlag = false;
    }
    // Runs backwards, so erasing an entry does not shift those still to be looked at.
    for (std::size_t i = _interactionButtons.size(); i-- > 0;)
        if (!_interactionButtons[i]->Valid) {
            _waitRemoveObject.push_back(_interactionButtons[i]);
            _interactionButtons.erase(_interactionButtons.begin() + static_cast<std::ptrdiff_t>(i));
        }
    RemoveInteractionButton();
}

void PrologueInteractionButtonControl::RemoveInteractionButton() {
    constexpr float FadeTime = 0.5f, RemovedAfter = 0.6f;
    if (_waitRemoveObject.empty())
        return;
    // Starts from the current alpha, so a button still fading in does not flash up to full first.
    for (const auto& button : _waitRemoveObject)
        button->FadeTo(button->Icon().Color().A, 0, FadeTime);
    KUtility::DelayedCall(
        *this, [this] { RemoveFinished(); }, RemovedAfter);
}

void PrologueInteractionButtonControl::RemoveFinished() {
    // The list is emptied before the buttons are pushed, so a later timer cannot put the same
    // button into the pool twice.
    for (const auto& button : std::exchange(_waitRemoveObject, {}))
        InteractionButton_Push(*button);
}

// The nearest button under the finger that this round has not chosen yet; where all have had their turn, a new round
// begins.
void PrologueInteractionButtonControl::ClickInteractionButton() {
    // Clones share the parent of the pattern, so in its space the finger can be compared with
    // their local positions.
    const Vec3 finger = MainCamera::ScreenPosToUIPos(Vec3(engine::CurrentInput().MousePosition, 0),
                                                     _interactionButton->Object().Parent());
    const float reach = static_cast<float>(_interactionButton->Icon().Width());
    PrologueInteractionButton* chosen = nullptr;
    float best = std::numeric_limits<float>::max();
    for (const auto& button : _interactionButtons) {
        const float distance = glm::distance(Vec2(button->Place().LocalPosition()), Vec2(finger));
        // A button not yet chosen beats a chosen one at any distance; between equals the nearer
        // wins. With A nearer than B, two taps on the same spot give A and then B, and a third
        // gives A and clears the flags.
        const bool isBetter = !chosen || (chosen->TouchFlag && !button->TouchFlag) ||
                              (chosen->TouchFlag == button->TouchFlag && distance < best);
        if (distance < reach && isBetter) {
            chosen = button;
            best = distance;
        }
    }
    if (!chosen)
        return;
    if (chosen->TouchFlag)
        for (const auto& button : _interactionButtons)
            button->TouchFlag = false;
    else
        chosen->TouchFlag = true;
    InteractionClicked(chosen->InteractionTarget);
}

void PrologueInteractionButtonControl::SelectAnimation(const InteractionObject& target) {
    PrologueInteractionButton* button = FindInteractionButton(target);
    if (!button)
        return;
    // Ends any fade at full alpha, so a button chosen while it appears is fully visible at once.
    button->FadeTo(1, 1, 0);
    button->ClearConflict();
    button->SetGradation(true);
    _selectedButton = button;
}

void PrologueInteractionButtonControl::UnselectAnimation() {
    if (!_selectedButton)
        return;
    Color color = MetaOf(_selectedButton->Type()).Color;
    // Only the colour goes back to that of the type; the alpha stays as it is.
    color.A = _selectedButton->Icon().Color().A;
    _selectedButton->Icon().SetColor(color);
    _selectedButton->SetGradation(false);
    _selectedButton = nullptr;
}

void PrologueInteractionButtonControl::OnLateFrame() {
    Buttons all = _interactionButtons;
    // Buttons that fade out still follow their objects.
    all.insert(all.end(), _waitRemoveObject.begin(), _waitRemoveObject.end());
    // Without a scene object there is no place to follow, so such a button stays where it last
    // was.
    std::erase_if(all, [](const auto& button) { return !button->InteractionTarget->Target(); });
    for (const auto& button : all) {
        constexpr Vec3 ToFeet{0, -125, 0};  // from there it points at him and hides nobody
        const Vec3 place = button->InteractionTarget->Position();
        const bool isPerson = button->Type() == InteractionIconType::PrologueCharacter;
        button->SetPosition(MainCamera::WorldToUIPos(isPerson ? place + ToFeet : place));
    }
    for (std::size_t i = 0; i < all.size(); ++i)
        for (std::size_t j = i + 1; j < all.size(); ++j)
            if (all[i]->PosDiff != all[j]->PosDiff && all[i]->Type() == all[j]->Type())
                HideConflictArea(*all[i], *all[j]);
    for (const auto& button : all)
        button->SliceSprite().Refresh();
}

// Both end half-way between them; the chosen one stays whole.
void PrologueInteractionButtonControl::HideConflictArea(PrologueInteractionButton& first,
                                                        PrologueInteractionButton& second) const {
    // Each dot counts from the centre of its own button. With the first at (0, 0) and the second
    // at (60, 0), the first gets (30, 0) and the second (-30, 0), which is the same point on
    // screen.
    const Vec2 half = Vec2(second.Place().LocalPosition() - first.Place().LocalPosition()) * 0.5f;
    if (_selectedButton != &first)
        first.AddConflict(second, half);
    if (_selectedButton != &second)
        second.AddConflict(first, -half);
}
