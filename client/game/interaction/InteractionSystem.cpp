/*
 * Leads the player from a tap on a thing to the deed. SetInteractionTarget makes it the target
 * and, where the client cannot deal with it alone, asks the server; the answer stays in
 * LastTouched, from which RefreshInteractionMenu builds the menu. A chosen entry passes through
 * SelectInteractionMenu, which sees to dismounting, and DoInteraction, which walks there, to
 * Execute, which calls the handler of the verb. Answers and walks take time and listeners may
 * change the target, so several steps check it again.
 */
#include "interaction/InteractionSystem.h"

#include <algorithm>

#include "core/Enums.h"
#include "core/KUtility.h"
#include "core/Session.h"
#include "engine/app/Time.h"
#include "engine/log/Log.h"
#include "engine/log/Missing.h"
#include "engine/objects/SceneObject.h"
#include "engine/text/Concat.h"
#include "interaction/GatheringSystem.h"
#include "interaction/InteractionObject.h"
#include "interaction/SelectableObject.h"
#include "items/ItemData.h"
#include "messages/world/WarpholeSearch.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/riding/Driver.h"
#include "player/riding/VehicleBase.h"
#include "progression/StatisticsSystem.h"
#include "render/CameraController.h"
#include "text/T.h"
#include "ui/PlayerText.h"
#include "ui/UIManager.h"
#include "ui/UISound.h"
#include "uikit/LoadingRingWidget.h"
#include "uikit/PopupGroup.h"

using engine::SceneObject;
using engine::Time;
using L10N::T;

namespace {
LoadingRingWidget* LoadingRing() {
    PopupGroup* popups = UIManager::Popup();
    return popups ? popups->LoadingRing() : nullptr;
}

SelectableObject* SelectableOf(const InteractionObject& target) {
    return target.Target() ? target.Target()->Get<SelectableObject>() : nullptr;
}

std::vector<void (*)(InteractionSystem&)>& AllVerbs() {
    // A static inside a function is made at its first use, so Verbs objects can register even
    // before main, in whatever order their files are initialised.
    static std::vector<void (*)(InteractionSystem&)> all;
    return all;
}

Driver* LocalDriver() {
    PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    return player ? player->Driver() : nullptr;
}
}

InteractionSystem::Verbs::Verbs(void (*add)(InteractionSystem&)) {
    AllVerbs().push_back(add);
}

void InteractionSystem::OnCreate() {
    for (const auto add : AllVerbs())
        add(*this);
    Session::AddOnReady(*this, &InteractionSystem::AskForLastSearch);
}

void InteractionSystem::AskForLastSearch() {
    Connections::Frontend()
        .Send(Messages::GetLastSearchedTime{})
        .On<Messages::LastSearchedTime>(
            *this, [this](const Messages::LastSearchedTime& message) { WarpholeSearchedAt.Set(message.SearchedAt); });
}

void InteractionSystem::OnFrame() {
    if (!Target)
        return;
    // A valid time of 0 means that the answer does not expire. SendTouchMsg sets it back to 0, so
    // an expired answer is asked for once and not in every frame.
    if (!Target->IsValid() || Target->Distance() > MaxTargetDistance)
        SetInteractionTarget(nullptr);
    else if (_touchedValidTime > 0 && _touchedValidTime < Time::Now)
        SendTouchMsg();
}

void InteractionSystem::ToggleIgnoreInteraction(IgnoreInteractionFlags flag, bool isOn) {
    // Several reasons can hold at once, and each clears only its own bits: with bits 1 and 4 set,
    // clearing 1 leaves 4, and targets are still ignored.
    _ignoreInteraction = isOn ? _ignoreInteraction | flag : _ignoreInteraction & ~flag;
}

// False when a listener has chosen another target.
bool InteractionSystem::Choose(const std::shared_ptr<InteractionObject>& target) {
    // Set before the signal, so that a listener's choice of another target is not overwritten; the
    // comparison at the end notices it.
    Target = target;
    _touchedValidTime = 0;
    if (target)
        LastInteractionTarget = target;
    InteractionTargetSelected(target.get());
    return Target == target;
}

void InteractionSystem::SetInteractionTarget(std::shared_ptr<InteractionObject> chosen) {
    if (_ignoreInteraction)
        return;
    _menuList.Reset();
    _targetChanged = chosen != nullptr;
    if (!Choose(chosen))
        return;
    if (!chosen) {
        _menuList.Apply();
        return;
    }
    bool isConsumed = false;
    // Listeners can take the touch for themselves or choose another target; either way the rest
    // must not follow.
    PreTouchTarget(*chosen, isConsumed);
    if (isConsumed || Target != chosen)
        return;
    UISound::PlayClick(UISound::ClickType::InteractionTarget);
    // A selectable object deals with the touch itself, and a vehicle fills the menu on the client.
    // For the rest the server is asked, except for None.
    if (SelectableObject* selectable = SelectableOf(*chosen))
        selectable->InteractionTouched();
    else if (chosen->ObjectType() == InteractionObject::Type::Vehicle)
        VehicleTouched(*chosen->Target()->GetInChildren<VehicleBase>());
    else if (chosen->ObjectType() != InteractionObject::Type::None)
        SendTouchMsg();
}

void InteractionSystem::VehicleTouched(VehicleBase& vehicle) {
    constexpr float Delay = 0.1f;
    KUtility::DelayedCall(
        vehicle,
        [this, &vehicle] {
            _menuList.Reset();
            _menuList.Name = vehicle.Name();
            vehicle.AddInteractionMenus(_menuList);
            _menuList.Apply();
            constexpr float CameraTime = 0.3f;
            if (CameraController::Exist())
                CameraController::Instance()->Target(&vehicle.Object(), CameraTime, CameraEffects::Ease::Linear);
        },
        Delay);
}

void InteractionSystem::SendTouchMsg() {
    // Cleared before the answer is here, or OnFrame would send another Touch in each frame until
    // then.
    _touchedValidTime = 0;
    if (!Target)
        return;
    // An answer counts only for the target that was asked about.
    const auto isCurrent = [this, asked = std::weak_ptr(Target)] { return Target && asked.lock() == Target; };
    const auto replies = Connections::Frontend().Send(
        Messages::Touch{.EntityId = Target->EntityId, .Tile = Target->Tile, .EntityType = Target->EntityType});
    replies.On<Messages::Touched>(*this, [this, isCurrent](const Messages::Touched& message) {
        if (isCurrent())
            TouchedReceived(message);
    });
    replies.All(*this, [](const R7Network::Packet&) {
        // The ring may serve something else by now, so it is hidden only while it is in the mode
        // for targets.
        if (LoadingRingWidget* ring = LoadingRing();
            ring && ring->AttachMode() == LoadingRingWidget::Mode::InteractionTarget)
            ring->Hide();
    });
    if (LoadingRingWidget* ring = LoadingRing())
        ring->AttachToInteractionTarget([] {
            const auto& target = Instance().Target;
            return target ? std::optional(target->Position()) : std::nullopt;
        });
}

void InteractionSystem::TouchedReceived(const Messages::Touched& message) {
    // Stored first, since RefreshInteractionMenu reads the answer from there and can so build the
    // menu again without asking.
    LastTouched = message;
    _touchedValidTime = TouchedValidTime(message);
    Target->EntityId = message.EntityId;
    RefreshInteractionMenu();
}

// A workbench has other verbs when the next of its crafts is done.
float InteractionSystem::TouchedValidTime(const Messages::Touched& message) const {
    if (!message.Workbench)
        return 0;
    const double now = Connections::Frontend().GetPredictedServerTime();
    double next = 0;
    // Finds the earliest end that is still ahead. With a server time of 1000 and crafts ending at
    // 990, 1030 and 1012, the first is over and 1012 wins, so the answer expires 12 seconds from
    // now.
    for (const auto& crafting : message.Workbench->Craftings)
        if (const double end = crafting.Since + crafting.Duration; end > now && (next == 0 || end < next))
            next = end;
    // Subtracted as doubles before the cast, since a float would lose precision on a large server
    // time, then added to the local clock that OnFrame compares with.
    return next == 0 ? 0 : Time::Now + static_cast<float>(next - now);
}

void InteractionSystem::RefreshInteractionMenu() {
    if (!Target)
        return;
    // The first answer for a new target counts as a new menu; later ones leave ResetFrame as it
    // is.
    if (std::exchange(_targetChanged, false))
        _menuList.Reset();
    else
        _menuList.Clear();
    const Messages::Touched& touched = LastTouched;
    for (int verb : touched.Interactions) {
        const auto action = static_cast<Interaction>(verb);
        // A verb without a handler is logged but still shown. Collect needs none because
        // GatheringSystem does it, and a selectable object takes the click itself.
        if (action != Interaction::Collect && !_handlers.contains(action) && !SelectableOf(*Target))
            engine::Log::Missing("handler of the verb", Utils::Enums<Interaction>::NameOf(action));
        _menuList.Add(InteractionMenuData(action));
    }
    // These have the same empty id as the entries above, so a verb in more than one list ends as
    // the last one says: disabled over allowed, denied over disabled.
    for (int verb : touched.DisabledInteractions)
        _menuList.Add(InteractionMenuData(static_cast<Interaction>(verb), true));
    for (int verb : touched.AccessDeniedInteractions)
        _menuList.Add(InteractionMenuData(static_cast<Interaction>(verb), true, true));
    // The item's id is part of the key, so Take entries for different items stand side by side
    // instead of replacing each other.
    if (touched.Dispenser)
        for (const Messages::Item& item : touched.Dispenser->Items)
            _menuList.Add(InteractionMenuData(Interaction::Take, Logic::Item::ItemData(item)));
    _menuList.Name = PlayerText(touched.EntityName);  // some give their things names
    if (touched.Level > 0 && !touched.Collectible.Generators.empty()) {
        const int above = touched.Level - StatisticsSystem::Instance().Level();
        _menuList.Name += '\n' + T::Format("{1}{0:lv:}[-]", touched.Level,
                                           UIManager::ColorBBCode(StatisticsSystem::RelativeLevelColor(above)));
    }
    GatheringSystem::Instance().SetCollectible(touched.Collectible, _menuList);
    PostTouched(_menuList, *Target);
    _menuList.Apply();

    // The first that is not empty wins: the id of the collectible, then the prototype, then the
    // entity type as text, such as "7". A player is "PC" whatever came before, and the kind may
    // stay empty.
    std::string kind = touched.Collectible.CollectibleId.value_or("");
    if (kind.empty())
        kind = touched.PrototypeId;
    if (kind.empty() && Target->EntityType > 0)
        kind = std::to_string(Target->EntityType);
    if (dynamic_cast<PlayerBehavior*>(Target->CharacterTarget()))
        kind = "PC";
    OnTouchItemSucceed(kind);
}

void InteractionSystem::ShowClientMenuList(SceneObject* object) {
    PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!object && player)
        object = &player->Object();
    const bool isDead = player && !player->IsAlive();  // he chooses how to live again, wherever he is
    if (!object || (_ignoreInteraction && !isDead))
        return;
    _targetChanged = false;  // no server knows this menu
    // Choose is called directly, since SetInteractionTarget would turn a dead player away while
    // interaction is ignored, and could send a Touch.
    if (Choose(std::make_shared<InteractionObject>(*object)))
        _menuList.Apply();
}

void InteractionSystem::SelectInteractionMenu(const InteractionMenuData& entry) {
    if (entry.AccessDenied)
        return UIManager::SystemMsg(T::_("땅의 주인이 허락하지 않은 일입니다."), 3);
    // Getting off may take time, so the entry is copied and the target held: by then the menu may
    // be another one, and the thing may no longer be valid.
    const auto proceed = [this, entry, target = Target] {
        if (target && target->IsValid())
            DoInteraction(entry, target);
    };
    if (InteractionData::IsRidableAction(entry.Action))
        proceed();
    else if (const Driver* driver = LocalDriver(); !driver || !driver->IsWaitForUnmountMotionFinish())
        VehicleBase::RequestUnmountIfRiding(true, proceed);
}

void InteractionSystem::DoInteraction(const InteractionMenuData& entry, std::shared_ptr<InteractionObject> target) {
    // GatheringSystem gets only the id and keeps its own queue, so neither _currentMenu nor
    // Executed comes into play here.
    if (entry.Action == Interaction::Collect) {
        GatheringSystem::Instance().Gathering(entry.Id);
        return;
    }
    const auto execute = [this, entry, target] { Execute(entry, *target); };
    const bool isNear = InteractionData::IsRangeInteractionMenuAction(entry.Action) ||
                        target->EntityId == Session::PlayerId || !PlayerController::HasInstance();
    if (isNear)
        return execute();
    constexpr float ArmsLength = 60;  // he stops before others, not inside them
    // A character with radii of 40 and 50 is reached from 50 + 60 = 110, a thing from its own
    // distance.
    const float reach = target->CalcInteractionDistance() + (target->CharacterTarget() ? ArmsLength : 0);
    PlayerController::Instance()->MoveToTarget(target->Target(), execute, {}, reach);
}

void InteractionSystem::Execute(const InteractionMenuData& entry, const InteractionObject& target) {
    // Handlers are given only the target, so the entry must be in place before the signal and the
    // call. A registered handler comes before the selectable object.
    _currentMenu = entry;
    Executed(entry.Action);
    const auto handler = _handlers.find(entry.Action);
    if (handler != _handlers.end())
        handler->second(target);
    else if (SelectableObject* selectable = SelectableOf(target))
        selectable->MenuClicked(entry);
    else if (!target.Target())
        engine::Log::Error(
            engine::Concat("Cannot find action method from ", Utils::Enums<Interaction>::NameOf(entry.Action)));
}

void InteractionSystem::DoNoneTargetAction(const InteractionMenuData& entry) {
    PlayerController* controller = PlayerController::HasInstance() ? PlayerController::Instance() : nullptr;
    if (controller && !InteractionData::IsMovingAction(entry.Action))
        controller->StopMove();
    // Combat mode is checked when the deed is due, since it may have begun while the player got
    // off or walked.
    const auto execute = [this, entry] {
        if (const PlayerBehavior* player = PlayerBehavior::LocalPlayer; !player || !player->IsCombatMode())
            Execute(entry, InteractionObject());
    };
    const Driver* driver = LocalDriver();
    const bool isRiding = driver && driver->IsRiding();
    constexpr float VehicleReach = 10;
    // What can be done while riding is done at once; other verbs wait for the dismount. On foot, a
    // verb for a vehicle first brings the player within 10 of it, and without a vehicle or a
    // controller nothing happens.
    if (isRiding && !InteractionData::IsRidableAction(entry.Action))
        VehicleBase::RequestUnmountIfRiding(true, execute);
    else if (isRiding || !InteractionData::IsVehicleAction(entry.Action))
        execute();
    else if (controller && driver && driver->Vehicle())
        controller->MoveToTarget(&driver->Vehicle()->Object(), execute, {}, VehicleReach);
}

void InteractionSystem::SearchWarpholes(std::function<void(const Messages::SearchedWarpholes&)> onSuccess) {
    Connections::Frontend()
        .Send(Messages::SearchWarpholes{})
        .On<Messages::SearchedWarpholes>(*this, [this, onSuccess](const Messages::SearchedWarpholes& message) {
            // The callback runs first and still finds the former time in WarpholeSearchedAt; the
            // new one is in the message.
            if (onSuccess)
                onSuccess(message);
            WarpholeSearchedAt.Set(message.SearchedAt);
        });
}

InteractionSystem::Actions InteractionSystem::GetContextActionList() const {
    Actions actions;
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!player || !player->IsAlive())
        return actions;
    if (Driver* driver = LocalDriver(); driver && driver->IsRiding() && driver->Vehicle()->IsAirBalloon()) {
        driver->Vehicle()->ContextActionFinder(actions);  // what is on the ground is out of reach
        return actions;
    }
    for (const auto& finder : _finders)
        finder(actions);
    // Stable, so actions of equal rank keep the order in which the finders gave them.
    std::ranges::stable_sort(
        actions, [](const auto& a, const auto& b) { return InteractionData::IsBefore(a.Action, b.Action); });
    return actions;
}
