/*
 * Runs the prologue as a set of named events from a JSON resource. SetNextGuide looks an event up
 * and, unless its priority is too low, hands out its parts: the message to PrologueGuideGroup,
 * tasks to the to-do list, commands to the registered functions, and a target to the arrow or the
 * mask. When the message is over, the group resets the priority through OnPreEndGuide and later
 * calls DispatchCustomCmds and SetNextGuide with the follow-up, which keeps the chain going. Game
 * code enters it by PrologueGuideState, whose names are event names. Init has to come first, and
 * after Finish no event starts until Init runs again.
 */
#include "prologue/guide/PrologueGuideSystem.h"

#include <algorithm>

#include "combat/ActionButton.h"
#include "core/AdvertisingKit.h"
#include "core/Enums.h"
#include "core/Json.h"
#include "core/StringExtensions.h"
#include "engine/app/Time.h"
#include "engine/log/Log.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"
#include "engine/text/Concat.h"
#include "engine/types/Reflect.h"
#include "engine/ui/TouchHandler.h"
#include "entities/ObjectManager.h"
#include "guide/scenes/CustomCommand.h"
#include "input/InputSystem.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "player/CharacterBehavior.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "progression/todos/ToDoBase.h"
#include "prologue/PrologueManager.h"
#include "prologue/fight/PrologueAIPlayer.h"
#include "prologue/fight/PrologueAIRaptor.h"
#include "prologue/guide/PrologueGuideGroup.h"
#include "prologue/guide/PrologueGuideMaskGroup.h"
#include "prologue/guide/PrologueInteractionButtonGroup.h"
#include "prologue/guide/ProloguePlayGuideHelperGroup.h"
#include "prologue/guide/PrologueToDoListGroup.h"
#include "render/CameraController.h"
#include "render/MainCamera.h"
#include "text/LocalizeSystem.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"

using engine::Concat;
using engine::SceneObject;
using engine::Vec3;
using Logic::PlayGuide::CustomCommand;
using Ease = CameraController::Ease;

// SetNextGuide turns a state into its name and searches the events for it, so a name changed here
// must change in the document, too.
REFLECT_ENUM(PrologueGuideState, Init, OnTouchCharacter, OnChooseCharacter, MoveGuideSuccess, BeginPlay,
             DirectionCafeteria, RequireDrink, RequireFood, LostAndFound, LostAndFoundSuccess, ThanksToYou,
             AfterEatAndDrink, RequestFromClerk, GetEncyclopedia, ReturnToSeat, SeeDinoDoll, TakenKid, GetAxe,
             GetAxeSuccess, ReturnToSeatSuccess, AttackRaptor, OnBeginAutoBattle, LearnDodge, VirtualStickGuideSuccess)
REFLECT(MsgInfo, MsgDuration, IsSystem, LocalKey, Portrait, NameTag, PlaySnd, DoNotFinishByTouch, HidableCaption)
REFLECT(PrologueGuideOnFinish, Delay, Next, CustomCmds)
REFLECT(GuideMask, Type, Id, OffsetX, OffsetY)

namespace {
struct PrologueAddTodoItem {
    std::string Id, LocalKey;
    int Progress = 0;
    REFLECTED
};
REFLECT(PrologueAddTodoItem, Id, LocalKey, Progress)

struct MyVector3 {
    float X = 0, Y = 0, Z = 0;
    REFLECTED
};
REFLECT(MyVector3, X, Y, Z)

ProloguePlayGuideHelperGroup* Helper() {
    return UIManager::FindScript<ProloguePlayGuideHelperGroup>();
}

float NumberOf(const PrologueGuideSystem::Parameters& parameters, std::string_view key) {
    return Utils::Extensions::ToFloat(parameters.Get(key));
}

// Locking also ends a walk that has already begun and hides the helper's target; unlocking lets
// the target show again if it is enabled.
void LockMoves(bool isLocked) {
    InputSystem::Instance().SetMoveLock(isLocked);
    if (isLocked && PlayerController::HasInstance())
        PlayerController::Instance()->StopMove();
    if (auto* helper = Helper())
        helper->ShowTargetIfEnabled(!isLocked);
}
}

// One step of the document. A part that is left out does nothing, so a step may consist of
// commands alone. A new field must also be named in REFLECT below to be read.
struct PrologueGuideSystem::Event {
    std::string Name;
    int Priority = 0;
    std::optional<MsgInfo> Msg;
    std::vector<PrologueAddTodoItem> AddToDo;
    std::vector<std::string> CompleteToDo;
    std::vector<std::string> CustomCmds;
    std::optional<MyVector3> ArrowTarget;
    std::optional<::GuideMask> GuideMask;
    std::optional<PrologueGuideOnFinish> OnFinish;
    REFLECTED
};
struct PrologueGuideSystem::Document {
    std::vector<Event> Events;
    REFLECTED
};
REFLECT(PrologueGuideSystem::Event, Name, Priority, Msg, AddToDo, CompleteToDo, CustomCmds, ArrowTarget, GuideMask,
        OnFinish)
REFLECT(PrologueGuideSystem::Document, Events)

PrologueGuideSystem::PrologueGuideSystem() : _guideJson(std::make_unique<Document>()) {}
// Defined here and not in the header, because the unique_ptr can only delete a Document whose full
// type is known.
PrologueGuideSystem::~PrologueGuideSystem() = default;

PrologueGuideGroup* PrologueGuideSystem::UIGroup() const {
    return UIManager::FindScript<PrologueGuideGroup>();
}

// The order matters: _isOver would make SetNextGuide return at once, and the first step may
// already use commands. Without a group or a file name the events stay as they were, which at the
// first start means none, and the search for "Init" ends in the error log.
void PrologueGuideSystem::Init() {
    _curPriority = 0;
    _isOver = false;
    RegisterEventCommands();
    if (UIGroup() && !UIGroup()->PrologueGuideFile().empty())
        *_guideJson = Utils::Json::ReadFromFile<Document>(UIGroup()->PrologueGuideFile());
    SetNextGuide(PrologueGuideState::Init);
}

void PrologueGuideSystem::SetNextGuide(PrologueGuideState nextState) {
    SetNextGuide(Utils::Enums<PrologueGuideState>::NameOf(nextState));
}

void PrologueGuideSystem::SetNextGuide(std::string_view nextEventName) {
    if (_isOver)
        return;
    // If two events share a name, the first one is taken.
    const auto found = std::ranges::find(_guideJson->Events, nextEventName,
                                         [](const Event& event) { return std::string_view(event.Name); });
    if (found == _guideJson->Events.end())
        return engine::Log::Error(Concat(nextEventName, "이 지정되어있지 않습니다."));
    const Event& event = *found;
    AdvertisingKit::TrackEvent("Prologue", event.Name);
    // Tracking and hiding the mask come before the priority is compared, so they happen for a
    // dropped event as well.
    HideGuideMask();
    // While an event of priority 5 speaks, one of 3 is dropped, but another of 5 or one of 7 takes
    // its place. The end of a message sets the value back to 0.
    if (event.Priority < _curPriority)
        return;
    _curPriority = event.Priority;

    if (event.Msg && !event.Msg->LocalKey.empty())
        UIGroup()->ShowGuideMsg(*event.Msg);
    auto& todos = PrologueToDoListSystem::Instance();
    // Tasks are added before others are completed, so one event can do both with the same key.
    for (const auto& [id, localKey, progress] : event.AddToDo) {
        auto todo = std::make_shared<ManualToDo>();
        todo->Key = id;
        todo->LocalText = LocalizeSystem::Get(localKey);
        todo->TargetProgress = progress;
        todos.AddToDoItem(std::move(todo));
    }
    for (const std::string& key : event.CompleteToDo)
        todos.SetCompleted(key, true);
    DispatchCustomCmds(event.CustomCmds);
    if (event.ArrowTarget && Helper())
        Helper()->SetTarget({event.ArrowTarget->X, event.ArrowTarget->Y, event.ArrowTarget->Z});
    if (event.GuideMask)
        SetGuideMask(*event.GuideMask, false);
    // Comes after ShowGuideMsg, because the group looks at its tokens to decide whether to wait.
    // An event without a message of its own waits for what is still being said, or starts its
    // follow-up at once if that is nothing. The group gets a copy, so the event can be used again.
    if (event.OnFinish)
        UIGroup()->SetOnFinishDisplayMsg(*event.OnFinish);
}

void PrologueGuideSystem::ForceClearGuideMsg() {
    if (UIGroup())
        UIGroup()->ClearGuideMsg(true);
}

void PrologueGuideSystem::SkipPrologue() {
    // Drops the listener from PrepareVirtualStickMoveGuide, so that the next walk does not start
    // the step after the stick lesson.
    if (PlayerController::HasInstance())
        PlayerController::Instance()->MoveStarted.Remove(*this);
}

void PrologueGuideSystem::Finish() {
    // Set first, so that nothing called during the clearing can begin another step.
    // ForceClearGuideMsg also drops a follow-up that is still waiting.
    _isOver = true;
    ForceClearGuideMsg();
    HideGuideMask();
}

// Commands.

void PrologueGuideSystem::DispatchCustomCmds(const std::vector<std::string>& customCmds) {
    // Runs the commands in the order of the document. One that cannot be read is logged, and the
    // others still run.
    for (const std::string& text : customCmds) {
        const auto [name, parameters] = CustomCommand::ExtractParameters(text);
        if (name.empty())
            engine::Log::Error(Concat("Invalid Custom Command: ", text));
        else
            ExecuteCustomCmd(name, parameters);
    }
}

void PrologueGuideSystem::ExecuteCustomCmd(const std::string& name, const std::optional<Parameters>& parameters) {
    // Parameters decide which table is searched, and the other is not tried: "CameraFocusOut"
    // without any is logged as invalid although the name is known. An empty set counts as none.
    if (parameters && !parameters->empty()) {
        if (const auto known = _registeredEventsWithParams.find(name); known != _registeredEventsWithParams.end())
            return known->second(*parameters);
    } else if (const auto known = _registeredEvents.find(name); known != _registeredEvents.end()) {
        return known->second();
    }
    engine::Log::Error(Concat("Invalid Event : ", name));
}

void PrologueGuideSystem::RegisterEventCommands() {
    using Todos = PrologueToDoListSystem;
    // Asks for the manager when a command runs and not when it is registered, so a command works
    // with the instance of that moment.
    const auto manager = [] { return PrologueManager::Instance(); };
    // What the scene's own triggers do, by the names of their objects.
    const auto begin = [manager](const char* trigger) {
        // Keeps the pointer and not the text, so pass only string literals, which live as long as
        // the program.
        return [manager, trigger] { manager()->BeginTrigger(trigger); };
    };
    // Assigning the whole table replaces the old one, so Init can run more than once.
    _registeredEvents = {
        {"AddStatusEffect", [manager] { manager()->AddStatusEffects(); }},
        {"BeginIntreaction", [] { PrologueInteractionButtonGroup::CanInteraction = true; }},
        {"OnAfterFind", begin("Trigger_After_Find")},
        {"RemoveColliderWithKid", [manager] { manager()->HideInScene("Collider_With_Kid"); }},
        {"OnSitDownKid", begin("Trigger_Kid_Sits_Down")},
        {"HideToDoLists",
         [] {
             if (auto* list = UIManager::FindScript<PrologueToDoListGroup>())
                 list->HideToDoList();
         }},
        {"RemoveAllTodoLists",
         [] {
             Todos::Instance().RemoveAll();
             if (auto* list = UIManager::FindScript<PrologueToDoListGroup>())
                 list->RestoreToDoList();
         }},
        {"PlayerMoveLock", [] { LockMoves(true); }},
        {"PlayerMoveUnlock", [] { LockMoves(false); }},
        {"ClearDragTarget", [] {}},
        {"GoPhase2", [manager] { manager()->DoPhase2(false); }},
        {"PauseTime", [] { engine::Time::Scale = 0; }},
        {"ResumeTime", [] { engine::Time::Scale = 1; }},
        {"PrepareVirtualStickMoveGuide", [this] { PrepareVirtualStickMoveGuide(); }},
        {"EndMoveGuides",
         [] { InputSystem::Instance().AllowJoystickMove = InputSystem::Instance().AllowVirtualStickMove = true; }},
    };
    _registeredEventsWithParams = {
        {"CameraFocusIn_Kid", CameraFocusIn},
        {"CameraFocusOut", CameraFocusOut},
        {"RemoveToDoItem",
         [](const Parameters& parameters) {
             // An id that is not in the list is passed over.
             if (const auto todo = Todos::Instance().FindToDo(parameters.Get("Id")))
                 Todos::Instance().RemoveItem(todo);
         }},
        {"SetPlayerAtackable",
         [](const Parameters& parameters) {
             // A number above 0 means yes: "1" lets the player be attacked, "0" does not.
             if (auto* fighter = PrologueManager::PlayerBattleAi())
                 fighter->SetAtackable(NumberOf(parameters, "attackable") > 0);
         }},
    };
}

// Leaves the virtual stick on and the joystick off, then waits for the first walk to go on to
// VirtualStickGuideSuccess. The joystick stays off until the command "EndMoveGuides" allows both
// again.
void PrologueGuideSystem::PrepareVirtualStickMoveGuide() {
    InputSystem& input = InputSystem::Instance();
    input.Touch().ResetTouchEvents();
    if (PlayerController::HasInstance())
        PlayerController::Instance()->MoveStarted.Add(*this, &PrologueGuideSystem::VirtualStickMoveStarted);
    input.AllowJoystickMove = false;
    input.AllowVirtualStickMove = true;
}

void PrologueGuideSystem::VirtualStickMoveStarted() {
    // Removed before the next step begins, so that only the first walk counts. The controller
    // itself raises this event, so its instance is there.
    PlayerController::Instance()->MoveStarted.Remove(*this);
    SetNextGuide(PrologueGuideState::VirtualStickGuideSuccess);
}

// The place is read once: a kid at (10, 0, 20) gives the aim (10, 50, 20), and the camera does not
// follow if the kid walks on. Aim and zoom share one duration and so arrive together.
void PrologueGuideSystem::CameraFocusIn(const Parameters& parameters) {
    constexpr Vec3 AboveHead{0, 50, 0};
    const SceneObject* kid = PrologueManager::Instance()->FindInScene("Kid");
    if (!kid || !CameraController::HasInstance())
        return;
    const float duration = NumberOf(parameters, "panningTime");
    CameraController::Instance()
        ->Target(kid->Place().Position() + AboveHead, duration, Ease::Linear)
        .ZoomRatio(NumberOf(parameters, "fovRatio"), duration, Ease::Linear);
}

// Takes back what CameraFocusIn did: aim, offset and zoom return over the same time, the zoom to a
// ratio of 1.
void PrologueGuideSystem::CameraFocusOut(const Parameters& parameters) {
    const float duration = NumberOf(parameters, "returningTime");
    if (CameraController::HasInstance())
        CameraController::Instance()
            ->Target(nullptr, duration, Ease::Linear)
            .Offset(Vec3(0), duration, Ease::Linear)
            .ZoomRatio(1, duration, Ease::Linear);
}

// The mask.

void PrologueGuideSystem::HideGuideMask() {
    if (auto* mask = UIManager::FindScript<PrologueGuideMaskGroup>())
        mask->Close();
}

// In units of the interface from the upper left corner; what lies on the screen has a negative y.
Vec3 PrologueGuideSystem::PointOf(const std::string& id) {
    Vec3 screen(0);
    PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    // With a half side of 80 and no offset the open square reaches from -180 to -20 in x. It lies
    // left of the screen, so the plates darken all of it.
    if (id == "VirtualStick")
        return {-100, -100, 0};
    if (id == "Player") {
        if (player)
            screen = MainCamera::WorldToScreenPos(
                player->GetBodyPartTransform(CharacterBehavior::BodyPart::Body, false)->Place().Position());
    } else if (id == "Enemy") {
        // Asking for the enemy also makes the player aim at it if there is no target yet.
        // TargetSelected relies on this, as it compares the touched object with the player's
        // target.
        if (player && !player->Target() && ObjectManager::HasInstance())
            player->SetTarget(ObjectManager::Instance()->FindObject(PrologueAIRaptor::FakeEntityId));
        if (player && player->Target())
            screen = MainCamera::WorldToScreenPos(InteractionObject::GetInteractionPosition(player->Target(), false));
    } else if (const SceneObject* element = UIManager::Instance()->FindTransform(id)) {
        screen = MainCamera::UIPosToScreenPos(UIUtility::ToRootPosition(*element));
    }
    const float scale = MainCamera::UIScale();
    // Screen points count from the bottom, so the height is taken off after scaling: with a scale
    // of 0.5 and a height of 600, (400, 900) becomes (200, -150). If nothing was found, the point
    // is the lower left corner.
    return {screen.x * scale, screen.y * scale - static_cast<float>(UIManager::ScreenHeight()), 0};
}

// Opens the mask around the thing that Id names and, for "Click" and "Select", listens for the
// player to do it. Other types add no listener, so their mask stays until something else hides it,
// such as the next step.
void PrologueGuideSystem::SetGuideMask(const GuideMask& guideMask, bool helperOnly) {
    auto* mask = UIManager::FindScript<PrologueGuideMaskGroup>();
    if (!mask || !guideMask.Id)
        return;
    const std::string& id = *guideMask.Id;
    const bool isPart = id != "Player" && id != "Enemy" && id != "VirtualStick";
    SceneObject* part = isPart ? UIManager::Instance()->FindTransform(id) : nullptr;
    if (part) {  // hidden until now
        part->SetActive(true);
        if (auto* button = part->Get<ActionButton>())
            button->SetCurState(Shared::Battle::ActionState::Activated);
    }
    // Copies id and offset, because the mask calls this in later frames, when guideMask may be
    // gone. Follow comes before Open so that the mask opens in the right place.
    mask->Follow([this, id, offset = Vec3(guideMask.OffsetX, guideMask.OffsetY, 0)] { return PointOf(id) + offset; });
    mask->Open();
    mask->EnableTouchHand(guideMask.Type == "Click" || guideMask.Type == "Select");
    mask->EnableVirtualStick(guideMask.Type == "VirtualStick");
    if (guideMask.Type == "Click" && part) {
        engine::ui::EventListener::Get(*part).Clicked.Add(*this,
                                                          [this](SceneObject* clicked) { ActionClicked(*clicked); });
    } else if (guideMask.Type == "Select") {
        InteractionSystem::Instance().PreTouchTarget.Add(
            *this, [this](const InteractionObject& object, bool&) { TargetSelected(object); });
    }
    // Called with false, too, since an earlier call may have hidden the plates.
    mask->HelperOnly(helperOnly);
}

// Who has found the button wants to see the fight again.
void PrologueGuideSystem::ActionClicked(SceneObject& element) {
    // The listener goes first, so that later clicks on the same button no longer move the guide.
    engine::ui::EventListener::Get(element).Clicked.Remove(*this);
    HideGuideMask();
    // Goes on even if the message has DoNotFinishByTouch: that flag is tested where the group
    // itself is touched, not in ShowNextGuideMsg. Such a message can therefore wait for exactly
    // this button.
    if (UIGroup())
        UIGroup()->ShowNextGuideMsg(true);
}

void PrologueGuideSystem::TargetSelected(const InteractionObject& object) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    // A touch on something else changes nothing, and the listener keeps waiting. The right one
    // ends the mask but leaves the message as it is.
    if (!player || object.Target() != player->Target())
        return;
    InteractionSystem::Instance().PreTouchTarget.Remove(*this);
    HideGuideMask();
}
