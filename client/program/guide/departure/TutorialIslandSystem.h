#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "core/GameSystem.h"
#include "core/Point2.h"
#include "engine/events/Signal.h"
#include "messages/buildings/TutorialBoat.h"
#include "player/EntityRef.h"

class Artifact;
class BuildSlotContainer;
class InteractionObject;

// How players leave the islands on which they begin. On the first one they build a raft together: who touches it joins
// a crew, everybody of the crew brings materials, and they sail when all is there. From the next one a balloon takes
// them on.
class TutorialIslandSystem : public GameSystem<TutorialIslandSystem> {
public:
    engine::Signal<Artifact&> ReadyToDepartSafeHouse;  // the player wants to leave from this port
    engine::Signal<> TutorialSessionUpdated;

    const Messages::TutorialSession& TutorialSession() const { return _session; }  // his crew; empty without one

    const BuildSlotContainer& BoatSlots() const { return *_boatSlots; }  // what the player puts into the raft

    void SendParticipateTutorialBoat(const std::string& entityId, const Point2& tile);
    void SendPutTutorialBoatMaterials();
    void SendDepartTutorial(const std::string& entityId, const Point2& tile);  // from that raft or port
    void SendDepartTutorialFor(const std::string& regionId, std::int32_t offset);
    // Sends one of the two, now or as soon as a cut line is back.
    void DepartOnceReady(std::function<void()> depart);

    TutorialIslandSystem();
    ~TutorialIslandSystem() override;
    void OnCreate() override;

private:
    void AddVerbs();
    void OnAppearTutorialBoat(const Messages::AppearTutorialBoat& message, double eventTime);
    void OnSessions(const Messages::TutorialBoatSessions& message);
    void OnMaterialUpdated(const Messages::TutorialBoatMaterialUpdated& message) const;
    void OnDepartReady(const Messages::DepartTutorialReady& message);
    engine::Routine CoDepart(Messages::DepartTutorialReady goal);
    void AskAgainToDepart();
    void SendDeparture();

    bool HasSession() const { return !_session.SessionId.empty(); }
    void ListenToTouches();
    void BeginBoatFlow();
    void ShowProgress() const;  // above the raft
    void OpenBuilding();

    EntityRef<Artifact> _tutorialBoat;
    Messages::TutorialSession _session;
    bool _hearsTouches = false;
    std::function<void()> _departure;  // waits for the line
    const std::unique_ptr<BuildSlotContainer> _boatSlots;
};
