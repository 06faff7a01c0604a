#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/GameSystem.h"
#include "engine/math/Vectors.h"
#include "engine/types/OrderedMap.h"

namespace engine {
class SceneObject;
}
class InteractionObject;
class PrologueGuideGroup;
class ToDoBase;

// The steps that the game itself asks for; others are named by the document alone.
enum class PrologueGuideState {
    Init,
    OnTouchCharacter,
    OnChooseCharacter,
    MoveGuideSuccess,
    BeginPlay,
    DirectionCafeteria,
    RequireDrink,
    RequireFood,
    LostAndFound,
    LostAndFoundSuccess,
    ThanksToYou,
    AfterEatAndDrink,
    RequestFromClerk,
    GetEncyclopedia,
    ReturnToSeat,
    SeeDinoDoll,
    TakenKid,
    GetAxe,
    GetAxeSuccess,
    ReturnToSeatSuccess,
    AttackRaptor,
    OnBeginAutoBattle,
    LearnDodge,
    VirtualStickGuideSuccess,
};
REFLECTED_ENUM(PrologueGuideState)

// What a step of the guide says.
struct MsgInfo {
    float MsgDuration = 0;  // of each part; 0 waits for a tap
    bool IsSystem = false;  // a plain line instead of a speaker's words
    std::string LocalKey;   // its parts are the texts "key_0", "key_1" and so on
    std::string Portrait;
    std::string NameTag;
    bool PlaySnd = false;
    bool DoNotFinishByTouch = false;
    bool HidableCaption = false;
    REFLECTED
};

// What follows once it has been read.
struct PrologueGuideOnFinish {
    float Delay = 0;
    std::string Next;
    std::vector<std::string> CustomCmds;
    REFLECTED
};

// Darkens the screen around one thing and shows what to do with it.
struct GuideMask {
    std::string Type;               // "Click", "Select", "VirtualStick", "Hold" or "View"
    std::optional<std::string> Id;  // "Player", "Enemy", "VirtualStick", or the path of a part of the interface
    float OffsetX = 0, OffsetY = 0;
    REFLECTED
};

// Leads through the prologue. Its document says for each step what appears, what there is to do, where the player is
// pointed and what comes next. A step waits for nobody: but while one speaks, those of lower priority are dropped.
class PrologueGuideSystem : public GameSystem<PrologueGuideSystem> {
public:
    using Parameters = engine::OrderedMap<std::string, std::string>;

    PrologueGuideSystem();
    ~PrologueGuideSystem() override;

    void Init();
    void SetNextGuide(std::string_view nextEventName);
    void SetNextGuide(PrologueGuideState nextState);

    void SetGuideMask(const GuideMask& guideMask, bool helperOnly);  // or only the hand that shows it
    static void HideGuideMask();
    void ForceClearGuideMsg();
    void OnPreEndGuide() { _curPriority = 0; }
    void SkipPrologue();
    void Finish();  // nothing is said any more
    void DispatchCustomCmds(const std::vector<std::string>& customCmds);

private:
    struct Document;
    struct Event;

    void RegisterEventCommands();
    void ExecuteCustomCmd(const std::string& name, const std::optional<Parameters>& parameters);
    void PrepareVirtualStickMoveGuide();
    void VirtualStickMoveStarted();
    static void CameraFocusIn(const Parameters& parameters);
    static void CameraFocusOut(const Parameters& parameters);
    engine::Vec3 PointOf(const std::string& id);
    void ActionClicked(engine::SceneObject& element);
    void TargetSelected(const InteractionObject& object);
    PrologueGuideGroup* UIGroup() const;

    int _curPriority = 0;
    bool _isOver = false;
    std::unique_ptr<Document> _guideJson;
    std::map<std::string, std::function<void()>, std::less<>> _registeredEvents;
    std::map<std::string, std::function<void(const Parameters&)>, std::less<>> _registeredEventsWithParams;
};
