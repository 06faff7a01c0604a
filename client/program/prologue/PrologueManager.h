#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/KSingleton.h"
#include "player/appearance/CreateCharacterData.h"

namespace engine {
struct HttpResponse;
class Texture;
}
class NPCActorBehavior;
class PlayerBehavior;
class PrologueAIPlayer;
class TriggerPrologueSelectCharacter;

// Receives a new player. He chooses a traveller in a train, rides with him into a storm and a first fight, and then
// makes his own character, which the gateway registers. No game server takes part.
//
// How the ride goes on is up to the guide and the scene, which call the operations; the registration
// stands in PrologueRegistration.cpp.
class PrologueManager : public KSingleton<PrologueManager> {
public:
    using Vec3 = engine::Vec3;
    enum class State {
        None,
        CharacterSelect,
        TrainPlayBegin,
        PlayMovie,
        CreatePlayer,
        RefreshSessionToken,
        RequestCreatePlayer,
        PrerequsiteLoading,
        Loading,
    };
    enum class ProloguePhase { NormalTrain, AfterScoop, TrexCutScene };

    CreateCharacterData LastCostumeInfo;  // kept when the gateway refuses, so that he need not begin anew
    State CurrentState() const { return _curState; }
    void SetNextState(State next) { _nextState = next; }  // from the next frame on

    // The new character. `failed` hears why, in the player's language.
    void FinishCreateCharacter(std::function<void(const std::string& reason)> failed);

    // The ride.
    void BeginPlayer(NPCActorBehavior& actor, const Vec3& destPos);
    void MakeLitSphereOverride(const engine::SceneObject& model) const;  // it is lit as inside the train
    void DoPhase2(bool skipTunnelEffect);
    void BeginRaining();
    void PlayFrightenMotion();
    void DoGetAxe();
    bool HasAxe() const { return _hasAxe; }
    void PlayTrexCutScene();
    void AddStatusEffects();
    void SetLookAround();
    void OnThanksToYou();
    void OnFinishKidSitDown() {}
    void StopPrologueSounds(float fadeOutDuration);
    void SkipPrologue();
    void PrologueFinished();

    static PrologueAIPlayer* PlayerBattleAi();
    engine::SceneObject* TrainModel() const { return _trainModel; }
    engine::SceneObject* TrainCoverAisle1() const;
    engine::SceneObject* TrainCoverCabin1() const;
    engine::SceneObject* FindInScene(std::string_view name) const;  // below the triggers and the train
    void HideInScene(std::string_view name) const;
    void BeginTrigger(std::string_view name) const;
    void DelayedCall(std::function<void()> func, float delay);

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(PrologueManager)

protected:
    void OnAwake() override;

private:
    using Objects = std::vector<engine::Ref<engine::SceneObject>>;
    static void SetActive(const Objects& objects, bool isActive);
    static void ApplyWetness(const engine::SceneObject& object, float wetness);
    static void ReturnCamera();
    static TriggerPrologueSelectCharacter* SelectedTraveller();
    void WireCharacterSelect();
    void UpdateState();
    void EnterCharacterSelect();
    void DownloadMeanwhile();
    void EnterCreatePlayer(State before);
    void EnterPrerequisiteLoading();
    void PlayMovie();
    void FullScreenMovie_Finished();

    engine::Routine Register(std::function<void(const std::string&)> failed);
    engine::Routine Create(std::string& playerId, std::string& reason);
    engine::Routine FindUnheard(std::string& playerId, std::string& reason);
    static std::string ReasonOf(const engine::HttpResponse* response, std::string_view missing);

    engine::Ref<engine::SceneObject> _triggersGroup, _trainModel;
    Objects _deactivateAtStartList, _deactivateList, _activateList, _prologueEndDeactivateList;
    Objects _triggerOnPhase2List;  // dialogues that begin in the tunnel
    float _wetnessAtRainy = 0.5f;
    engine::Ref<engine::SceneObject> _colliderAtSpearGet;  // in the way until the axe is taken
    std::string _playerTunnelMotion;
    std::string _sceneStartSound, _charSelectStartSound, _trainSound, _createCharBgm;
    float _createCharBgmFadeOutDuration = 1;

    State _curState = State::None, _nextState = State::None;
    ProloguePhase _curPhase = ProloguePhase::NormalTrain;
    std::uint32_t _trainSoundId = 0, _createCharBgmId = 0;
    std::string _unheardName;  // of a character whose registration has had no answer
    bool _isCharacterSelected = false;
    bool _hasAxe = false;
};
