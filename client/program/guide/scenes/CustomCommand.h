#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "core/CoroutineBinder.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "engine/types/OrderedMap.h"

class NpcAIDog;
class NpcAIK;
class NpcAI_KBike;
class PlayGuideSystem;

namespace Logic::PlayGuide {

struct GuideStorageData;
enum class DogGuideState;

// Runs the commands that events of the guide carry:
//
//   "Event_ShowOtherPlayer;CustomQuestEvent(keyword:first_step)"
class CustomCommand : public engine::Referable {
public:
    using Parameters = engine::OrderedMap<std::string, std::string>;

    explicit CustomCommand(PlayGuideSystem& system);
    ~CustomCommand();

    engine::Signal<> Ready;  // a scene has been set: its lines may begin
    engine::Signal<> GuideOfKBegin;
    engine::Signal<> GuideOfKEnd;

    void DispatchCustomCmd(std::string_view customCmd);  // what it does not know does nothing
    void ExecuteCustomCmd(std::string_view cmdName, const Parameters& parameters);
    void ExecuteCustomCmd(std::string_view cmdName);

    // A name, and what stands in brackets behind it; none without any. Throws for a key that is given twice.
    struct Command {
        std::string Name;
        std::optional<Parameters> Arguments;
    };
    static Command ExtractParameters(std::string_view cmdString);

    static void ShowBottomMenu(bool isShow);
    void Event_UnLockPlayerMove();

    void ClearAll();
    void LoadDogGuideProgress(const GuideStorageData& data);
    void SaveDogGuideProgress(GuideStorageData& data) const;
    void RestoreDogState();

    void StandUp();  // K has brought the player back to life

private:
    void RegisterEventCommands();

    // Scenes with K and the dog (NpcScenes.cpp).
    void RegisterNpcCommands();
    void Event_BeginMMO();
    void Event_Restore_Standing_K_CutScene();
    void SpawnNpcDog(bool isEventIntro, float delay);
    void CallDogCommand(std::function<void()> action);  // as soon as there is a dog
    void SpawnBikeK(std::function<void()> onArrival);
    void LoadingCurtain_FadeoutStarted();
    engine::Routine CoDelayedFaceToK();

    PlayGuideSystem& _system;
    std::map<std::string, std::function<void()>, std::less<>> _registeredEvents;
    std::map<std::string, std::function<void(const Parameters&)>, std::less<>> _registeredEventsWithParams;

    engine::Ref<NpcAI_KBike> _npcAiK;
    engine::Ref<NpcAIK> _npcAiKOnFoot;
    engine::Ref<NpcAIDog> _npcAiDog;
    DogGuideState _lastDogGuideState{};
    engine::Vec2 _dogPOIOnLoaded{0};
    bool _isNpcDogSpawned = false;
    bool _isSceneVisible = false;  // the curtain before the first scene is going
    CoroutineBinder _facingK;
};
}
