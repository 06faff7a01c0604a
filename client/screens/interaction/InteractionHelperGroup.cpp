/*
 * Floats a label over the things around the player while the search button is on. RefreshHelpers
 * compares what InteractionSystem finds with the labels that exist, once per period and whenever
 * the target changes. UpdateLabels runs every frame, finds room for the labels and moves their
 * alpha. The two meet in IsShow: hiding only takes that flag down, and UpdateLabels removes the
 * label once it has faded. The state of the button is kept in the preferences.
 */
#include "interaction/InteractionHelperGroup.h"

#include <algorithm>
#include <memory>
#include <vector>

#include <glm/geometric.hpp>

#include "core/Preferences.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "input/UITouches.h"
#include "interaction/InteractionHelperLabel.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "player/PlayerBehavior.h"
#include "player/riding/Driver.h"
#include "player/riding/VehicleBase.h"
#include "render/MainCamera.h"
#include "social/PartySystem.h"
#include "ui/ScreenAreaManager.h"
#include "uikit/AnimationWidget.h"
#include "uikit/Selectable.h"

using engine::SceneObject;
using engine::Time;
using engine::Vec2;

REFLECT_COMPONENT(InteractionHelperGroup, UIBase, FIELDS(_searchButton, _baseHelper, _refreshPeriod), CALLS())

namespace {
constexpr const char* SettingKey = "show_interaction_helper";
constexpr float AppearSpeed = 800;  // what is so far away needs a second to appear
constexpr float FadeTime = 0.3f;
constexpr float PickedScale = 1.2f;
}

void InteractionHelperGroup::OnFirstFrame() {
    _helpers.SetBase(_baseHelper);
    _helpers.Init([this](InteractionHelperLabel& label) {
        label.Clicked.Add(*this, [this, &label] { OnClickHelperLabel(label); });
        UITouches::LetThrough(label.Object());
    });
    _helpers.Clear();
    _searchButton->Clicked.Add(*this, [this] { _isShow ? Hide() : Show(); });
    _besideToDos.Follow(*this, _searchButton->Object());
    // The new target should lose its label and the former one get its own back at once, not only
    // when the period is over.
    InteractionSystem::Instance().InteractionTargetSelected.Add(*this, [this](const InteractionObject*) {
        if (_isShow)
            RefreshHelpers();
    });
    Logic::PartySystem::Instance().MembersUpdated.Add(*this, [this] {
        for (InteractionHelperLabel* label : _helpers)
            label->UpdateContents();
    });
    if (Preferences::GetInt(SettingKey) == 1)
        Show();
}

void InteractionHelperGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    _besideToDos.OnScreenResized();
}

void InteractionHelperGroup::Show() {
    SetShow(true);
    RefreshHelpers();
}

void InteractionHelperGroup::Hide() {
    SetShow(false);
    for (InteractionHelperLabel* label : _helpers)
        label->IsShow = false;
}

void InteractionHelperGroup::SetShow(bool isShow) {
    _isShow = isShow;
    _searchButton->SetSelected(isShow);
    if (auto* button = AnimationWidget::Get(_searchButton->Object(), 0.2f, 0, false))
        button->SetScale(engine::Vec3(isShow ? PickedScale : 1));
    Preferences::SetInt(SettingKey, isShow ? 1 : 0);
}

void InteractionHelperGroup::OnLateFrame() {
    if (_isShow && _refreshAt < Time::Now)
        RefreshHelpers();
    // Runs even when switched off, since Hide leaves it to this call to fade the labels and remove
    // them.
    UpdateLabels();
}

void InteractionHelperGroup::RefreshHelpers() {
    // Set before the player is looked for, so without one the next try also waits for a whole
    // period.
    _refreshAt = Time::Now + _refreshPeriod;
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!player)
        return;
    InteractionSystem::Objects objects;
    InteractionSystem::SearchMovableObjects(objects);
    InteractionSystem::SearchPropObjects(objects);
    // Neither what has its menu open nor what he rides.
    const auto& target = InteractionSystem::Instance().Target;
    const VehicleBase* vehicle = player->IsRiding() ? player->Driver()->Vehicle() : nullptr;
    std::erase_if(objects, [&](const SceneObject* object) {
        return (target && object == target->Target()) || (vehicle && object == &vehicle->Object());
    });
    for (InteractionHelperLabel* label : _helpers) {
        // The erase does two things: it tells whether the label's thing is still around, and it
        // takes it off the list, so that what remains has no label yet. With A and B found and
        // labels on B and C, B stays, C begins to fade and A alone gets a new label. A label still
        // fading is taken up again if its thing comes back.
        label->IsShow = std::erase(objects, label->Target()) > 0;
        if (label->IsShow && label->Target()->Get<CharacterBehavior>())
            label->UpdateContents();  // who was alive may be dead by now
    }
    for (SceneObject* object : objects) {
        InteractionHelperLabel& label = *_helpers.Add();
        const float distance = glm::distance(player->CurrentPosition(), object->Place().Position());
        // In alpha per second: at a distance of 400 it is 2, full after half a second; at 1600 it
        // is 0.5, full after two. A distance of 0 can't be divided by and gives 0, which
        // UpdateLabels takes for "at once".
        label.TweenAlphaDelta = distance > 0 ? AppearSpeed / distance : 0;
        label.IsShow = true;
        label.Widget()->SetAlpha(0);
        label.Set(*object);
    }
}

void InteractionHelperGroup::UpdateLabels() {
    if (!MainCamera::HasInstance())
        return;
    // Must come first, as it sets HasRoom, by which the speeds below are chosen.
    ArrangeLabels();
    // Backwards, so that a removal does not shift the entries still to come.
    for (int i = _helpers.Count() - 1; i >= 0; --i) {
        InteractionHelperLabel& label = *_helpers[i];
        // Fading out takes 0.3 seconds from full, however far the thing is. A TweenAlphaDelta of 2
        // adds 0.04 in a frame of 0.02 seconds; 1 / Delta times Delta adds 1 and fills the label
        // in one frame.
        const float speed = !label.IsShow || !label.HasRoom ? -1 / FadeTime
                            : label.TweenAlphaDelta > 0     ? label.TweenAlphaDelta
                                                            : 1 / Time::Delta;
        const float alpha = std::clamp(label.Widget()->Alpha() + speed * Time::Delta, 0.0f, 1.0f);
        label.Widget()->SetAlpha(alpha);
        // A label that only lacks room stays in the list though it can't be seen, and fades in
        // again when there is room.
        if (!label.IsShow && alpha <= 0)
            _helpers.Remove(i);
    }
}

// Those below come first: the others move up.
void InteractionHelperGroup::ArrangeLabels() {
    constexpr float Reach = 70;  // farther away a name would seem to belong to something else
    std::vector<std::pair<Vec2, InteractionHelperLabel*>> labels;
    for (InteractionHelperLabel* label : _helpers)
        labels.emplace_back(label->WishedPlace(), label);
    // Stable, so labels of equal height keep their order and don't change places from frame to
    // frame.
    std::ranges::stable_sort(labels, {}, [](const auto& label) { return label.first.y; });
    for (const auto& [wished, label] : labels)
        label->HasRoom = label->Object().Get<ScreenAreaMask>()->Settle(wished, Reach);
}

void InteractionHelperGroup::OnClickHelperLabel(const InteractionHelperLabel& label) {
    // The thing may have vanished while its label was still fading; the tap then does nothing.
    if (SceneObject* target = label.Target())
        InteractionSystem::Instance().SetInteractionTarget(std::make_shared<InteractionObject>(*target));
}
