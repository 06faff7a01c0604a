#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "guide/QuizData.h"
#include "guide/pointing/Parameter.h"
#include "guide/todos/ToDoFactory.h"
#include "progression/NPCType.h"
#include "shared/Faction.h"

class ToDoCollection;

namespace Logic::PlayGuide {

class FlowStack;

// Whose face is shown beside the lines.
enum class ShowPortrait { None = -1, K = 0, K_Indoor = 1, Pia = 2, Optimistic = 3, Faction = 4 };
REFLECTED_ENUM(ShowPortrait)

// Where the guide points: an arrow to a place, the guide hand on what to tap, or a tooltip.
struct HelperTarget {
    std::string type;
    std::string id;  // what is looked for, in the words of its type
    float duration = 0;
    std::string text;
    ClickTarget::Parameters click_targets;  // of the hand, by phase
    bool is_needed = false;                 // the event is about that place: it waits until there is one
    REFLECTED

    bool IsArrow() const;
};

// A popup beside a part of the interface.
struct SpotlightTarget {
    std::string id;  // its path
    std::string title;
    std::string comment;
    int comment_width = 0;
    int direction = 1;  // TooltipBase::TooltipDirection
    float x_offset = 0;
    float y_offset = 0;
    REFLECTED
};

// An event as the document has it, without its quizzes.
struct GuideEventJson {
    std::vector<std::string> messages;
    std::vector<std::string> chapter;
    std::string npc_type;
    std::string todo_title;
    std::vector<ToDoJson> todos;
    std::string spawn_flow;
    bool is_system = false;
    bool autorun = false;
    float duration = 0;
    bool is_blur = false;
    bool remote = false;
    std::string portrait;
    std::string faction;
    std::string name_tag;
    std::vector<std::string> highlight;
    std::vector<std::string> making_new;
    std::vector<HelperTarget> helper;
    std::optional<SpotlightTarget> spotlight;
    int survival_memo = 0;
    std::string touch_todo;
    std::string activate_faction;
    std::string custom_cmd;
    REFLECTED
};

// One step of the guide: what somebody says, what he asks the player to do, where he points, and what it sets off.
class GuideEvent {
public:
    using FactionType = Shared::Faction::FactionType;

    static constexpr std::string_view Blank = "blank";  // the name of no event

    // An event that does not say who speaks has the speaker of the one before it.
    static std::shared_ptr<GuideEvent> Create(std::string eventName, GuideEventJson json, ::NPCType prevNPCType);

    std::string Name;
    std::vector<std::string> Messages;                 // Korean, like all texts here that are not translated yet
    std::vector<std::string> Chapter;                  // title and subtitle of a chapter that begins
    std::shared_ptr<::ToDoCollection> ToDoCollection;  // null when there is nothing to do
    bool IsSystem = false;
    bool Autorun = false;  // it is not announced first
    std::string SpawnFlow;
    float Duration = 0;  // of each line, in seconds; 0 waits for a touch
    PlayGuide::ShowPortrait ShowPortrait = PlayGuide::ShowPortrait::None;
    bool IsBlur = false;
    bool Remote = false;  // by radio
    FactionType Faction = FactionType::Invalid;
    std::string NameTag;  // translated
    ::NPCType NPCType = ::NPCType::TheFirm;
    std::vector<std::string> HighLightTargets;
    std::vector<std::string> MakingNew;  // "recipe/axe", "blueprint/hut"
    std::vector<HelperTarget> HelperTargets;
    std::optional<PlayGuide::SpotlightTarget> SpotlightTarget;
    int SurvivalMemo = 0;
    std::string TouchToDo;
    FactionType ActivateFaction = FactionType::Invalid;
    std::string CustomCommand;
    std::vector<std::optional<QuizData>> QuizArray;
    std::shared_ptr<PlayGuide::FlowStack> FlowStack;  // that it was begun from

    bool IsBlank() const { return Name == Blank; }
    const QuizData* GetQuiz(int index) const;
    bool HasOpenToDo() const;
};
}
